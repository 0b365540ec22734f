/*
 * Checks that analytics events are gathered into batches, when a batch is sent, and what an event
 * carries. BatchedAnalyticsTest listens for the "analytics_change" requests and unpacks each into
 * a list of changes, so sent has one entry per batch. Events enter through the service or over the
 * bus and leave when a batch is full, on a flush, or along with other traffic once they are due.
 * SessionAnalyticsTest builds its own set of services to watch what a pause of the game reports.
 */
#include "brisnel/analytics/BatchedAnalytics.h"

#include "brisnel/FeatureFixture.h"
#include "brisnel/access/PlayerFixture.h"
#include "brisnel/analytics/MachineAnalytics.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/analytics/FlushAnalyticsCommand.h"
#include "sorbel/game/GameEvents.h"

using namespace brisnel;

namespace {

class BatchedAnalyticsTest : public PlayerFixture {
protected:
    BatchedAnalyticsTest() {
        // The player comes first, since the setup and the events draw on the player's values, such
        // as level and coins.
        context->addPlayer();
        context->commandMap()->execute<AnalyticsSetupCommand>();
        onAsked("analytics_change", [this](const platform::Record& values) {
            sent.push_back(proto::read<proto::AnalyticsChanges>(values.get("changes").text()).changes);
        });
    }

    AnalyticsService& service() { return get<AnalyticsService>(); }

    std::vector<std::vector<proto::AnalyticsChange>> sent;
};

} // namespace

TEST_F(BatchedAnalyticsTest, SendsManyEventsAtOnce) {
    // Runs to the maximum inclusive, so there is one event more than a batch holds. Events "0" to
    // "49" go out together and "50" stays behind.
    for (std::size_t event = 0; event <= BatchedAnalytics::MAX_EVENTS_IN_BATCH; ++event)
        service().submitEvent(std::to_string(event));
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].size(), 50);

    get<BatchedAnalytics>().startTimers();
    // The timers have only just started, so nothing is due and this chance passes unused. After
    // 301 seconds something is due, but it still waits for the next such signal.
    brisnel::server().radioAwoke.dispatch();
    loop.advance(301'000);
    EXPECT_EQ(sent.size(), 1) << "It goes along with something else, when it is due";
    brisnel::server().radioAwoke.dispatch();
    ASSERT_EQ(sent.size(), 2);
    // The event left over from the full batch leads the next one, so the order survives the split.
    EXPECT_EQ(*sent[1].front().eventId, "50");
    EXPECT_EQ(*sent[1].back().eventId, "kontagent_page_request");

    service().flush();
    service().flush();
    // At most one more batch for two flushes: the second finds nothing left to send.
    EXPECT_LE(sent.size(), 3);
}

TEST_F(BatchedAnalyticsTest, KeepsFewWhileThereIsNoSession) {
    // The fixture records the requests and gives no answer. After a few open batches the service
    // must stop sending, though 20 are flushed.
    for (int batch = 0; batch < 20; ++batch) {
        service().submitEvent("event");
        service().flush();
    }
    EXPECT_EQ(sent.size(), BatchedAnalytics::mostUnansweredBatches);
}

TEST_F(BatchedAnalyticsTest, TakesEventsFromTheBus) {
    // In a pair the value comes first and the name of the parameter second. The other event gives
    // names only, and the values are looked up.
    context->bus()->tell(AnalyticsEvent("plain", {{"1", "one"}}));
    context->bus()->tell(AnalyticsEvent("full", {"level", "xp"}));
    context->bus()->tell(FlushAnalytics{});
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(*sent[0][0].eventData, R"({"properties":[{"data":"1","parameter":"one"}]})");
    // Only the end is compared, because general parameters come before those asked for. A new
    // player has level 1 and 0 xp.
    EXPECT_TRUE(sent[0][1].eventData->ends_with(R"({"data":"1","parameter":"level"},{"data":"0","parameter":"xp"}]})"));
}

TEST_F(BatchedAnalyticsTest, KeepsTheOrderOfWhatAnEventCarries) {
    player().setCoins(12'345);
    service().submitEvent("plain");
    // The event's own values come first, then platform, region and device id, then the names in
    // the order asked for. The quotes in the value test the escaping.
    service().submitEventWithAutoParameters("full", {"coins", "machine", "level"}, {{"a \"b\"", "own"}});
    service().flush();
    ASSERT_EQ(sent.size(), 1);
    // A plain event gets none of the general parameters. The comparison is by text, so a change of
    // order would fail here too.
    EXPECT_EQ(*sent[0][0].eventData, R"({"properties":[]})");
    EXPECT_EQ(*sent[0][1].eventData, R"({"properties":[{"data":"a \"b\"","parameter":"own"},)"
                                     R"({"data":"UNKNOWN","parameter":"platform"},{"data":"US","parameter":"region"},)"
                                     R"({"data":")" +
                                         get<DeviceIdService>().deviceId() +
                                         R"(","parameter":"device_id"},{"data":"12345","parameter":"coins"},)"
                                         R"({"data":"","parameter":"machine"},{"data":"1","parameter":"level"}]})");
}

using SessionAnalyticsTest = FeatureFixture;

TEST_F(SessionAnalyticsTest, TellsOfAPauseUnlessThePlayerIsPaying) {
    injector().mapSingleton<sorbel::SorbelExtension>();
    injector().mapSingleton<DeviceIdService>();
    injector().mapSingleton<DevicePlatformService>();
    injector().mapSingleton<BuildConfigModel>();
    injector().mapSingleton<StoreModel>();
    injector().mapSingleton<MachineAnalytics>();
    injector().mapSingleton<BatchedAnalytics>();
    std::vector<std::string> events;
    // Each request is read as a batch of changes, of which only the ids are kept.
    brisnel::server().asked.add([&](const std::string&, const platform::Record& values) {
        for (const auto& change : proto::read<proto::AnalyticsChanges>(values.get("changes").text()).changes)
            events.push_back(*change.eventId);
    });
    // Comes after the mappings above, so that the command finds the services it works with.
    setUp<InitAnalyticsCommand>();
    for (const bool isPaying : {true, false}) {
        // An open store means that the player is paying, and any object will do for it. This round
        // comes first and must leave no trace: otherwise there would be four events below instead
        // of two.
        const auto store = isPaying ? platform::record() : nullptr;
        get<StoreModel>().store = store;
        root().triggerEvent(sorbel::GamePaused::TYPE);
        root().triggerEvent(sorbel::GameResumed::TYPE);
    }
    // The events are still waiting in a batch. Without the flush the list would be empty.
    get<BatchedAnalytics>().flush();
    EXPECT_EQ(events, (std::vector<std::string>{"session_end", "session_start"}));
}
