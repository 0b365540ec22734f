#pragma once

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/model/BaseModel.h"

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
class BuildConfigModel : public Described<BuildConfigModel, BaseModel> {
public:
    void init(FileUtils::Properties properties) { _properties = std::move(properties); }

    const std::string& clientVersion() const { return get("client.version"); }
    /// As in "1.2.3", for "1.2.3-beta".
    std::string clientVersionWithSnapshotRemoved() const;
    /// As players read it: "1.2.3-beta", and "1.2.3" for "1.2.3-SNAPSHOT".
    std::string displayedVersion() const;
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
    /// Where everybody can see the picture that somebody has there, and the name.
    std::string facebookPictureUrl(const std::string& id) const { return addressOf("facebook.picture.url", id); }
    std::string facebookProfileUrl(const std::string& id) const { return addressOf("facebook.profile.url", id); }
    /// Where those find us who read about the game.
    const std::string& landingPageUrl() const { return get("landing.page.url"); }
    /// Where the pages are that people can like there, with a slash at its end.
    const std::string& facebookSiteUrl() const { return get("facebook.site.url"); }
    /// "0" in an Android build without push notifications.
    const std::string& gcmSenderId() const { return get("gcm.sender.id"); }
    const std::string& googleGamesAppId() const { return getForRegion("google.games", "app.id"); }
    bool hasGoogleGamesAppId() const { return isId(googleGamesAppId()); }
    const std::string& googleGamesOAuthId() const { return getForRegion("google.games", "oauth.id"); }
    bool hasGoogleGamesOAuthId() const { return isId(googleGamesOAuthId()); }
    const std::string& airshipKey() const { return getForRegion("airship", "key"); }
    const std::string& airshipSecret() const { return getForRegion("airship", "secret"); }

    /// Whether an enterprise has the build for its own people. The services of the device know no such build.
    static bool isForEnterprise();
    /// Whose downloadable content the build uses: "Android", "iOS" or "PC".
    static std::string_view detectDlcPlatform();

private:
    const std::string& get(std::string_view key) const;
    const std::string& getForRegion(std::string_view service, std::string_view name) const;
    /// The address of that property for somebody, whose id takes the place of "%id%".
    std::string addressOf(std::string_view key, const std::string& id) const;
    static bool isId(std::string_view id) { return !id.empty() && id != "0"; }

    FileUtils::Properties _properties;
};

} // namespace brisnel
