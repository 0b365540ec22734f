#include "brisnel/save/SaveDeltaHelper.h"

#include "brisnel/common/Awards.h"
#include "brisnel/save/FakeSaves.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/core/ServerTime.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace brisnel;
using testing::Contains;
using testing::HasSubstr;

namespace {

class SaveDeltaHelperTest : public testing::Test {
protected:
    /// The last change as text, on one line, without its timestamp.
    std::string recorded() {
        proto::Change change = saves->changes.back();
        change.timestamp.clear();
        std::string line;
        for (const char letter : proto::print(change))
            if (letter != '\n')
                line += letter;
            else if (!line.ends_with(' '))
                line += ' ';
        while (line.find("  ") != std::string::npos)
            line.erase(line.find("  "), 1);
        return line.substr(0, line.size() - 1);
    }

    std::shared_ptr<FakeSaves> saves = platform::create<FakeSaves>();
    std::shared_ptr<BasePlayerModel> wallet = platform::create<BasePlayerModel>();
    std::shared_ptr<SaveDeltaHelper> helper = platform::create<SaveDeltaHelper>(saves, wallet);
};

const proto::QuestStatus quest{.questId = "q", .endTime = 5, .status = "claimed"};

} // namespace

TEST_F(SaveDeltaHelperTest, RecordsEachKindWithItsField) {
    BonusModeStateData bonus{.modeId = "free", .data = FreeSpinModeTypeData{.remainingSpins = 3}};
    const auto xp = platform::create<XPModel>();
    xp->setLevel(4);
    xp->setPoints(12);
    const proto::GambleResult result{.picks = {{.val = 7, .type = proto::GamblePick::PICK_4}},
                                     .award = {.name = "coins", .value = "-9"}};
    struct Case {
        std::function<void()> begin;
        const char* text;
    };
    const std::vector<Case> cases{
        {[&] { helper->beginRideStatusChange(proto::RideStatus{.rideId = "r"}, false); },
         R"(type: RIDE_STATUS rideStatusChange { rideStatus { rideId: "r" } rideComplete: false })"},
        {[&] { helper->beginRideStatusChange({}, true); }, "type: RIDE_STATUS rideStatusChange { rideComplete: true }"},
        {[&] { helper->beginEnterBonusModeChange("m", "s", bonus); },
         R"(type: ENTER_BONUS_MODE enterBonusModeChange { machineId: "m" suiteId: "s" state { modeId: "free" )"
         R"(modeType: FREE_SPIN slotMachineState { betLevel: 0 reelPositions { } } )"
         R"(freeSpinState { spinsRemaining: 3 } } })"},
        {[&] { helper->beginFreeSpinDiceRollChange("m", "s", "free", 1, 6, 2); },
         R"(type: FREE_SPIN_DICE_ROLL_CHANGE freeSpinDiceRollChange { machineId: "m" suiteId: "s" modeId: "free" )"
         "dieResult_1: 1 dieResult_2: 6 diamondCost: 2 }"},
        {[&] { helper->beginFreeSpinBonusSpinChange("m", "s", "free", {}, 0); },
         R"(type: FREE_SPIN_BONUS freeSpinBonusChange { machineId: "m" suiteId: "s" modeId: "free" retrigger: 0 })"},
        {[&] { helper->beginExitBonusModeChange("m", "s", "free", false, {{.name = "coins", .value = "0"}}); },
         R"(type: EXIT_BONUS_MODE exitBonusModeChange { machineId: "m" suiteId: "s" modeId: "free" )"
         R"(commitAward: false awards { name: "coins" value: "0" } })"},
        {[&] {
             helper->beginPickerBonusPickChange("m", "s", "p", 1, 0, 2, false, {{"coins", 5}, {"coins", 6}});
         },
         R"(type: PICKER_BONUS_PICK pickerBonusPickChange { machineId: "m" suiteId: "s" modeId: "p" pickerLevel: 1 )"
         R"(pickerIndex: 0 choice: 2 advance: false awards { name: "coins" value: "11" } })"},
        {[&] { helper->beginPickerBonusRetryChange("p", 2, true, "diamonds", -2e15); },
         R"(type: PICKER_BONUS_RETRY pickerConusRetryChange { modeId: "p" pickerLevel: 2 retryAccepted: true )"
         R"(cost { name: "diamonds" value: "-999999999999999" } })"},
        {[&] { helper->beginPickerBonusRetryChange("p", 2, true, "coins", NAN); },
         R"(type: PICKER_BONUS_RETRY pickerConusRetryChange { modeId: "p" pickerLevel: 2 retryAccepted: true )"
         R"(cost { name: "coins" value: "0" } })"},
        {[&] { helper->beginGambleChange("", result); },
         R"(type: GAMBLE_BONUS gambleBonusChange { result { picks { val: 7 type: PICK_4 } )"
         R"(award { name: "coins" value: "-9" } } })"},
        {[&] { helper->beginCollectBonusChange("minor", "s1", 1.7e12, {{.name = "COINS", .value = "5"}}); },
         R"(type: COLLECT_BONUS collectBonusChange { bonusType: "minor" suiteId: "s1" )"
         R"(award { name: "COINS" value: "5" } timestamp: 1700000000000 })"},
        {[&] { helper->beginLevelUpChange(*xp); },
         "type: LEVEL_UP levelUpChange { xp { level: 4 points: 12 } coinsToAward: 0 diamondsToAward: 0 }"},
        {[&] { helper->beginSlotUnlockChange("m", "s"); },
         R"(type: SLOT_UNLOCK slotUnlockChange { machineId: "m" suiteProgressId: "s" })"},
        {[&] { helper->beginSuiteUnlockChange("s"); },
         R"(type: SUITE_UNLOCK suiteUnlockChange { suiteProgressId: "s" })"},
        {[&] { helper->beginAwardUserChange(proto::AwardUserChange::INCENTIVIZED_FB_CONNECT, {}); },
         "type: AWARD_USER awardUserChange { awardContextType: INCENTIVIZED_FB_CONNECT }"},
        {[&] { helper->beginBurstlyRewardClaimChange({{.name = "coins", .value = "500"}}); },
         R"(type: BURSTLY_REWARD_CLAIM burstlyRewardClaimChange { awards { name: "coins" value: "500" } })"},
        {[&] { helper->beginClaimTournamentAward("t", toAward("coins", 5)); },
         R"(type: TOURNAMENT_WIN_AWARD tournamentWinAwardChange { finishedTournament { id: "t" } })"},
        {[&] { helper->beginQuestAward(quest, {}); },
         R"(type: QUEST_AWARD questAwardChange { questStatus { questId: "q" endTime: 5 status: "claimed" } })"},
        {[&] { helper->beginQuestUpdateState(quest); },
         R"(type: QUEST_STATUS questStatusChange { questStatus { questId: "q" endTime: 5 status: "claimed" } })"},
        {[&] { helper->beginCollectiblesChange(); }, "type: COLLECTIBLES collectiblesChange { }"},
        {[&] { helper->beginAgeCheckChange(30, 28'333'333); },
         "type: AGE_CHECK ageCheckChange { age: 30 timestamp: 28333333 }"},
        {[&] { helper->beginUserRatingChange(false, "1.2", 9, {}); },
         R"(type: USER_RATING userRatingChange { isRated: false appVersion: "1.2" timestamp: 9 })"},
        {[&] { helper->beginUserRatingChange(true, "1.2", 9, false); },
         R"(type: USER_RATING userRatingChange { isRated: true appVersion: "1.2" timestamp: 9 isLiked: false })"},
        {[&] { helper->beginFirsttimeSeenChange(7); }, "type: FIRSTTIME_SEEN firsttimeSeenChange { newlySeen: 7 }"},
        {[&] { helper->beginDebugGiveDiamondsChange(3); },
         "type: DEBUG_GIVE_PREMIUM_CURRENCY debugGivePremiumCurrencyChange { amount: 3 }"},
    };
    for (const Case& expected : cases) {
        expected.begin();
        helper->batchChange();
        EXPECT_EQ(recorded(), expected.text);
        // It has to outlast the time on the disk unchanged.
        const std::string bytes = proto::write(saves->changes.back());
        EXPECT_EQ(proto::write(proto::read<proto::Change>(bytes)), bytes);
    }
    EXPECT_EQ(saves->changes.size(), cases.size());
}

TEST_F(SaveDeltaHelperTest, PutsTheCostOfASpinBeforeTheSumsOfWhatItWon) {
    proto::RideStatus ride;
    helper->beginSpinChange("s1g1m1", "s1", ride, 500);
    helper->applySpinAward("xp", 10);
    helper->applyBetAward("coins", -500);
    helper->batchChange();
    proto::SpinChange& spin = saves->changes.back().spinChange.set();
    EXPECT_EQ(proto::write(spin), "\x0A\x06s1g1m1\x1A\x02s1\x12\x0D\x0A\x05"
                                  "coins\x12\x04-500\x12\x08\x0A\x02xp\x12\x02"
                                  "10\x28\xF4\x03");

    ride.rideId = "r";
    helper->beginSpinChange("m", "s", ride, 5);
    ride.phase = 2;
    helper->applyBetAward("coins", -5);
    helper->applySpinAward("coins", 300);
    helper->applySpinAward("coins", 200.5);
    helper->batchChange();
    EXPECT_EQ(recorded(), R"(type: SPIN spinChange { machineId: "m" suiteId: "s" awards { name: "coins" value: "-5" } )"
                          R"(awards { name: "coins" value: "500.5" } rideStatus { rideId: "r" } betAmount: 5 })");
}

TEST_F(SaveDeltaHelperTest, FillsOnlyTheChangeThatIsOpen) {
    LogRecorder log;
    EXPECT_THROW(helper->applySpinAward("xp", 1), std::logic_error);
    helper->batchChange();
    EXPECT_THAT(log.lines, Contains(HasSubstr("Nothing to batch!  Please verify you started a new delta")));
    EXPECT_TRUE(saves->changes.empty());

    helper->beginCollectiblesChange();
    helper->applyLuckyPackDeltas({{.name = "m", .value = "-1"}});
    // Without its ids none is begun, and the open one stays.
    EXPECT_THROW(helper->beginSlotUnlockChange("", "s"), std::invalid_argument);
    helper->beginFirsttimeSeenChange(1);
    EXPECT_EQ(recorded(), R"(type: COLLECTIBLES collectiblesChange { luckyPackDeltas { name: "m" value: "-1" } })");
    EXPECT_THAT(log.lines, Contains("There is an batched delta before trying to start a new delta!"));
    EXPECT_THROW(helper->tradeInCollectibleSet("m"), std::logic_error);
    // What lacks a part of it isn't recorded.
    helper->beginSpinChange("m", "s", {}, 5);
    helper->applySpinAward("coins", 9);
    EXPECT_THROW(helper->tradeInCollectibleSet("m"), std::logic_error);
    helper->beginAwardUserChange({}, {toAward("coins", 5)});
    EXPECT_THROW(helper->applySpinAward("coins", 5), std::logic_error);
    EXPECT_THROW(helper->applyBetAward("coins", -1), std::logic_error);
    helper->beginFirsttimeSeenChange(2);
    helper->batchChange();
    EXPECT_EQ(recorded(), "type: FIRSTTIME_SEEN firsttimeSeenChange { newlySeen: 2 }");
    EXPECT_EQ(saves->changes.size(), 2u);
    EXPECT_EQ(wallet->coins(), 0);
}

TEST_F(SaveDeltaHelperTest, HasTheWalletFollow) {
    const SaveDeltaHelper::Awards awards{toAward("COINS", 50), toAward("xp", 3), toAward("diamonds", -4)};
    struct Case {
        std::function<void()> begin;
        double coins;
        double diamonds;
    };
    for (const Case& expected : {
             Case{[&] {
                      helper->beginSpinChange("m", "s", {}, 500);
                      helper->applyBetAward("coins", -500);
                      helper->applySpinAward("coins", 300);
                      helper->applySpinAward("coins", 20);
                  },
                  320, 0},
             {[&] { helper->beginFreeSpinBonusSpinChange("m", "s", "free", awards, 0); }, 50, -4},
             {[&] { helper->beginFreeSpinDiceRollChange("m", "s", "free", 1, 6, 2); }, 0, -2},
             {[&] {
                  helper->beginPickerBonusPickChange("m", "s", "p", 1, 0, 2, false, {{"coins", 5}});
              },
              0, 0},
             {[&] { helper->beginPickerBonusRetryChange("p", 2, true, "diamonds", -10); }, 0, -10},
             {[&] { helper->beginExitBonusModeChange("m", "s", "p", true, awards); }, 50, -4},
             {[&] { helper->beginExitBonusModeChange("m", "s", "free", false, awards); }, 0, 0},
             {[&] { helper->beginGambleChange("", {.award = toAward("coins", -9)}); }, -9, 0},
             {[&] { helper->beginCollectBonusChange("minor", "s1", 0, awards); }, 50, -4},
             {[&] { helper->beginLevelUpChange(XPModel(), 70, 1); }, 70, 1},
             {[&] { helper->beginAwardUserChange({}, awards); }, 50, -4},
             {[&] { helper->beginBurstlyRewardClaimChange(awards); }, 50, -4},
             {[&] { helper->beginClaimTournamentAward("t", toAward("diamonds", 8)); }, 0, 8},
             {[&] { helper->beginQuestAward(quest, awards); }, 50, -4},
             {[&] {
                  helper->beginCollectiblesChange();
                  helper->applyCollectiblesWalletDeltas(awards);
              },
              50, -4},
         }) {
        for (const auto payment : {SaveDeltaHelper::Payment::now, SaveDeltaHelper::Payment::apart}) {
            wallet->setCoins(1000);
            wallet->setDiamonds(100);
            expected.begin();
            helper->batchChange(payment);
            const bool isNow = payment == SaveDeltaHelper::Payment::now;
            EXPECT_EQ(wallet->coins() - 1000, isNow ? expected.coins : 0) << recorded();
            EXPECT_EQ(wallet->diamonds() - 100, isNow ? expected.diamonds : 0) << recorded();
        }
    }
}

TEST_F(SaveDeltaHelperTest, RecordsWhatIsNoAmountAsNothing) {
    for (const double amount : {double(NAN), double(INFINITY), -0.0}) {
        helper->beginSpinChange("m", "s", {}, 0);
        helper->applyBetAward("coins", amount);
        helper->applySpinAward("coins", amount);
        helper->batchChange();
        EXPECT_EQ(recorded(),
                  R"(type: SPIN spinChange { machineId: "m" suiteId: "s" awards { name: "coins" value: "0" } )"
                  R"(awards { name: "coins" value: "0" } betAmount: 0 })");
    }
    EXPECT_EQ(wallet->coins(), 0);
}

TEST_F(SaveDeltaHelperTest, GivesNoTwoChangesTheSameTime) {
    for (int i = 0; i < 3; ++i) {
        helper->beginCollectiblesChange();
        helper->batchChange();
    }
    const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
    for (std::uint64_t i = 0; i < 3; ++i)
        EXPECT_EQ(saves->changes[i].timestamp, now + i);
}
