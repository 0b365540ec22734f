/*
 * Earns experience and follows what comes of it: levels, coins, unlocked machines and suites, and
 * the dialogs that tell of them. earn() puts an event on the bus, and the handlers change the
 * player's model, the wallet and the saves. Events named with note() are gathered in told in the
 * order of their coming, while play() looks at the dialogs. Points count from the start of the
 * present level, so a step from one level to another is a difference of pointsTo().
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/slots/evaluator/MachineModeEvaluator.h"
#include "sorbel/core/TextLocalizer.h"

#include <gmock/gmock.h>

using namespace brisnel;
using namespace platform;
using testing::ElementsAre;

namespace {

class ProgressionTest : public FeatureFixture {
protected:
    ProgressionTest() {
        // The dialog tells of the machine's bets.
        injector().mapSingleton<RideModel>();
        injector().mapSingleton<MachineModeEvaluator>();
        setUp<ProgressionSetupCommand>();
        // As the start does, so that the first machine is there.
        bus().tell(CheckForUnlocks{});
    }

    // Levels begin at 1 and the list at 0. Level 0 would wrap around and make at() throw, as does
    // a level past the last.
    const proto::XPLevelConfig& entry(std::uint32_t level) const { return catalogue->config()->xpLevels.at(level - 1); }
    /// The experience that takes a player of the first level to the start of another.
    double pointsTo(std::uint32_t level) const {
        // Level 1 gives 0, and level 3 gives what levels 1 and 2 take together.
        double points = 0;
        for (std::uint32_t passed = 1; passed < level; ++passed)
            points += static_cast<double>(*entry(passed).xpToNextLevel);
        return points;
    }
    void earn(double points, bool isBonusPending = false) {
        bus().tell(XpEarned{.points = points, .isBonusPending = isBonusPending});
    }

    const Shared<BrisnelConfigModel> catalogue;
    const Shared<PlayerStatsModel> stats;
    const Shared<BasePlayerModel> wallet;
};

} // namespace

TEST_F(ProgressionTest, PaysForEachLevelThatIsGained) {
    // The noted text begins with the event's own name: a LevelGained is told as SendLevelUpChange.
    note(&LevelGained::coinsAwarded);
    note<LeveledUp, std::uint32_t>(&LeveledUp::level);
    const double before = wallet->coins();
    const auto coins = [this](std::uint32_t level) { return static_cast<double>(*entry(level).coinsToAward); };
    const auto change = [this](std::uint32_t level) {
        return "SendLevelUpChange " + std::to_string(*entry(level).coinsToAward);
    };

    earn(pointsTo(2) - 1);
    EXPECT_THAT(told, ElementsAre());
    // The points are put there without an event. It then takes XpEarned, even one of no points,
    // for the level to be gained.
    stats->xp()->setPoints(pointsTo(2));
    earn(0);
    EXPECT_THAT(told, ElementsAre(change(2), "LeveledUp 2"));
    EXPECT_EQ(stats->xp()->points(), 0);

    told.clear();
    // Three levels at once pay three times but tell LeveledUp once, and the 7 points left over
    // count towards the next.
    earn(pointsTo(5) - pointsTo(2) + 7);
    EXPECT_THAT(told, ElementsAre(change(3), change(4), change(5), "LeveledUp 5"));
    EXPECT_EQ(stats->xp()->points(), 7);
    // This is more than a signed 32-bit number holds, so the amount has to stay wide all the way
    // to the wallet.
    const double paid = coins(2) + coins(3) + coins(4) + coins(5), most = 4'000'000'000;
    EXPECT_EQ(wallet->coins(), before + paid);
    bus().tell(LevelGained{.level = 6, .coinsAwarded = most});
    EXPECT_EQ(wallet->coins(), before + paid + most);
}

TEST_F(ProgressionTest, StopsAtTheLastLevel) {
    const auto last = static_cast<std::uint32_t>(catalogue->config()->xpLevels.size());
    earn(10 * pointsTo(last));
    EXPECT_EQ(stats->xp()->level(), last);
    // At the last level the points stop at its xpToNextLevel, and the surplus is dropped.
    EXPECT_EQ(stats->xp()->points(), *entry(last).xpToNextLevel);
    note<LeveledUp, std::uint32_t>(&LeveledUp::level);
    earn(10 * pointsTo(last));
    EXPECT_THAT(told, ElementsAre());
}

TEST_F(ProgressionTest, UnlocksWhatTheLevelAllowsOnce) {
    note(&UnlockSuite::suiteId);
    note(&UnlockMachine::slotId);
    earn(pointsTo(*catalogue->getSlotConfigById("s2g2m1")->unlockLevel));
    // A suite is told before its own machines, and after those of the suite before it.
    EXPECT_THAT(told, ElementsAre("SlotUnlock s1g2m1", "SlotUnlock s1g3m1", "SlotUnlock s1g4m1", "SuiteUnlock s2",
                                  "SlotUnlock s2g1m1", "SlotUnlock s2g2m1"));
    EXPECT_EQ(stats->getLatestSuiteUnlocked(), "s2");
    EXPECT_TRUE(std::ranges::any_of(saves->changes, [](const proto::Change& change) {
        return change.suiteUnlockChange.has() && *change.suiteUnlockChange->suiteProgressId == "s2";
    }));
    told.clear();
    bus().tell(CheckForUnlocks{});
    EXPECT_THAT(told, ElementsAre());
    bus().tell(UnlockMachine{"s1_soon"});
    EXPECT_FALSE(stats->getSlot("s1_soon")->persisted);
}

TEST_F(ProgressionTest, LeadsFromTheNewLevelToTheNewMachine) {
    const std::uint32_t level = catalogue->getSlotConfigById("s1g2m1")->unlockLevel;
    note(&EnterMachine::slotId);
    earn(pointsTo(level));
    play("expect labelXp " + std::to_string(level));
    play("expect labelNextslot Otter Creek");
    play("tap btnClose");
    play("expect anchorGameIcon/txtGameName Honey Hollow");
    play("tap btnPlay");
    EXPECT_THAT(told, ElementsAre("SelectedSlot s1g2m1"));
}

/// The panel once stood empty for a second and a half, with its buttons below it.
TEST_F(ProgressionTest, TheNewsOfALevelComesAtOnceAndBeforeTheButtons) {
    earn(pointsTo(2));
    advance(800);
    play("! gone labelXp");
    play("! tap btnClose");
    play("tap btnClose");
    play("gone labelXp");
}

TEST_F(ProgressionTest, SeveralLevelsAreSummedUpAndEachMachineIsTold) {
    earn(pointsTo(2));
    earn(pointsTo(*catalogue->getSlotConfigById("s1g3m1")->unlockLevel) - pointsTo(2));
    EXPECT_TRUE(stats->getSlot("s1g3m1")->isUnlocked()) << "Whoever shows its lock hears of it.";
    std::int64_t coins = 0;
    // Each level's award is cut to whole coins before it is added, so two awards of 150 would
    // count as 2 and not 3.
    for (std::uint32_t level = 2; level <= stats->xp()->level(); ++level)
        coins += static_cast<std::int64_t>(*entry(level).coinsToAward) / 100;
    advance(5000);
    play("expect itemsUnlockedList " + sorbel::TextLocalizer::current()->getTextForInt(coins));
    play("tap btnClose");
    play("expect anchorGameIcon/txtGameName Honey Hollow");
    play("tap btnContinue");
    // Two dialogs in a row are enough. The next one comes after a spin.
    std::make_unique<DialogQueue::Hold>().reset();
    play("expect anchorGameIcon/txtGameName Otter Creek");
}

/// What a run hasn't shown before its end is news in the next one, but not for who has got on elsewhere since.
TEST_F(ProgressionTest, TellsWhatNobodyHasSeenYet) {
    // Keeps dialogs from opening, so that the news stays untold through each load.
    const DialogQueue::Hold untilTheGameEnds;
    const auto returnAt = [this](std::uint32_t level) {
        load({.id = "player", .xp = proto::XP{.level = level}});
        told.clear();
        bus().tell(PlayerAdmitted{});
        return told;
    };
    note<ShowLevelUp, std::uint32_t>(&ShowLevelUp::formerLevel);
    note<ShowNewMachines, std::uint32_t>(&ShowNewMachines::formerLevel);
    earn(pointsTo(4));
    EXPECT_THAT(returnAt(4), ElementsAre("ShowLevelUpDialog 1"));
    // The player comes back at level 6 without having earned it in this run, and the news of
    // levels 2 to 4 is dropped. The next news therefore begins at 6 and not at 1.
    EXPECT_THAT(returnAt(6), ElementsAre());
    earn(static_cast<double>(*entry(6).xpToNextLevel));
    EXPECT_THAT(returnAt(7), ElementsAre("ShowLevelUpDialog 6"));
}

/// The dialog of a level can also come after the bonus game.
TEST_F(ProgressionTest, ABonusGameIsNotLeftForANewMachine) {
    stats->currentSlot = "s1g1m1";
    for (const bool isOver : {false, true}) {
        const std::uint32_t level = catalogue->getSlotConfigById(isOver ? "s1g3m1" : "s1g2m1")->unlockLevel;
        stats->getSlot("s1g1m1")->bonusModeState = std::make_shared<BonusModeStateData>();
        // Earning the difference lands on the level exactly, as the round before has left no
        // points over.
        earn(pointsTo(level) - pointsTo(stats->xp()->level()), true);
        play("expect labelXp");
        // The state is cleared with the dialog already open, so whether btnPlay is offered has to
        // be decided when the news of the machine is shown, not when the experience was earned.
        if (isOver)
            stats->getSlot("s1g1m1")->bonusModeState = nullptr;
        play("tap btnClose");
        play("expect btnContinue");
        play(isOver ? "expect btnPlay" : "! expect btnPlay");
        play("tap btnContinue");
        play("gone btnContinue");
        // The next two in a row.
        std::make_unique<DialogQueue::Hold>().reset();
    }
}
