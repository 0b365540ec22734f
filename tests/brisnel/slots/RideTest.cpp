/*
 * Checks how the ride model forces the stops of coming spins, first by calling it directly and
 * then through the commands that fetch and assign rides. RideTest gives the model a ride and its
 * outcomes from text, reads the forced stops back with spins(), and sees what is to be saved in
 * the changes of the machine. RideCommandTest puts a context around the same machine, with a
 * service that answers from texts, so that events decide which ride the player is on.
 */
#include "Machine.h"
#include "brisnel/common/Catalogue.h"
#include "brisnel/slots/ride/RideCommands.h"
#include "platform/context/Context.h"
#include "proto/SaveChange.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;

namespace {

/// Phase A forces a stop at 1 and then at 2, phase B at 3.
constexpr const char* ride = "id: 'ride' priority: 1 triggerProbability: 1 phaseSequence: ['A', 'gone', 'B']"
                             "phases { id: 'A' outcomeSequences: ['one', 'two'] }"
                             "phases { id: 'B' outcomeSequences: 'three' }";
// Gives each outcome a stop of its own number, so that the results of spins() read like the
// sequence: 'one' is 1, 'two' is 2, 'three' is 3.
constexpr const char* outcomes =
    "id: 'mode' outcomes: [{ type: 'one' outcomes { reelPositions: 1 } },"
    "{ type: 'two' outcomes { reelPositions: 2 } }, { type: 'three' outcomes { reelPositions: 3 } }]";

template <class T>
std::shared_ptr<const T> message(std::string_view text) {
    return std::make_shared<const T>(proto::parse<T>(text, "message"));
}

/// Configurations in text form, by name. Each is delivered when the test says so, or at once.
class TextConfigService : public ConfigService {
public:
    std::map<std::string, std::string> texts;
    bool isWaiting = false;
    // Entries stay after they have been called, so an index follows the order of the requests
    // whose text was found.
    std::vector<std::function<void()>> deliveries;
    std::vector<std::string> requests;

private:
    void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                 platform::Callback<void()> onFailure) override {
        // Noted before the search, so names without a text are counted too. For those the failure
        // comes at once, even while isWaiting is set.
        requests.push_back(name);
        if (!texts.contains(name))
            return onFailure();
        proto::AnyMessage message(type);
        message.parse(texts[name], name);
        // Holds its own copy of the parsed message, so a late delivery doesn't depend on texts.
        deliveries.push_back([message, onSuccess] { onSuccess(message); });
        if (!isWaiting)
            deliveries.back()();
    }
};

class RideTest : public testing::Test {
protected:
    // The configuration and the mapping go in before the ride is assigned, and beginSpins() names
    // the mode that the mapping has as its id. A failed assertion ends just this helper, not the
    // test that called it.
    void begin(std::string_view rideText = ride) {
        machine.rides->addRideConfig(message<proto::RideConfig>(rideText));
        machine.rides->addMapping(message<proto::OutcomeMapping>(outcomes));
        machine.rides->beginSpins("mode");
        ASSERT_TRUE(machine.rides->assign("ride"));
    }

    /// The stop that each of the next spins is forced to; 0 for a free one.
    std::vector<std::uint32_t> spins(int count) {
        std::vector<std::uint32_t> stops;
        for (int i = 0; i < count; ++i) {
            const proto::Gaffe* const gaffe = machine.rides->nextSpin();
            // A null result means that nothing is forced. It is written as 0, so a mapping for
            // these tests shouldn't force stop 0, which would look like a free spin.
            stops.push_back(gaffe ? gaffe->reelPositions[0] : 0);
        }
        return stops;
    }

    Machine machine;
    // Refers into machine and so has to be declared after it. A test may replace machine.stats or
    // machine.rides, but with another machine.saves this would refer to the old list.
    std::vector<proto::Change>& changes = machine.saves->changes;
};

} // namespace

TEST_F(RideTest, ForcesItsOutcomesInOrderAndEnds) {
    begin();
    EXPECT_EQ(*changes.at(0).rideStatusChange,
              (proto::RideStatusChange{.rideStatus = proto::RideStatus{.rideId = "ride"}, .rideComplete = false}));
    // The sequence names a phase 'gone' that isn't defined. That 3 follows 2 with no 0 between
    // them shows that it is passed over.
    EXPECT_THAT(spins(3), ElementsAre(1, 2, 3));
    // After its last forced stop the ride is still open. The end is reported when further spins
    // are asked for, and once for the two of them.
    EXPECT_EQ(changes.size(), 1u);
    EXPECT_THAT(spins(2), ElementsAre(0, 0));
    ASSERT_EQ(changes.size(), 2u);
    EXPECT_EQ(*changes[1].rideStatusChange, proto::RideStatusChange{.rideComplete = true});
    EXPECT_FALSE(machine.stats->rideStatus().rideId.has());
}

TEST_F(RideTest, ForcesTheStopsOfTheEvaluator) {
    begin();
    // By its weights the first reel can only stop at 0 and the second only at 1. A 1 on the first
    // reel therefore comes from the ride, while the second, for which the outcome has no stop,
    // keeps to its weights.
    machine.load(
        "id: 'm' costToCover { awardId: 'coins' delta: 1 }"
        "betMultipliers { bet: 1 level: 0 xpFromSpin: 0 baseXpFromSymbols: 0 } symbolSet { id: 's' }"
        "reels { id: '1' windowIds: 'r1w1' strip: [{ symbolId: 's' weight: 1 }, { symbolId: 's' weight: 0 }] }"
        "reels { id: '2' windowIds: 'r2w1' strip: [{ symbolId: 's' weight: 0 }, { symbolId: 's' weight: 1 }] }");
    ASSERT_TRUE(machine.evaluator->compute());
    EXPECT_THAT(machine.evaluator->lastResult()->reelPositions, ElementsAre(1, 1));
    machine.evaluator->compute();
    // The next outcome asks for stop 2, but the strip has only 0 and 1, and the reel stands at 0.
    EXPECT_THAT(machine.evaluator->lastResult()->reelPositions, ElementsAre(0, 1));
}

TEST_F(RideTest, WhatFreeSpinsCannotShowWaitsForTheMachine) {
    // In this catalogue 'free' is the free spin mode of the slot 'mode', which ties the two modes
    // together.
    machine.stats = platform::create<PlayerStatsModel>(
        catalogue(
            "suites { id: 's' avatarPack: '' slots { id: 'mode' audioPack: '' resourcesPack: '' betcontrolsPack: ''"
            " layoutPack: '' freespinSlotConfig { id: 'free' audioPack: '' resourcesPack: '' betcontrolsPack: ''"
            " layoutPack: '' } } }"),
        nullptr, nullptr);
    // The model receives the stats when it is created, so it must be made anew after they are
    // replaced.
    machine.rides = platform::create<RideModel>(machine.player, machine.stats, machine.changes);
    begin();
    machine.rides->addMapping(
        message<proto::OutcomeMapping>("id: 'free' outcomes { type: 'one' outcomes { reelPositions: 7 } }"));
    machine.rides->beginSpins("free");
    // The mapping of 'free' knows 'one' alone. At 'two' the ride stops and waits: the spins are
    // free, but the place in the sequence is kept, and 'mode' goes on with 2 and 3.
    EXPECT_THAT(spins(3), ElementsAre(7, 0, 0));
    machine.rides->beginSpins("mode");
    EXPECT_THAT(spins(2), ElementsAre(2, 3));
}

TEST_F(RideTest, StartsFromTheBeginningWhenAssignedAgain) {
    begin();
    EXPECT_THAT(spins(3), ElementsAre(1, 2, 3));
    machine.rides->assign("ride");
    EXPECT_THAT(spins(3), ElementsAre(1, 2, 3));
}

TEST_F(RideTest, GoesOnWhereThePlayerLeftIt) {
    begin();
    // Phase 0 is 'A' and index 1 its second outcome, so 2 comes next and then 3 from phase 'B'.
    machine.stats->rideStatus() = {.rideId = "ride", .phase = 0, .phaseIndex = 1, .coinsAtStartOfPhase = 0};
    EXPECT_THAT(spins(2), ElementsAre(2, 3));
}

/// Another player has the same ride, or the last spins weren't saved.
TEST_F(RideTest, FollowsThePlayerWhoIsLoaded) {
    begin();
    EXPECT_THAT(spins(3), ElementsAre(1, 2, 3));
    // The ride is the same one, so the model can't tell from its id that something changed. It has
    // to go by the phase and index in the status.
    machine.stats->readFromMessage(
        {.rideStatus = proto::RideStatus{.rideId = "ride", .phase = 0, .phaseIndex = 0, .coinsAtStartOfPhase = 0}});
    EXPECT_THAT(spins(3), ElementsAre(1, 2, 3));
}

TEST_F(RideTest, TakesTheNextPhaseWhenTheStatusIsIncomplete) {
    begin();
    machine.stats->rideStatus() = {.rideId = "ride"};
    // With neither phase nor index in the status, phase 'A' counts as done: 'B' gives 3, and then
    // the ride is over.
    EXPECT_THAT(spins(2), ElementsAre(3, 0));
}

TEST_F(RideTest, EndsAPhaseAtItsCoinLimits) {
    // Set before begin(), because the limits of a phase are measured from the coins at its start.
    machine.player->setCoins(5000);
    begin(
        "id: 'ride' priority: 1 triggerProbability: 1 phaseSequence: ['A', 'B']"
        "phases { id: 'A' minCoinDeltaThreshold: 20 maxCoinDeltaThreshold: 10 outcomeSequences: ['one', 'one', 'one'] }"
        "phases { id: 'B' maxCoinDeltaThreshold: 0 outcomeSequences: 'two' }");
    EXPECT_THAT(spins(1), ElementsAre(1));
    machine.player->setCoins(3001);
    EXPECT_THAT(spins(1), ElementsAre(1));
    machine.player->setCoins(3000);
    // Down from 5000, a loss of 1999 still leaves phase 'A' running and a loss of 2000 ends it.
    // The maximum of 'B' is 0, which is reached as soon as it begins, so its 'two' isn't forced
    // either and the same spin ends the ride.
    EXPECT_THAT(spins(1), ElementsAre(0));
    EXPECT_FALSE(machine.stats->rideStatus().rideId.has());
}

TEST_F(RideTest, LetsGuardRailsReplaceOutcomes) {
    machine.player->setCoins(50'000);
    begin("id: 'ride' priority: 1 triggerProbability: 1 phaseSequence: 'A'"
          "phases { id: 'A' outcomeSequences: ['one', 'one', 'one', 'one']"
          " guards { threshold: 100 overrides { outcome: 'three' weight: 0 } }"
          " guards { threshold: 50000 overrides: [{ outcome: 'one' weight: 0 }, { outcome: 'two' weight: 1 }] } }");
    // A guard holds at its threshold and below: with 50,000 coins 'one' gives way to 'two', with
    // 50,001 it stays. At 100 coins the lower guard decides, and as its sole override has weight
    // 0, nothing is forced.
    EXPECT_THAT(spins(1), ElementsAre(2));
    machine.player->setCoins(50'001);
    EXPECT_THAT(spins(1), ElementsAre(1));
    machine.player->setCoins(100);
    EXPECT_THAT(spins(1), ElementsAre(0));
    // The spin for which nothing was forced has used up its place as well: three spins, index 3.
    EXPECT_EQ(machine.stats->rideStatus().phaseIndex, 3u);
}

class RideCommandTest : public RideTest {
protected:
    RideCommandTest() {
        // A ride's text is found under its id with "_config", the outcomes under the mode with
        // "_outcomes". The ride 'missing' has the highest priority but no text.
        configs->texts = {
            {"outcome_events", "mappings { eventType: 'purchase' eventId: 'coins_1' rideId: 'ride' priority: 5 }"
                               "mappings { eventType: 'collection' rideId: 'minor' priority: 4 }"
                               "mappings { eventType: 'tutorial' rideId: 'missing' priority: 9 }"},
            {"ride_config", ride},
            {"minor_config", "id: 'minor' priority: 1 triggerProbability: 1"},
            {"mode_outcomes", outcomes},
        };
        injector.mapValue(machine.rides);
        injector.mapValue(machine.stats);
        injector.mapValue<ConfigService>(configs);
        context->commandMap()->map<RequestRideConfigCommand>();
        context->commandMap()->map<TriggerRideCommand>();
        context->bus()->on<RideAssigned>([this] { ++starts; });
        machine.rides->setCurrentMode("mode");
    }

    // The kept callbacks come from code that runs within the context, so they are let go while it
    // still exists.
    ~RideCommandTest() override { configs->deliveries.clear(); }

    std::string trigger(const std::string& type, const std::string& id = "") {
        // The service delivers at once unless told to wait, so the status can be read right after
        // the event. Without a ride the id is empty.
        context->bus()->tell(TriggerRide{type, id});
        return *machine.stats->rideStatus().rideId;
    }

    std::shared_ptr<TextConfigService> configs = std::make_shared<TextConfigService>();
    std::shared_ptr<platform::Context> context = platform::create<platform::Context>();
    platform::Injector& injector = *context->injector();
    int starts = 0;
};

TEST_F(RideCommandTest, PutsThePlayerOnTheRideOfAnEvent) {
    EXPECT_EQ(trigger("purchase"), "");
    EXPECT_EQ(trigger("purchase", "coins_2"), "");
    // This mapping has no event id and needs none to match. 'minor' with priority 4 then gives way
    // to 'ride' with 5 but can't replace it in turn, and 'missing' with 9 changes nothing as it
    // can't be loaded. That makes two starts.
    EXPECT_EQ(trigger("collection"), "minor");
    EXPECT_EQ(trigger("purchase", "coins_1"), "ride");
    EXPECT_EQ(trigger("collection"), "ride");
    EXPECT_EQ(trigger("tutorial"), "ride");
    EXPECT_EQ(starts, 2);
    machine.rides->beginSpins("mode");
    EXPECT_THAT(spins(1), ElementsAre(1));
}

TEST_F(RideCommandTest, WaitsForAllThatARideNeeds) {
    configs->isWaiting = true;
    int successes = 0, failures = 0;
    const auto request = [&](const char* rideId) {
        context->bus()->tell(RequestRideConfig{rideId, "", [&] { ++successes; }, [&] { ++failures; }});
    };
    request("ride");
    ASSERT_EQ(configs->deliveries.size(), 3u);
    // Delivered in the order third, first, second: success may depend only on the last one to
    // arrive, not on their order.
    configs->deliveries[2]();
    configs->deliveries[0]();
    EXPECT_EQ(successes, 0);
    configs->deliveries[1]();
    EXPECT_EQ(successes, 1);

    request("ride");
    EXPECT_EQ(successes, 2);
    // The second request is answered from what is already there, so the service isn't asked again.
    EXPECT_EQ(configs->requests.size(), 3u);

    request("missing");
    EXPECT_EQ(successes, 2);
    EXPECT_EQ(failures, 1);
}
