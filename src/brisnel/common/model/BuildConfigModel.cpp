/*
 * Answers questions about the build from a table of properties, and about the device from the
 * platform. Property look-ups end in get(), which turns a missing key into an empty text.
 */
#include "brisnel/common/model/BuildConfigModel.h"

#include "platform/http/HttpRequest.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/TextUtils.h"

#include <fmt/format.h>

namespace brisnel {

// Without a hyphen find() gives npos, and substr() then takes the whole text.
std::string BuildConfigModel::clientVersionWithSnapshotRemoved() const {
    return clientVersion().substr(0, clientVersion().find('-'));
}

std::string BuildConfigModel::displayedVersion() const {
    return clientVersion().substr(0, clientVersion().find("-SNAPSHOT"));
}

std::vector<std::string> BuildConfigModel::facebookAppPermissions() const {
    const std::string& permissions = get("facebook.app.permissions");
    return permissions.empty() ? std::vector<std::string>() : split(permissions);
}

bool BuildConfigModel::isForEnterprise() {
    return Device::current().applicationId.find("-ent") != std::string::npos;
}

std::string_view BuildConfigModel::detectDlcPlatform() {
    using Build = BuildGlobalProperties;
    // Comes first, so that an emulated Android device counts as a PC too.
    if (Build::isRunningOnEmulator())
        return "PC";
    return Build::isAndroid() ? "Android" : Build::isIOS() ? "iOS" : "PC";
}

const std::string& BuildConfigModel::get(std::string_view key) const {
    static const std::string absent;
    const auto found = _properties.find(key);
    return found == _properties.end() ? absent : found->second;
}

// For "google.games" and "app.id" the key is "google.games.us.app.id" or
// "google.games.row.app.id". A missing region counts as "row".
const std::string& BuildConfigModel::getForRegion(std::string_view service, std::string_view name) const {
    return get(fmt::format("{}.{}.{}", service, isDevicePlatformRegionUS() ? "us" : "row", name));
}

std::string BuildConfigModel::addressOf(std::string_view key, const std::string& id) const {
    constexpr std::string_view place = "%id%";
    std::string address = get(key);
    // Replaces the first "%id%" in a copy. Encoding keeps characters such as "/" or "&" in the id
    // from changing the address's structure.
    if (const std::size_t start = address.find(place); start != std::string::npos)
        address.replace(start, place.size(), percentEncoded(id));
    return address;
}

} // namespace brisnel
