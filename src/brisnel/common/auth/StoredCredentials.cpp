/*
 * Keeps two JSON objects as text, both keyed by endpoint name: whether an endpoint is enabled, and
 * which account id was signed in when it was. The flags are read once, at construction, and
 * written back whole after each change; the ids are parsed from storage at each use. isPlayerIn
 * weighs both against what LoginModel says now.
 */
#include "brisnel/common/auth/StoredCredentials.h"

#include "platform/context/Injector.h"

#include <nlohmann/json.hpp>

namespace brisnel {

using nlohmann::json;

namespace {

json objectIn(const std::string& text) {
    // Parsing doesn't throw here: broken text such as "{" gives a discarded value, which ends as
    // {} just as "[1]" does.
    json object = json::parse(text, nullptr, false);
    return object.is_object() ? object : json::object();
}

/// Empty for nobody, and as long as the network hasn't said it.
std::string personIn(LoginEndpointType type) {
    const auto endpoint = Shared<LoginModel>()->endpoint(type);
    return endpoint ? endpoint->accountId() : "";
}

} // namespace

AuthPersistentExternalLoginFlags::AuthPersistentExternalLoginFlags() {
    const json flags = objectIn(_stored.text());
    // Only a JSON true counts as enabled; 1 or "true" reads as false.
    for (const auto& [name, flag] : flags.items())
        _flagByEndpointName[name] = flag == true;
}

bool AuthPersistentExternalLoginFlags::isEndpointEnabled(LoginEndpointType type) const {
    const auto flag = _flagByEndpointName.find(nameOf(type));
    return flag != _flagByEndpointName.end() && flag->second;
}

void AuthPersistentExternalLoginFlags::setEndpointEnabled(LoginEndpointType type, bool isEnabled) {
    // First, so that nobody is taken for somebody else when the game ends in between.
    if (isEnabled)
        rememberPerson(type);
    _flagByEndpointName[std::string(nameOf(type))] = isEnabled;
    save();
}

void AuthPersistentExternalLoginFlags::clear() {
    // The remembered ids stay, but have no effect while the flag is false.
    for (const LoginEndpointType type : allLoginEndpointTypes)
        _flagByEndpointName[std::string(nameOf(type))] = false;
    save();
}

void AuthPersistentExternalLoginFlags::rememberPerson(LoginEndpointType type) {
    const std::string person = personIn(type);
    if (person.empty())
        return;
    json people = objectIn(_storedPeople.text());
    people[std::string(nameOf(type))] = person;
    _storedPeople.setValue(people.dump());
}

bool AuthPersistentExternalLoginFlags::isPlayerIn(LoginEndpointType type) const {
    if (!isEndpointEnabled(type) || !Shared<LoginModel>()->isEndpointLoggedIn(type))
        return false;
    const std::string chosen = objectIn(_storedPeople.text()).value(nameOf(type), "");
    const std::string person = personIn(type);
    // An id unknown on either side counts as a match; only two known, different ids give false.
    return chosen.empty() || person.empty() || chosen == person;
}

void AuthPersistentExternalLoginFlags::save() {
    _stored.setValue(json(_flagByEndpointName).dump());
}

} // namespace brisnel
