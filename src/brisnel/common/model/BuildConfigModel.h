#pragma once

#include "brisnel/common/model/BaseModel.h"

#include <map>
#include <string>
#include <vector>

namespace brisnel {

/// Where a build is sold.
namespace DevicePlatformRegion {

inline constexpr std::string_view US = "US";
inline constexpr std::string_view REST_OF_WORLD = "REST_OF_WORLD";

} // namespace DevicePlatformRegion

/// What "config/build-config.properties" says of the build: its version, its region, and the accounts at other services
/// that go with the region. A text that it lacks is empty.
class BuildConfigModel : public platform::Described<BuildConfigModel, BaseModel> {
public:
    using Properties = std::map<std::string, std::string, std::less<>>;

    void init(Properties properties) { _properties = std::move(properties); }

    const std::string& clientVersion() const { return get("client.version"); }
    /// As in "1.2.3", for "1.2.3-beta".
    std::string clientVersionWithSnapshotRemoved() const;
    const std::string& buildChangelist() const { return get("build.changelist"); }
    const std::string& serverApiVersion() const { return get("server.api.version"); }
    const std::string& assetsVersion() const { return get("assets.version"); }
    const std::string& dlcSuffix() const { return get("dlc.suffix"); }

    /// One of DevicePlatformRegion.
    const std::string& devicePlatformRegion() const { return get("device.platform.region"); }
    bool isDevicePlatformRegionUS() const { return devicePlatformRegion() == DevicePlatformRegion::US; }

    const std::string& facebookAppId() const { return get("facebook.app.id"); }
    const std::string& facebookRowAppId() const { return get("facebook.row.app.id"); }
    std::vector<std::string> facebookAppPermissions() const;
    /// Where the pictures of friends are, with a slash at its end.
    const std::string& facebookGraphUrl() const { return get("facebook.graph.url"); }
    /// "0" in an Android build without push notifications.
    const std::string& gcmSenderId() const { return get("gcm.sender.id"); }
    const std::string& googleGamesAppId() const { return getForRegion("google.games", "app.id"); }
    bool hasGoogleGamesAppId() const { return isId(googleGamesAppId()); }
    const std::string& googleGamesOAuthId() const { return getForRegion("google.games", "oauth.id"); }
    bool hasGoogleGamesOAuthId() const { return isId(googleGamesOAuthId()); }
    const std::string& airshipKey() const { return getForRegion("airship", "key"); }
    const std::string& airshipSecret() const { return getForRegion("airship", "secret"); }

    /// Whose downloadable content the build uses: "Android", "iOS" or "PC".
    static std::string_view detectDlcPlatform();

private:
    const std::string& get(std::string_view key) const;
    const std::string& getForRegion(std::string_view service, std::string_view name) const;
    static bool isId(std::string_view id) { return !id.empty() && id != "0"; }

    Properties _properties;
};

} // namespace brisnel
