/*
 * Checks when reminders are ordered from the server and when the push extension is called. The
 * fixture provides ScriptedMessages as the extension, admits the player and reports the
 * registration, and from then on counts the requests for a push notification. Tests move the
 * clock, change the player or the device, and compare the counts.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/PushEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "platform/runtime/Device.h"

using namespace brisnel;
using platform::Value;

namespace {

/// Takes whatever it is told.
class ScriptedMessages : public platform::Described<ScriptedMessages, platform::Extension> {
public:
    ScriptedMessages() {
        for (const auto& [name, numArguments] :
             {std::pair("initialise", 3), {"clearTags", 0}, {"addTag", 1}, {"setAlias", 1}})
            add(name, numArguments, [this](auto) {
                ++numCalls;
                return Value();
            });
    }
    int numCalls = 0;
};

class PushServiceTest : public FeatureFixture {
protected:
    PushServiceTest() {
        injector().mapSingleton<BuildConfigModel>();
        injector().mapSingleton<sorbel::SorbelExtension>();
        injector().mapSingleton<BrisnelFilePaths>();
        injector().mapSingleton<DevicePlatformService>();
        injector().mapSingleton<OptionsModel>();
        injector().mapSingleton<PlayerAdmission>();
        platform::Extension::provide(id, "", [this] { return messages; });
        setUp<PushSetupCommand>();
        bus().tell(PlayerAdmitted{});
        messages->status.dispatch("registered", "");
        get<Server>().asked.add(
            [this](const std::string& endpoint, const auto&) { orders += endpoint == "sendPushNotification"; });
    }
    // The provider holds this fixture and would outlive it in the static registry.
    ~PushServiceTest() override { platform::Extension::withdraw(id, ""); }

    static constexpr const char* id = "com.ombrix.push";
    const std::shared_ptr<ScriptedMessages> messages = platform::create<ScriptedMessages>();
    int orders = 0;
};

} // namespace

/// The server knows by the account whom the message is for.
TEST_F(PushServiceTest, AReminderIsOrderedForWhoeverItIsFor) {
    constexpr double minuteMs = 60'000;
    bus().tell(SendPushMessage{"collectCollectible", 60 * minuteMs});
    EXPECT_EQ(orders, 1);
    // There is no answer, and a sibling takes the phone.
    load({.id = "sibling"});
    // The reminder is due at minute 60. It isn't ordered again while the sibling plays, up to
    // minute 20, but is once the player is back, by minute 40. The last hour runs to minute 100,
    // well past the due time, and may bring five more orders at most.
    advance(20 * minuteMs);
    EXPECT_EQ(orders, 1);
    load({.id = "player"});
    advance(20 * minuteMs);
    EXPECT_GT(orders, 1);
    const int ordersInTime = orders;
    advance(60 * minuteMs);
    EXPECT_LE(orders, ordersInTime + 5) << "It would come too late";
}

TEST_F(PushServiceTest, ABuildForAnEnterpriseGetsNoMessages) {
    const int before = messages->numCalls;
    const platform::Device former = platform::Device::current();
    // current() is one device for the whole process, so the copy has to be put back or later tests
    // would run with the changed id.
    platform::Device::current().applicationId += "-ent";
    bus().tell(PlayerAdmitted{});
    EXPECT_EQ(messages->numCalls, before);
    platform::Device::current() = former;
    // The same event now reaches the extension, so it was the id that kept it away.
    bus().tell(PlayerAdmitted{});
    EXPECT_GT(messages->numCalls, before);
}
