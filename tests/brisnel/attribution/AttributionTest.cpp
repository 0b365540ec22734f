/*
 * Checks which reports the attribution trackers send for an installation, a return to the game, a
 * registration and a purchase. The fixture listens to the trackers and collects each report as
 * text, in order; a test poses as a device, starts the feature, tells events on the bus and
 * compares what has come since it last looked. The device is global state, so the fixture sets it
 * back when a test ends.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/extension/Trackers.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::Device;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class AttributionTest : public FeatureFixture {
protected:
    AttributionTest() {
        injector().mapSingleton<sorbel::SorbelExtension>();
        injector().mapSingleton<DevicePlatformService>();
        injector().mapSingleton<BrisnelFilePaths>();
        injector().mapSingleton<BuildConfigModel>();
        injector().mapSingleton<ApplicationInstallOrUpdateChecker>();
        injector().mapSingleton<TessikIdentity>();
        get<BuildConfigModel>().init({{"device.platform.region", "US"}, {"facebook.app.id", "app"}});
        // Ties the number 1 to an event type; the test of the registration sets the seen flag of
        // the same number.
        get<FirstTimeConfigModel>().setConfig(std::make_shared<const proto::FirstTimeConfig>(
            proto::FirstTimeConfig{.enumMap = {{.enumValue = 1, .eventType = "s1g1m1"}}}));
        platform::Tracker::told.add(
            platform::bound(saves.get(), [this](const std::string& report) { told.push_back(report); }));
    }
    // Without this, a test that posed as a phone would leave its profile to the tests that run
    // after it.
    ~AttributionTest() override { pose(Device::Profile::desktop); }

    void pose(Device::Profile profile) {
        Device::current() = Device::of(profile);
        sorbel::BuildGlobalProperties::setup(false);
    }
    /// On a device where the game has never run.
    void start(Device::Profile profile, const std::string& user = "user") {
        // The profile has to be in place before the setup command runs, and the identity comes
        // last, when there are trackers to hear it.
        pose(profile);
        get<ApplicationInstallOrUpdateChecker>().appStartedWithVersion("1.0");
        setUp<AttributionSetupCommand>();
        get<TessikIdentity>().setIdentity("device", user);
    }
    void buy() {
        const PaidPurchase purchase{"coins_1", 4.99, "USD"};
        // The two services listen to different events, so one purchase is told twice.
        bus().tell(TrackPurchaseByMobileAppTracker{purchase});
        bus().tell(TrackPurchaseByFiksu{purchase});
    }
    // Hands over the reports and leaves the list empty, so each expectation sees only what came
    // after the one before.
    std::vector<std::string> take() { return std::exchange(told, {}); }
};

} // namespace

TEST_F(AttributionTest, TellsOfTheInstallationTheReturnAndThePurchase) {
    start(Device::Profile::ios);
    EXPECT_THAT(take(), ElementsAre("init", "setSiteId 1", "setUserId user", "trackInstall", "create",
                                    "setClientId user", "trackNanigansEvent app user install main"));
    bus().tell(sorbel::GameResumed{});
    EXPECT_THAT(take(), ElementsAre("trackAction open"));
    bus().tell(PlayerRegistered{});
    EXPECT_THAT(take(), ElementsAre("uploadRegistrationEvent"));
    // Once this flag is seen, a further PlayerRegistered is not reported.
    get<PlayerStatsModel>().firstTimeFlagModel()->setSeenFlag(1);
    bus().tell(PlayerRegistered{});
    EXPECT_THAT(take(), IsEmpty());
    // With a quantity of 1, the unit price and the revenue are the same 4.99.
    buy();
    EXPECT_THAT(take(), ElementsAre("trackActionWithEventItem purchase "
                                    R"([{"item":"coins_1","unit_price":4.99,"revenue":4.99,"quantity":1}] 4.99 USD)",
                                    "uploadPurchaseEvent 4.99 USD"));
    // The identity comes again with each sign-in.
    get<TessikIdentity>().setIdentity("device", "user");
    EXPECT_THAT(take(), IsEmpty());
}

TEST_F(AttributionTest, WhatOneServiceRefusesDoesNotStopTheOthers) {
    // The user id has 65 characters, and the purchase still reaches the service that reports
    // trackActionWithEventItem.
    start(Device::Profile::ios, std::string(65, 'x'));
    buy();
    EXPECT_THAT(take(), testing::Contains(testing::StartsWith("trackActionWithEventItem")));
    EXPECT_THAT(told, testing::Not(testing::Contains(testing::StartsWith("upload"))));
}

TEST_F(AttributionTest, ADesktopIsNotMeasured) {
    // Neither the start, with its identity, nor the purchase leaves a report.
    start(Device::Profile::desktop);
    buy();
    EXPECT_THAT(take(), IsEmpty());
}
