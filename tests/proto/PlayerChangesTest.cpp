/*
 * Checks what apply does to a player's balances and stats, and what makeSound does to the times a
 * client claims. A change is parsed from text or built from its details, given to apply together
 * with a PlayerState, and the state is compared with what is expected. Coins and diamonds stand
 * beside the stats, so they are compared as numbers and the stats as text. Where apply throws, the
 * tests also look for what an earlier part of the same change may have left behind.
 */
#include "proto/PlayerChanges.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

// Runs one change per row on a fresh player, then makes sure that no kind of change is without a
// row. A new kind therefore needs a row here.
TEST(PlayerChanges, ChangesWhatTheClientReports) {
    // before and after are PlayerStats and change is a Change, all as protobuf text. coins and
    // diamonds are differences, not balances, so a row that moves no money leaves them out.
    struct Case {
        const char* before;
        const char* change;
        const char* after;
        std::int64_t coins = 0;
        std::int64_t diamonds = 0;
    };
    constexpr const char* freeSpins =
        "suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'f' modeType: FREE_SPIN"
        " freeSpinState { spinsRemaining: 3 } } } }";
    // The dice set the number of spins: 3 + 4 gives 7. The 3 spins that remained before the roll
    // aren't added, or it would be 10.
    constexpr const char* dice =
        "suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'f' modeType: FREE_SPIN"
        " freeSpinState { spinsRemaining: 7 die1Result: 3 die2Result: 4 } } } }";
    // A pick gathers its award in the mode's state and pays nothing yet. The 5 coins reach the
    // balance with the exit that has commitAward: true. It is advance: true that takes pickerLevel
    // from 0 to 1.
    constexpr const char* picks =
        "suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'p' modeType: PICKER"
        " pickerState { pickerLevel: 1 awards { name: 'coins' value: '5' } } } } }";
    // Unlocking the machine also makes its suite if that is missing, and unlocking it again
    // changes nothing. Both exits come back to this state, so leaving a mode removes the whole
    // bonusModeState.
    constexpr const char* slot = "suiteProgress { id: 's' slots { slotId: 'm' } }";
    std::set<int> tried;
    // Some sums are easy to miss. The spin takes 500 and pays 750, a difference of 250. A free
    // spin with 2 remaining and retrigger: 2 ends with 2 - 1 + 2 = 3. Where dice have been rolled,
    // their sum counts instead of retrigger: 1 - 1 + 3 + 4 = 7. A level-up still pays its 100
    // coins to a player who is already at level 7, but his xp doesn't fall back to level 3.
    for (const Case& expected : {
             // The cost is an award; what isn't a currency comes in a change of its own.
             Case{"xp { level: 2 points: 5 }",
                  "type: SPIN spinChange { betAmount: 500 awards: [{ name: 'coins' value: '-500' },"
                  " { name: 'coins' value: '750' }, { name: 'xp' value: '10' }, { name: 'free_spins' value: '3' }] }",
                  "xp { level: 2 points: 15 }", 250},
             {"", "type: SLOT_UNLOCK slotUnlockChange { machineId: 'm' suiteProgressId: 's' }", slot},
             {slot, "type: SLOT_UNLOCK slotUnlockChange { machineId: 'm' suiteProgressId: 's' }", slot},
             {"", "type: SUITE_UNLOCK suiteUnlockChange { suiteProgressId: 's' }", "suiteProgress { id: 's' }"},
             {"xp { level: 2 points: 99 }",
              "type: LEVEL_UP levelUpChange { xp { level: 3 points: 4 } coinsToAward: 100 diamondsToAward: 1 }",
              "xp { level: 3 points: 4 }", 100, 1},
             // Another device was faster.
             {"xp { level: 7 points: 99 }",
              "type: LEVEL_UP levelUpChange { xp { level: 3 points: 4 } coinsToAward: 100 }",
              "xp { level: 7 points: 99 }", 100},
             {slot,
              "type: ENTER_BONUS_MODE enterBonusModeChange { machineId: 'm' suiteId: 's' state { modeId: 'f'"
              " modeType: FREE_SPIN freeSpinState { spinsRemaining: 3 } } }",
              freeSpins},
             {freeSpins,
              "type: FREE_SPIN_DICE_ROLL_CHANGE freeSpinDiceRollChange { machineId: 'm' suiteId: 's' modeId: 'f'"
              " dieResult_1: 3 dieResult_2: 4 diamondCost: 2 }",
              dice, 0, -2},
             {"suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'f' modeType: FREE_SPIN"
              " freeSpinState { spinsRemaining: 2 } } } }",
              "type: FREE_SPIN_BONUS freeSpinBonusChange { machineId: 'm' suiteId: 's' modeId: 'f' retrigger: 2"
              " awards { name: 'coins' value: '5' } }",
              "suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'f' modeType: FREE_SPIN"
              " freeSpinState { spinsRemaining: 3 spinsPlayed: 1 retriggers: 1 coinsWon: 5 } } } }",
              5},
             {"suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'f' modeType: FREE_SPIN"
              " freeSpinState { spinsRemaining: 1 die1Result: 3 die2Result: 4 } } } }",
              "type: FREE_SPIN_BONUS freeSpinBonusChange { machineId: 'm' suiteId: 's' modeId: 'f' retrigger: 3 }",
              "suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'f' modeType: FREE_SPIN"
              " freeSpinState { spinsRemaining: 7 die1Result: 3 die2Result: 4 spinsPlayed: 1 retriggers: 1 } } } }"},
             {"suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'p' modeType: PICKER"
              " pickerState { pickerLevel: 0 } } } }",
              "type: PICKER_BONUS_PICK pickerBonusPickChange { machineId: 'm' suiteId: 's' advance: true"
              " awards { name: 'coins' value: '5' } }",
              picks},
             {picks,
              "type: EXIT_BONUS_MODE exitBonusModeChange { machineId: 'm' suiteId: 's' commitAward: true"
              " awards { name: 'coins' value: '5' } }",
              slot, 5},
             {freeSpins,
              "type: EXIT_BONUS_MODE exitBonusModeChange { machineId: 'm' suiteId: 's' commitAward: false"
              " awards { name: 'coins' value: '5' } }",
              slot},
             {"", "type: PICKER_BONUS_RETRY pickerConusRetryChange { cost { name: 'diamonds' value: '-10' } }", "", 0,
              -10},
             {picks, "type: PICKER_BONUS_RETRY pickerConusRetryChange { machineId: 'm' suiteId: 's' }",
              "suiteProgress { id: 's' slots { slotId: 'm' bonusModeState { modeId: 'p' modeType: PICKER"
              " pickerState { pickerLevel: 1 awards { name: 'coins' value: '5' } paidTries: 1 } } } }"},
             {"", "type: GAMBLE_BONUS gambleBonusChange { result { award { name: 'coins' value: '-9' } } }", "", -9},
             {slot,
              "type: COLLECT_BONUS collectBonusChange { suiteId: 's' timestamp: 7"
              " award { name: 'COINS' value: '20' } }",
              "suiteProgress { id: 's' slots { slotId: 'm' } minorlHarvestTimeStamp: 7 }", 20},
             {"", "type: RIDE_STATUS rideStatusChange { rideStatus { rideId: 'r' } rideComplete: false }",
              "rideStatus { rideId: 'r' phase: 0 phaseIndex: 0 coinsAtStartOfPhase: 0 }"},
             {"rideStatus { rideId: 'r' }", "type: RIDE_STATUS rideStatusChange { rideComplete: true }", ""},
             {"", "type: AGE_CHECK ageCheckChange { age: 30 timestamp: 5 }", "ageCheck { age: 30 timestamp: 5 }"},
             {"", "type: FACEBOOK_CONNECTION facebookConnectionChange { isConnected: false }", "hasLeftFacebook: true"},
             {"userRating { isRated: false isLiked: true }",
              "type: USER_RATING userRatingChange { isRated: true appVersion: '1' timestamp: 2 }",
              "userRating { isRated: true appVersion: '1' timestamp: 2 isLiked: true }"},
             {"firstTimeFlags { ftEnum: 1 hasSeen: true }",
              "type: FIRSTTIME_SEEN firsttimeSeenChange { newlySeen: [1, 2] }",
              "firstTimeFlags: [{ ftEnum: 1 hasSeen: true }, { ftEnum: 2 hasSeen: true }]"},
             {"collectiblesProgress { items { itemId: 'i' count: 3 } slotStatus { slotId: 'm' unopenedPacks: 1 } }",
              "type: COLLECTIBLES collectiblesChange { walletDeltas { name: 'diamonds' value: '-25' }"
              " luckyPackDeltas { name: 'm' value: '-1' } collectibleItemAwardDeltas { name: 'i' value: '-3' }"
              " collectedSlotId: 'm' }",
              "collectiblesProgress { items { itemId: 'i' count: 0 } slotStatus { slotId: 'm' unopenedPacks: 0"
              " timesCollected: 1 } }",
              0, -25},
             {"questStatuses { questId: 'q' status: 'in_progress' }",
              "type: QUEST_AWARD questAwardChange { questStatus { questId: 'q' status: 'claimed' } award: ["
              "{ name: 'coins' value: '5' }, { name: 'collectible_pack' value: 'm' },"
              " { name: 'collection_frequency' value: '30' }] }",
              "collectiblesProgress { slotStatus { slotId: 'm' unopenedPacks: 1 } } bonusCollectionFrequency: 30"
              " questStatuses { questId: 'q' status: 'claimed' }",
              5},
             {"", "type: QUEST_STATUS questStatusChange { questStatus { questId: 'q' status: 'failed' } }",
              "questStatuses { questId: 'q' status: 'failed' }"},
             {"finishedTournaments { id: 't' award { name: 'coins' value: '50' } }",
              "type: TOURNAMENT_WIN_AWARD tournamentWinAwardChange { finishedTournament { id: 't' } }",
              "finishedTournaments { id: 't' award { name: 'coins' value: '50' } claimed: true }", 50},
             {"finishedTournaments { id: 't' award { name: 'coins' value: '50' } claimed: true }",
              "type: TOURNAMENT_WIN_AWARD tournamentWinAwardChange { finishedTournament { id: 't' } }",
              "finishedTournaments { id: 't' award { name: 'coins' value: '50' } claimed: true }"},
             {"", "type: AWARD_USER awardUserChange { awards { name: 'COINS' value: '5' } }", "", 5},
             {"",
              "type: BURSTLY_REWARD_CLAIM burstlyRewardClaimChange { awards { name: 'diamonds' value: '5' }"
              " account { id: 'a' claimed: 5 } }",
              "offerAccounts { id: 'a' claimed: 5 }", 0, 5},
             {"", "type: DEBUG_GIVE_COINS debugGiveCoinsChange { amount: 5 }", "", 5},
             {"", "type: DEBUG_GIVE_PREMIUM_CURRENCY debugGivePremiumCurrencyChange { amount: 5 }", "", 0, 5},
             {"xp { level: 1 points: 5 }", "type: DEBUG_GIVE_XP debugGiveXpChange { amount: 5 }",
              "xp { level: 1 points: 10 }"},
         }) {
        // 1000 of each covers the dearest row, the spin's 500 coins. From 0 a cost would be cut or
        // refused, and its size couldn't be seen.
        proto::PlayerState player{
            .coins = 1000, .diamonds = 1000, .stats = proto::parse<proto::PlayerStats>(expected.before, "before")};
        const auto change = proto::parse<proto::Change>(expected.change, "change");
        tried.insert(change.type);
        // A tournament pays the 50 coins kept in the stats, as the claim itself names no amount,
        // and is marked as claimed, so the same claim pays nothing the second time. Currencies
        // count as COINS and as coins.
        apply(change, player);
        // The expected text is parsed and printed too, so its spacing doesn't matter. What a
        // change doesn't send has to survive, such as isLiked after USER_RATING.
        EXPECT_EQ(proto::print(player.stats), proto::print(proto::parse<proto::PlayerStats>(expected.after, "after")))
            << expected.change;
        EXPECT_EQ(player.coins - 1000, expected.coins) << expected.change;
        EXPECT_EQ(player.diamonds - 1000, expected.diamonds) << expected.change;
    }
    // Whether a field holds the details of a change is decided while compiling, by whether kindOf
    // takes them. Other fields are passed over, and details whose kind no row has used fail by
    // name.
    const auto expectTried = [&](std::string_view name, const auto& details) {
        if constexpr (requires { proto::Change::kindOf(*details); }) {
            EXPECT_TRUE(tried.contains(proto::Change::kindOf(*details))) << "What does the server do with " << name;
        }
    };
    const proto::Change none;
    proto::forEachField(expectTried, none);
}

// Asks for more than the player has: a pack where he has none, 3 items where he has 2, 25 diamonds
// where he has 24. Such a trade is refused, whereas a reward with a negative value just stops at
// 0.
TEST(PlayerChanges, NobodyTradesWhatIsNotThere) {
    for (const char* const price :
         {"luckyPackDeltas { name: 'm' value: '-1' }", "collectibleItemAwardDeltas { name: 'i' value: '-3' }",
          "walletDeltas { name: 'diamonds' value: '-25' }"}) {
        proto::PlayerState player{.diamonds = 24,
                                  .stats = proto::parse<proto::PlayerStats>(
                                      "collectiblesProgress { items { itemId: 'i' count: 2 } }", "before")};
        const auto change = proto::parse<proto::Change>(
            fmt::format("type: COLLECTIBLES collectiblesChange {{ walletDeltas {{ name: 'coins' value: '500' }} {} }}",
                        price),
            "change");
        EXPECT_THROW(apply(change, player), proto::Error) << price;
        // The 500 coins stand before the price in the change, so a refusal that came too late
        // would leave them with the player.
        EXPECT_EQ(player.coins, 0) << price;
    }
}

// A time later than now becomes now, and others stay: 130000 turns into 120000, 0 remains 0, and a
// missing timestamp isn't filled in.
TEST(PlayerChanges, NothingHasHappenedInTheFuture) {
    // These are milliseconds, but the age check counts minutes, so its limit is 120000 / 60000 =
    // 2. With one unit for both, 67848480 would become 120000, which is still far ahead in
    // minutes.
    constexpr std::int64_t now = 120'000;
    for (const auto& [sent, sound] : {std::pair("type: SPIN", "type: SPIN"),
                                      {"type: SPIN timestamp: 130000", "type: SPIN timestamp: 120000"},
                                      {"type: COLLECT_BONUS collectBonusChange { timestamp: 4070908800000 }",
                                       "type: COLLECT_BONUS collectBonusChange { timestamp: 120000 }"},
                                      {"type: COLLECT_BONUS collectBonusChange { timestamp: 0 }",
                                       "type: COLLECT_BONUS collectBonusChange { timestamp: 0 }"},
                                      {"type: AGE_CHECK ageCheckChange { age: 5 timestamp: 67848480 }",
                                       "type: AGE_CHECK ageCheckChange { age: 5 timestamp: 2 }"},
                                      {"type: USER_RATING userRatingChange { timestamp: 4070908800000 }",
                                       "type: USER_RATING userRatingChange { timestamp: 120000 }"}}) {
        auto change = proto::parse<proto::Change>(sent, "change");
        proto::makeSound(change, 0, now);
        EXPECT_EQ(proto::print(change), proto::print(proto::parse<proto::Change>(sound, "change"))) << sent;
    }
}

// The whole text has to be a number: 5x begins with one and is refused all the same. So are nan
// and inf, which the usual floating-point parsers accept.
TEST(PlayerChanges, RefusesWhatIsNoAmountAsAWhole) {
    for (const char* value : {"", "x", "5x", "nan", "inf"}) {
        proto::PlayerState player;
        // The 5 diamonds are a proper award and come first, so the wrong value after them has to
        // keep them from being paid.
        const proto::Change change(
            proto::BurstlyRewardClaimChange{.awards = {proto::diamonds(5), {.name = "coins", .value = value}}});
        EXPECT_THROW(apply(change, player), proto::Error) << value;
        EXPECT_EQ(player.diamonds, 0);
    }
}

// Fills one suite with machines 0 to 1999. Number 2000 is the first too many and leaves no trace.
// Machine 1 is there already, so unlocking it adds nothing and goes through although the suite is
// full.
TEST(PlayerChanges, NobodyHasMoreMachinesThanThereCanBe) {
    proto::PlayerState player;
    const auto unlock = [&](int machine) {
        apply(proto::Change(proto::SlotUnlockChange{.machineId = std::to_string(machine), .suiteProgressId = "s"}),
              player);
    };
    for (int machine = 0; machine < 2000; ++machine)
        unlock(machine);
    EXPECT_THROW(unlock(2000), proto::Error);
    EXPECT_EQ(player.stats.suiteProgress.at(0).slots.size(), 2000);
    unlock(1);
}

// The list of quests is cut to 500 while the rewards add up in full, 3000 times one coin. The
// newest entry stays at the end, so the cut must not take the one just added.
TEST(PlayerChanges, AYearOfQuestsTakesNoRewardWithIt) {
    proto::PlayerState player;
    for (int day = 0; day < 3000; ++day)
        apply(proto::Change(proto::QuestAwardChange{.questStatus = proto::QuestStatus{.questId = std::to_string(day)},
                                                    .award = {proto::coins(1)}}),
              player);
    EXPECT_EQ(player.coins, 3000);
    EXPECT_EQ(player.stats.questStatuses.size(), 500);
    EXPECT_EQ(*player.stats.questStatuses.back().questId, "2999");
}

// An amount that leads out of the bounds is cut, not refused: 5 - 6 gives 0, and one more coin at
// the top changes nothing. 1e30 is more than a 64-bit integer can hold, so it has to be limited
// before it is converted to one.
TEST(PlayerChanges, KeepsABalanceWithinItsBounds) {
    proto::PlayerState player{.coins = 5};
    const auto pay = [&](const char* value) {
        apply(proto::Change(proto::BurstlyRewardClaimChange{
                  .awards = {{.name = "coins", .value = value}, {.name = "xp", .value = value}}}),
              player);
        // Points and coins share their bounds. The coins start at 5 and the points at nothing, so
        // they agree only because the first payment takes both to 0. Compared as unsigned, a
        // negative sum would show as a huge number.
        EXPECT_EQ(player.stats.xp->points, static_cast<std::uint64_t>(player.coins)) << value;
        return player.coins;
    };
    EXPECT_EQ(pay("-6"), 0);
    EXPECT_EQ(pay("1e30"), 999'999'999'999'999);
    EXPECT_EQ(pay("1"), 999'999'999'999'999);
}
