#include "brisnel/common/auth/StoredCredentials.h"

#include <nlohmann/json.hpp>

namespace brisnel {

using nlohmann::json;

AuthPersistentExternalLoginFlags::AuthPersistentExternalLoginFlags() {
    const json flags = json::parse(_stored.text(), nullptr, false);
    if (flags.is_object())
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

void AuthPersistentExternalLoginFlags::save() {
    _stored.setValue(json(_flagByEndpointName).dump());
}

} // namespace brisnel
