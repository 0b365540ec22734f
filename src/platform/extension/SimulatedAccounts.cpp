#include "platform/extension/SimulatedAccounts.h"

#include "platform/files/OwnFiles.h"

namespace platform {

using nlohmann::json;

void SimulatedAccounts::resume() {
    _player = files::readUndamaged(signedInFile(), [](const std::string& person) { return person; });
}

void SimulatedAccounts::signIn(const std::string& person) {
    _player = person;
    files::writeIfPossible(signedInFile(), person);
}

json SimulatedAccounts::read(const std::string& person) const {
    const json data = files::readUndamaged(fileOf(person), [](const std::string& text) { return json::parse(text); });
    return data.is_object() ? data : json::object();
}

void SimulatedAccounts::write(const json& data) const {
    files::writeIfPossible(fileOf(_player), data.dump());
}

} // namespace platform
