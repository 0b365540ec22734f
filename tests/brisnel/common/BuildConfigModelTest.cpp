/*
 * Fills a build configuration from property maps and checks what it derives from them: the account
 * keys of a region, the version in its forms and the permissions. The same model is initialised
 * several times, so each init() has to replace what the last one left. The content platform comes
 * from the global device instead.
 */
#include "brisnel/common/model/BuildConfigModel.h"

#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(BuildConfigModelTest, ChoosesTheAccountsOfItsRegion) {
    BuildConfigModel build;
    const FileUtils::Properties accounts = {{"airship.us.key", "ours"},
                                            {"airship.row.key", "theirs"},
                                            {"google.games.us.app.id", "0"},
                                            {"google.games.row.app.id", "77"}};
    const auto withRegion = [&](const char* region) {
        auto properties = accounts;
        properties["device.platform.region"] = region;
        build.init(properties);
    };
    withRegion("US");
    EXPECT_EQ(build.airshipKey(), "ours");
    // The app id of this region is "0", which counts as none; the OAuth id has no property at all.
    EXPECT_FALSE(build.hasGoogleGamesAppId());
    EXPECT_FALSE(build.hasGoogleGamesOAuthId());
    // The region has to be exactly US; a trailing space or an empty value already leads to the row
    // keys.
    for (const char* region : {"REST_OF_WORLD", "US ", ""}) {
        withRegion(region);
        EXPECT_EQ(build.airshipKey(), "theirs") << region;
        EXPECT_TRUE(build.hasGoogleGamesAppId()) << region;
    }
}

TEST(BuildConfigModelTest, ShowsPlayersWhichBetaTheyHave) {
    BuildConfigModel build;
    // Players see a beta suffix, but not the snapshot one.
    for (const auto& [version, displayed] : {std::pair("1.2.3-SNAPSHOT", "1.2.3"), {"1.2.3-beta", "1.2.3-beta"}}) {
        build.init({{"client.version", version}});
        EXPECT_EQ(build.displayedVersion(), displayed);
    }
}

TEST(BuildConfigModelTest, ReadsVersionAndPermissions) {
    BuildConfigModel build;
    EXPECT_EQ(build.clientVersionWithSnapshotRemoved(), "");
    EXPECT_THAT(build.facebookAppPermissions(), IsEmpty());
    build.init({{"client.version", "1.2.3-beta-2"}, {"facebook.app.permissions", "email,user_friends"}});
    EXPECT_EQ(build.clientVersion(), "1.2.3-beta-2");
    // Everything from the first hyphen on goes, so both -beta and -2 are cut, unlike in
    // displayedVersion().
    EXPECT_EQ(build.clientVersionWithSnapshotRemoved(), "1.2.3");
    EXPECT_THAT(build.facebookAppPermissions(), ElementsAre("email", "user_friends"));
}

TEST(BuildConfigModelTest, KnowsWhoseContentItUses) {
    using platform::Device;
    // The device is global, so a copy is kept and put back for the tests that follow.
    const Device former = Device::current();
    for (const auto& [profile, platform] : {std::pair(Device::Profile::android, "Android"),
                                            {Device::Profile::ios, "iOS"},
                                            {Device::Profile::emulator, "PC"},
                                            {Device::Profile::desktop, "PC"}}) {
        Device::current() = Device::of(profile);
        sorbel::BuildGlobalProperties::setup(false, false);
        EXPECT_EQ(BuildConfigModel::detectDlcPlatform(), platform);
    }
    Device::current() = former;
    sorbel::BuildGlobalProperties::shutdown();
}
