#include "brisnel/common/auth/StoredCredentials.h"

#include <nlohmann/json.hpp>

namespace brisnel {

using nlohmann::json;

namespace {

json objectIn(const std::string& text) {
    json object = json::parse(text, nullptr, false);
    return object.is_object() ? object : json::object();
}

} // namespace

AuthPersistentExternalLoginFlags::AuthPersistentExternalLoginFlags() {
    const json flags = objectIn(_stored.text());
    for (const auto& [name, flag] : flags.items())
        _flagByEndpointName[name] = flag == true;
}

bool AuthPersistentExternalLoginFlags::isEndpointEnabled(LoginEndpointType type) const {
    const auto flag = _flagByEndpointName.find(nameOf(type));
    return flag != _flagByEndpointName.end() && flag->second;
}

void AuthPersistentExternalLoginFlags::setEndpointEnabled(LoginEndpointType type, bool isEnabled) {
    _flagByEndpointName[std::string(nameOf(type))] = isEnabled;
    save();
}

void AuthPersistentExternalLoginFlags::clear() {
    for (const LoginEndpointType type : allLoginEndpointTypes)
        _flagByEndpointName[std::string(nameOf(type))] = false;
    save();
}

void AuthPersistentExternalLoginFlags::remember(LoginEndpointType type, const std::string& accountId) {
    json people = objectIn(_storedPeople.text());
    people[std::string(nameOf(type))] = accountId;
    _storedPeople.setValue(people.dump());
}

bool AuthPersistentExternalLoginFlags::isSomebodyElse(LoginEndpointType type, const std::string& accountId) const {
    const std::string known = objectIn(_storedPeople.text()).value(nameOf(type), "");
    return !known.empty() && known != accountId;
}

void AuthPersistentExternalLoginFlags::save() {
    _stored.setValue(json(_flagByEndpointName).dump());
}

} // namespace brisnel
