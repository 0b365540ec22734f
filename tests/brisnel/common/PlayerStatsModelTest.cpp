/*
 * Builds a player's progress from a catalogue and reads server messages into it. The catalogue
 * gives the slots and their unlock levels; readFromMessage() replaces the player's state, and
 * updateModelsBasedOffXP() then works out from the level which slots are open and how many stars
 * are lit. Unlocks go out on the bus as achievements, which the fixture collects in one string.
 * The last tests take a slot's star meter and the first-time flags by themselves.
 */
#include "brisnel/common/model/PlayerStatsModel.h"

#include "Catalogue.h"
#include "brisnel/common/events/AchievementEvents.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

// The table ends with level 12, which makes 500 the most points that level can hold.
constexpr const char* levels = "xpLevels: [{ level: 1 xpToNextLevel: 100 }, { level: 12 xpToNextLevel: 500 }]";
// In s1, slots open at 1, 3 and 6 and the transition element at 10, so the steps between them
// differ in length. The bonus games bring ids and packs of their own.
constexpr const char* suites =
    "suites { id: 's1' avatarPack: '' slots: [{ id: 'a' unlockLevel: 1 packs }, { id: 'b' unlockLevel: 3 packs"
    " freespinSlotConfig { id: 'b_free' packs bonusPanelsPack: 'panels' } }, { id: 'c' unlockLevel: 6 packs }]"
    " transitionElement { id: 'soon' unlockLevel: 10 } }"
    "suites { id: 's2' avatarPack: '' slots { id: 'd' unlockLevel: 12 packs rainingMoneyConfig { id: 'm' money }"
    " atwPickerConfig { id: 'p' audioPack: 'wheel' } } }";

class PlayerStatsModelTest : public testing::Test {
protected:
    PlayerStatsModelTest() {
        bus->on([this](const TriggerAchievement& event) { events += event.id + " "; });
    }

    void read(std::string_view text) { model->readFromMessage(proto::parse<proto::PlayerStats>(text, "stats")); }
    std::string takeEvents() { return std::exchange(events, ""); }
    SlotModel& slot(const char* id) { return *model->getSlot(id); }

    std::shared_ptr<platform::Bus> bus = platform::create<platform::Bus>();
    std::string events;
    std::shared_ptr<PlayerStatsModel> model =
        platform::create<PlayerStatsModel>(catalogue(std::string(levels) + suites), nullptr, bus);
};

std::vector<std::string> idsOf(const std::vector<std::shared_ptr<SuiteProgressModel>>& all) {
    std::vector<std::string> ids;
    for (const auto& suite : all)
        ids.push_back(suite->id);
    return ids;
}

} // namespace

TEST_F(PlayerStatsModelTest, HasEverySlotOfTheCatalogue) {
    EXPECT_THAT(idsOf(model->suiteProgress()), ElementsAre("s1", "s2"));
    struct Case {
        const char* id;
        std::uint32_t unlockAtLevel, totalProgress, slotLevelValue;
    };
    // slotLevelValue is the distance to the slot before: 6 - 3 = 3 for c and 10 - 6 = 4 for soon.
    // b counts from zero, not from level 1 of a, and gets 3 instead of 2.
    for (const Case& expected : {Case{"a", 1, 1, 0}, {"b", 3, 3, 3}, {"c", 6, 3, 3}, {"soon", 10, 4, 4}}) {
        EXPECT_EQ(slot(expected.id).unlockAtLevel, expected.unlockAtLevel) << expected.id;
        EXPECT_EQ(slot(expected.id).totalProgress, expected.totalProgress) << expected.id;
        EXPECT_EQ(slot(expected.id).slotLevelValue, expected.slotLevelValue) << expected.id;
    }
    EXPECT_EQ(model->getSlot("b_free"), model->getSlot("b"));
    // The free-spin game names the slot's packs again, but each is listed once; panels is all it
    // adds.
    EXPECT_THAT(slot("b").requiredPacks, ElementsAre("audio", "bets", "pictures", "layout", "panels"));
    EXPECT_THAT(slot("d").requiredPacks,
                ElementsAre("audio", "bets", "pictures", "layout", "rain", "b", "c", "l", "r", "wheel"));
    EXPECT_EQ(model->getSuiteForSlot("d")->id, "s2");
    EXPECT_FALSE(model->getSuiteForSlot("b_free"));
}

TEST_F(PlayerStatsModelTest, WaitsForTheCatalogue) {
    const auto config = platform::create<BrisnelConfigModel>();
    // The config has no catalogue yet, and the bus is null, so unlocking b below has to work with
    // nobody to tell.
    model = platform::create<PlayerStatsModel>(config, nullptr, nullptr);
    EXPECT_FALSE(model->getSlot("a"));
    EXPECT_EQ(model->getLatestSuiteUnlocked(), "");
    config->setConfig(catalogue(suites)->config());
    config->setInitialized();
    EXPECT_TRUE(model->getSlot("a"));
    read("xp { level: 3 }");
    model->updateModelsBasedOffXP();
    EXPECT_TRUE(slot("b").isUnlocked());
}

TEST_F(PlayerStatsModelTest, ReadsWhatTheServerKeeps) {
    std::vector<std::pair<double, double>> changes;
    model->xp()->levelUpdated.add([&](std::uint32_t from, std::uint32_t to) { changes.emplace_back(from, to); });
    model->xp()->pointsUpdated.add([&](double from, double to) { changes.emplace_back(from, to); });
    // The message mixes known ids with 'gone', a slot and a suite that the catalogue lacks; both
    // are skipped, and their neighbours are still read.
    read("id: 'me' xp { level: 5 points: 120 } saveRevision: -3 ageCheck { age: 30 }"
         "suiteProgress: [{ id: 's1' minorlHarvestTimeStamp: 7 slots: [{ slotId: 'gone' }, { slotId: 'b' newSlot: true"
         " bonusModeState { modeId: 'free' modeType: FREE_SPIN freeSpinState { spinsRemaining: 4 die2Result: 5 }"
         " slotMachineState { betLevel: 2 reelPositions { positions: [3, 17, 0] } } } },"
         " { slotId: 'c' bonusModeState { modeId: 'broken' modeType: PICKER } }] }, { id: 'gone' }]"
         "firstTimeFlags: [{ ftEnum: 7 hasSeen: true }, { ftEnum: 8 hasSeen: true }, { ftEnum: 8 hasSeen: false }]"
         "questStatuses { questId: '1' }");
    EXPECT_THAT(changes, ElementsAre(Pair(1, 5), Pair(0, 120)));
    EXPECT_EQ(model->saveVersion, -3);
    EXPECT_EQ(model->ageCheck->age, 30u);
    EXPECT_THAT(idsOf(model->suiteProgress()), ElementsAre("s1"));
    EXPECT_EQ(model->getLatestSuiteUnlocked(), "s1");
    EXPECT_EQ(model->getSuiteProgress("s1")->minorTimeStamp, 7);
    // s2 wasn't in the message and is absent from suiteProgress(), but can still be looked up; its
    // time is NaN, not 0.
    EXPECT_TRUE(std::isnan(model->getSuiteProgress("s2")->minorTimeStamp));
    EXPECT_TRUE(slot("b").persisted && slot("b").isNew);
    EXPECT_FALSE(slot("a").persisted);
    const BonusModeStateData& bonus = *slot("b").bonusModeState;
    EXPECT_EQ(bonus.betLevel, 2u);
    EXPECT_THAT(bonus.reelPositions, ElementsAre(3, 17, 0));
    EXPECT_EQ(std::get<FreeSpinModeTypeData>(bonus.data).remainingSpins, 4u);
    EXPECT_EQ(std::get<FreeSpinModeTypeData>(bonus.data).die1Result, 0u);
    EXPECT_EQ(std::get<FreeSpinModeTypeData>(bonus.data).die2Result, 5u);
    // The state names a picker but has no picker data, so all of it is dropped rather than kept
    // half filled.
    EXPECT_FALSE(slot("c").bonusModeState);
    EXPECT_TRUE(model->firstTimeFlagModel()->hasSeen(7));
    // Of two entries for one flag, the later holds.
    EXPECT_FALSE(model->firstTimeFlagModel()->hasSeen(8));

    // The next load lacks most of it.
    slot("b").xpLevelOnSlotExit = 4;
    // What is lacking falls back to its start: level 1, no points, no bonus, no flags. Even the
    // exit level set by hand returns to -1, and the level and points signals fire for the way
    // back, too.
    read("id: 'me' suiteProgress { id: 's1' slots { slotId: 'a' } } questStatuses { questId: '1' }");
    EXPECT_EQ(model->xp()->level(), 1u);
    EXPECT_THAT(changes, ElementsAre(Pair(1, 5), Pair(0, 120), Pair(5, 1), Pair(120, 0)));
    EXPECT_FALSE(model->ageCheck.has());
    EXPECT_EQ(model->saveVersion, 0);
    EXPECT_FALSE(slot("b").bonusModeState);
    EXPECT_EQ(slot("b").xpLevelOnSlotExit, -1);
    EXPECT_FALSE(model->firstTimeFlagModel()->hasSeen(7));
}

/// Another player comes, or the server never heard of what was done here last.
TEST_F(PlayerStatsModelTest, KeepsNothingThatALoadLacks) {
    const char* const mine = "id: 'me' suiteProgress { id: 's1' minorlHarvestTimeStamp: 7 slots { slotId: 'a' } }"
                             "bonusCollectionFrequency: 5 bonusCollectionEndTime: 900 "
                             "rideStatus { rideId: 'r' phase: 3 } questStatuses { questId: '1' }";
    // The same player and another one: in both cases nothing of the first load may stay, not even
    // the phase of a ride with the same id.
    for (const char* next : {"id: 'me' rideStatus { rideId: 'r' }", "id: 'you' rideStatus { rideId: 'r' }"}) {
        read(mine);
        // Opens slot a, so that the next load has something to take back.
        model->updateModelsBasedOffXP();
        read(next);
        EXPECT_FALSE(slot("a").persisted || slot("a").isUnlocked()) << next;
        EXPECT_TRUE(std::isnan(model->getSuiteProgress("s1")->minorTimeStamp)) << next;
        EXPECT_EQ(model->rideStatus().phase, 0u) << next;
        EXPECT_EQ(model->bonusCollectionFrequency, 0) << next;
        EXPECT_EQ(model->bonusCollectionEndTime, 0) << next;
        EXPECT_THAT(model->questStatuses, IsEmpty()) << next;
    }
}

TEST_F(PlayerStatsModelTest, TellsFeaturesOfEachLoad) {
    std::vector<std::uint32_t> packs;
    model->collectiblesProgress()->totalLuckyPacksUpdated.add([&](std::uint32_t count) { packs.push_back(count); });
    std::string loads;
    const auto tell = [&](const char* who) {
        return [&loads, who](const proto::PlayerStats& stats) { loads += who + *stats.id + " "; };
    };
    model->onEachLoad(tell("early:"));
    read("id: 'me' collectiblesProgress { slotStatus { slotId: 'a' unopenedPacks: 2 } }");
    // A listener that comes after a load is told of that load at once, hence late:me before the
    // second read.
    model->onEachLoad(tell("late:"));
    read("id: 'you'");
    EXPECT_EQ(loads, "early:me late:me early:you late:you ");
    // The second player has no collectibles, which is announced as a total of 0.
    EXPECT_THAT(packs, ElementsAre(2, 0));
}

TEST_F(PlayerStatsModelTest, EndsExperienceAtTheLastLevelInEveryLoad) {
    // The second load has no xp at all; the limit must hold there as well.
    for (const char* stats : {"xp { level: 12 points: 800 }", ""}) {
        read(stats);
        model->xp()->setLevel(12);
        model->xp()->setPoints(900);
        // 900 points are cut to the 500 of the last level. Level 11 below has no such limit, so
        // there 900 stays.
        EXPECT_EQ(model->xp()->points(), 500) << stats;
        EXPECT_TRUE(model->xp()->xpMaxedOut());
        model->xp()->setLevel(11);
        model->xp()->setPoints(900);
        EXPECT_EQ(model->xp()->points(), 900) << stats;
    }
}

TEST_F(PlayerStatsModelTest, UnlocksSlotsAndLightsStarsWithTheLevel) {
    read("xp { level: 4 }");
    takeEvents();
    model->updateModelsBasedOffXP();
    EXPECT_EQ(takeEvents(), "a_unlock b_unlock ");
    // Level 4 is one step of the three from 3 to 6, which lights one of c's three stars. Without
    // an exit level, none is left to reveal.
    EXPECT_EQ(slot("c").progressUnlocked, 1);
    EXPECT_EQ(slot("c").progressToUnlock, 0);
    EXPECT_EQ(model->getSuiteProgress("s1")->getNextSlotToBeUnlocked()->id, "c");
    EXPECT_EQ(model->getSuiteProgress("s1")->getRecentProgressUnlockedSlot()->id, "b");

    // The player left at level 4 with one star lit. At level 6 all three are, so two are still to
    // be revealed; a and b aren't announced again.
    slot("c").xpLevelOnSlotExit = 4;
    model->xp()->setLevel(6);
    model->updateModelsRevealedStatusToCurrent();
    model->updateModelsBasedOffXP();
    EXPECT_EQ(takeEvents(), "c_unlock ");
    EXPECT_EQ(slot("c").progressUnlocked, 1);
    EXPECT_EQ(slot("c").progressToUnlock, 2);
    model->triggerAllSlotUnlockedAchievements();
    EXPECT_EQ(takeEvents(), "a_unlock b_unlock c_unlock ");
}

TEST_F(PlayerStatsModelTest, WhatWasOpenStaysOpenWhenItsLevelIsRaised) {
    // c needs level 6, but the server already has it among the player's slots. That opens it at
    // level 4 and fills its meter with 3 stars instead of 1.
    read("xp { level: 4 } suiteProgress { id: 's1' slots { slotId: 'c' } }");
    model->updateModelsBasedOffXP();
    EXPECT_TRUE(slot("c").isUnlocked());
    EXPECT_TRUE(slot("b").isUnlocked());
    EXPECT_EQ(slot("c").starsAtLevel(4), slot("c").totalProgress);
    // Another player hasn't been there.
    read("xp { level: 4 }");
    model->updateModelsBasedOffXP();
    EXPECT_FALSE(slot("c").isUnlocked());
}

TEST(SlotModelTest, LightsAStarForEachShareOfTheLevels) {
    struct Case {
        std::uint32_t previous, unlock, gap, total, level, stars;
    };
    SlotModel previous, slot;
    slot.previous = &previous;
    // The rows fit (gap - (unlock - level)) * total / gap, cut to a whole number and not below 0.
    // At level 27 that is (10 - 3) * 5 / 10 = 3.5, so 3 stars. The row with previous 9 shows that
    // the gap counts, not the real distance: 4 * 3 / 5 gives 2, whereas 14 - 9 = 5 steps would
    // give 3. A gap or total of 0 lights no stars.
    for (const Case& meter : {Case{20, 30, 10, 5, 19, 0},
                              {20, 30, 10, 5, 21, 0},
                              {20, 30, 10, 5, 27, 3},
                              {20, 30, 10, 5, 29, 4},
                              {20, 30, 10, 5, 30, 5},
                              {1, 3, 3, 3, 2, 2},
                              {10, 15, 5, 3, 13, 1},
                              {10, 15, 5, 3, 14, 2},
                              {9, 15, 5, 3, 14, 2},
                              {10, 15, 5, 0, 14, 0},
                              {10, 15, 0, 5, 14, 0},
                              {10, 14, 4, 8, 13, 6},
                              {20, 10, 0, 0, 9, 0}}) {
        previous.unlockAtLevel = meter.previous;
        slot.unlockAtLevel = meter.unlock;
        slot.slotLevelValue = meter.gap;
        slot.totalProgress = meter.total;
        EXPECT_EQ(slot.starsAtLevel(meter.level), meter.stars) << meter.unlock << " at " << meter.level;
    }
}

TEST(FirstTimeFlagsModelTest, CountsUnknownEventsAsSeen) {
    const auto config = platform::create<FirstTimeConfigModel>();
    // first has the number 3, under which its flag is kept; unknown has an event but no entry in
    // enumMap.
    config->setConfig(std::make_shared<proto::FirstTimeConfig>(proto::parse<proto::FirstTimeConfig>(
        "enumMap { enumValue: 3 eventType: 'first' } events { type: 'first' results { resultType: 'dialog' } }"
        "events { type: 'unknown' results { resultType: 'ride' } }",
        "config")));
    EXPECT_EQ(config->getEventOutcome("first")->at(0).resultType, "dialog");
    EXPECT_FALSE(config->getEventOutcome("unknown"));

    FirstTimeFlagsModel flags(config);
    EXPECT_FALSE(flags.hasSeenById("first"));
    flags.setSeenFlag(3);
    EXPECT_TRUE(flags.hasSeenById("first"));
    // An event without a number counts as seen, as does first when there is no config at all.
    EXPECT_TRUE(flags.hasSeenById("unknown"));
    EXPECT_TRUE(FirstTimeFlagsModel(nullptr).hasSeenById("first"));
}
