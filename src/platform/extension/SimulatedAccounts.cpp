#include "platform/extension/SimulatedAccounts.h"

#include "platform/core/Log.h"

namespace platform {

using nlohmann::json;

namespace {

/// On a full disk, the network forgets what it was told. The game has nothing to do with that.
void keep(const files::Path& file, const std::string& text) {
    try {
        files::write(file, text, files::Durable::soon);
    } catch (const std::exception& error) {
        logWarn("A simulated network forgets something: {}", error.what());
    }
}

} // namespace

SimulatedAccounts::SimulatedAccounts(std::string network) : _network(std::move(network)) {
    if (exists(signedInFile()))
        _player = files::read(signedInFile());
}

void SimulatedAccounts::signIn(const std::string& person) {
    _player = person;
    keep(signedInFile(), person);
}

json SimulatedAccounts::read(const std::string& person) const {
    const files::Path file = fileOf(person);
    const json data = exists(file) ? json::parse(files::read(file), nullptr, false) : json::object();
    return data.is_object() ? data : json::object();
}

void SimulatedAccounts::write(const json& data) const {
    keep(fileOf(_player), data.dump());
}

} // namespace platform
