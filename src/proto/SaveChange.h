#pragma once

#include "proto/Analytics.h"
#include "proto/Gamble.h"
#include "proto/PlayerStats.h"

// The changes of the player's state that the game reports to the server, one message for each kind. The machine of a
// bonus game is the one that it belongs to. Times are in milliseconds since the epoch by the server's clock, where
// nothing else is said.
//
// A new kind is a message, a value of ChangeType and a line in Change. The awards that its payment() tells move the
// player's coins, diamonds and experience, on the device and on the server. What else a change does stands in
// PlayerChanges.cpp.

namespace proto {

// On a slot machine.

/// A spin of the base game.
struct SpinChange : Message<SpinChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 3);
    /// First what the spin cost, below 0, and then what it won.
    REPEATED(Award, awards, 2);
    OPTIONAL(RideStatus, rideStatus, 4);
    /// Part of the awards already.
    OPTIONAL(int64, betAmount, 5);

    Awards payment() const { return awards; }
};

/// A ride was assigned to the player, or ended.
struct RideStatusChange : Message<RideStatusChange> {
    OPTIONAL(RideStatus, rideStatus, 1);
    OPTIONAL(bool, rideComplete, 2);
};

/// A bonus game begins, or goes on after a pause.
struct EnterBonusModeChange : Message<EnterBonusModeChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 2);
    OPTIONAL(BonusModeState, state, 3);
};

/// The player has paid to roll the dice for the number of free spins again.
struct FreeSpinDiceRollChange : Message<FreeSpinDiceRollChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 2);
    OPTIONAL(string, modeId, 3);
    OPTIONAL(uint32, dieResult_1, 4);
    OPTIONAL(uint32, dieResult_2, 5);
    OPTIONAL(uint32, diamondCost, 6);

    Awards payment() const { return {diamonds(-int64(*diamondCost))}; }
};

struct FreeSpinBonusChange : Message<FreeSpinBonusChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 2);
    OPTIONAL(string, modeId, 3);
    REPEATED(Award, awards, 4);
    /// The free spins that this one has won.
    OPTIONAL(uint32, retrigger, 5);

    Awards payment() const { return awards; }
};

struct ExitBonusModeChange : Message<ExitBonusModeChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 2);
    OPTIONAL(string, modeId, 3);
    /// Whether the awards are paid now. Those of free spins already were.
    OPTIONAL(bool, commitAward, 5);
    REPEATED(Award, awards, 4);
    OPTIONAL(string, modeSubtype, 6);

    Awards payment() const { return commitAward ? awards : Awards(); }
};

// In the games of a bonus.

/// A pick: on which level, from which of its rows, and which place of the row. What it wins is paid when the game ends.
struct PickerBonusPickChange : Message<PickerBonusPickChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 2);
    OPTIONAL(string, modeId, 3);
    OPTIONAL(uint32, pickerLevel, 4);
    OPTIONAL(uint32, pickerIndex, 5);
    OPTIONAL(uint32, choice, 6);
    /// Whether the next level follows.
    OPTIONAL(bool, advance, 7);
    REPEATED(Award, awards, 8);
};

/// The player has paid to play a level again.
struct PickerBonusRetryChange : Message<PickerBonusRetryChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteId, 2);
    OPTIONAL(string, modeId, 3);
    OPTIONAL(uint32, pickerLevel, 4);
    OPTIONAL(uint32, pickerIndex, 5);
    OPTIONAL(bool, retryAccepted, 6);
    REPEATED(Award, cost, 7);

    Awards payment() const { return cost; }
};

struct GambleBonusChange : Message<GambleBonusChange> {
    OPTIONAL(string, modeId, 1);
    REQUIRED(GambleResult, result, 2);

    Awards payment() const { return {result.award}; }
};

/// A suite's timed bonus was collected, or the player has paid to have it at once.
struct CollectBonusChange : Message<CollectBonusChange> {
    OPTIONAL(string, bonusType, 1);
    OPTIONAL(string, suiteId, 2);
    REPEATED(Award, award, 3);
    /// From when on the next one counts; 0 when it is there.
    OPTIONAL(uint64, timestamp, 4);

    Awards payment() const { return award; }
};

// What the player has reached, and was given for it.

struct LevelUpChange : Message<LevelUpChange> {
    OPTIONAL(XP, xp, 1);
    OPTIONAL(int64, coinsToAward, 2);
    OPTIONAL(int32, diamondsToAward, 3);

    Awards payment() const { return {coins(coinsToAward), diamonds(diamondsToAward)}; }
};

struct SlotUnlockChange : Message<SlotUnlockChange> {
    OPTIONAL(string, machineId, 1);
    OPTIONAL(string, suiteProgressId, 2);
};

struct SuiteUnlockChange : Message<SuiteUnlockChange> {
    OPTIONAL(string, suiteProgressId, 1);
};

/// Tells more of a change for the analysis of the game.
struct TelemetryData : Message<TelemetryData> {
    OPTIONAL(string, name, 1);
    OPTIONAL(string, value, 2);
};

/// What has changed in the player's collection. An award's name is a currency, a machine whose packs it counts, or an
/// item.
struct CollectiblesChange : Message<CollectiblesChange> {
    REPEATED(Award, walletDeltas, 1);
    REPEATED(Award, luckyPackDeltas, 2);
    REPEATED(Award, collectibleItemAwardDeltas, 3);
    /// The machine whose set was traded in.
    OPTIONAL(string, collectedSlotId, 4);
    REPEATED(TelemetryData, telemetry, 5);

    Awards payment() const { return walletDeltas; }
};

struct AwardUserChange : Message<AwardUserChange> {
    /// For connecting a Facebook account.
    enum AwardContextType : int32 { INCENTIVIZED_FB_CONNECT = 0 };

    OPTIONAL(AwardContextType, awardContextType, 1);
    REPEATED(Award, awards, 2);

    Awards payment() const { return awards; }
};

struct QuestAwardChange : Message<QuestAwardChange> {
    OPTIONAL(QuestStatus, questStatus, 1);
    REPEATED(Award, award, 2);

    Awards payment() const { return award; }
};

struct QuestStatusUpdateChange : Message<QuestStatusUpdateChange> {
    OPTIONAL(QuestStatus, questStatus, 1);
};

/// The player takes the prize, and has its tournament's id and award. The server pays no more than it knows of, and the
/// wallet is credited apart.
struct TournamentWinAwardChange : Message<TournamentWinAwardChange> {
    OPTIONAL(FinishedTournament, finishedTournament, 1);
};

/// The network that has paid for an offer learns only then that the player has the reward. What stands in the account
/// tells, after a game that ended in between, that it was given already.
struct BurstlyRewardClaimChange : Message<BurstlyRewardClaimChange> {
    REPEATED(Award, awards, 1);
    OPTIONAL(OfferAccount, account, 2);

    Awards payment() const { return awards; }
};

struct PlayhavenRewardClaimChange : Message<PlayhavenRewardClaimChange> {
    REPEATED(Award, awards, 1);
};

// What the player was asked and has seen.

struct AgeCheckChange : Message<AgeCheckChange> {
    OPTIONAL(uint32, age, 1);
    /// In minutes.
    OPTIONAL(uint64, timestamp, 2);
};

struct UserRatingChange : Message<UserRatingChange> {
    OPTIONAL(bool, isRated, 1);
    OPTIONAL(string, appVersion, 2);
    /// By the device's clock.
    OPTIONAL(uint64, timestamp, 3);
    OPTIONAL(bool, isLiked, 4);
};

/// Ids of first-time events.
struct FirsttimeSeenChange : Message<FirsttimeSeenChange> {
    REPEATED(uint32, newlySeen, 1);
};

/// The player has connected Facebook, or disconnected it. Who hasn't isn't shown to others as somebody there, though
/// the account there still opens the game.
struct FacebookConnectionChange : Message<FacebookConnectionChange> {
    OPTIONAL(bool, isConnected, 1);
};

// These two are never reported.

struct DailyBonusChange : Message<DailyBonusChange> {
    OPTIONAL(uint32, placeholder, 1);
};

struct PlayBoardBonusChange : Message<PlayBoardBonusChange> {
    OPTIONAL(int32, xp, 1);
};

// For development.

struct DebugGiveCoinsChange : Message<DebugGiveCoinsChange> {
    OPTIONAL(int32, amount, 1);

    Awards payment() const { return {coins(amount)}; }
};

struct DebugGiveXpChange : Message<DebugGiveXpChange> {
    OPTIONAL(int32, amount, 1);

    Awards payment() const { return {xp(amount)}; }
};

struct DebugGivePremiumCurrencyChange : Message<DebugGivePremiumCurrencyChange> {
    OPTIONAL(int32, amount, 1);

    Awards payment() const { return {diamonds(amount)}; }
};

/// Declares the field of a Change that goes with one kind.
#define CHANGE(kind, Details, field, number)                                                                           \
    explicit Change(Details details) : type(kind), field(std::move(details)) {}                                        \
    static constexpr ChangeType kindOf(const Details&) {                                                               \
        return kind;                                                                                                   \
    }                                                                                                                  \
    OPTIONAL(Details, field, number)

/// One change: its kind, and the details in the field that goes with the kind. Those that have a plain field are never
/// reported.
struct Change : Message<Change> {
    enum ChangeType : int32 {
        SPIN = 0,
        BOARD_BONUS = 1,
        SLOT_UNLOCK = 2,
        PLAY_BOARD_BONUS = 3,
        LEVEL_UP = 4,
        ENTER_BONUS_MODE = 5,
        PICKER_BONUS_PICK = 6,
        FREE_SPIN_BONUS = 7,
        EXIT_BONUS_MODE = 8,
        PICKER_BONUS_RETRY = 9,
        RIDE_STATUS = 10,
        COLLECT_BONUS = 11,
        GAMBLE_BONUS = 12,
        AGE_CHECK = 13,
        USER_RATING = 14,
        FIRSTTIME_SEEN = 15,
        BURSTLY_REWARD_CLAIM = 16,
        AWARD_USER = 17,
        SUITE_UNLOCK = 18,
        COLLECTIBLES = 19,
        DAILY_BONUS = 20,
        FREE_SPIN_DICE_ROLL_CHANGE = 21,
        TOURNAMENT_WIN_AWARD = 22,
        PLAYHAVEN_REWARD_CLAIM = 23,
        QUEST_AWARD = 24,
        QUEST_STATUS = 25,
        FACEBOOK_CONNECTION = 26,
        ANALYTICS_EVENT = 99,
        DEBUG_GIVE_COINS = 100,
        DEBUG_GIVE_XP = 101,
        DEBUG_GIVE_PREMIUM_CURRENCY = 102
    };

    Change() = default;

    REQUIRED(ChangeType, type, 1);
    OPTIONAL(uint64, timestamp, 2);
    CHANGE(SPIN, SpinChange, spinChange, 100);
    CHANGE(SLOT_UNLOCK, SlotUnlockChange, slotUnlockChange, 101);
    OPTIONAL(PlayBoardBonusChange, playBoardBonusChange, 102);
    CHANGE(LEVEL_UP, LevelUpChange, levelUpChange, 103);
    CHANGE(ENTER_BONUS_MODE, EnterBonusModeChange, enterBonusModeChange, 104);
    CHANGE(PICKER_BONUS_PICK, PickerBonusPickChange, pickerBonusPickChange, 105);
    CHANGE(FREE_SPIN_BONUS, FreeSpinBonusChange, freeSpinBonusChange, 106);
    CHANGE(EXIT_BONUS_MODE, ExitBonusModeChange, exitBonusModeChange, 107);
    CHANGE(PICKER_BONUS_RETRY, PickerBonusRetryChange, pickerConusRetryChange, 108);
    CHANGE(RIDE_STATUS, RideStatusChange, rideStatusChange, 109);
    CHANGE(COLLECT_BONUS, CollectBonusChange, collectBonusChange, 110);
    CHANGE(GAMBLE_BONUS, GambleBonusChange, gambleBonusChange, 111);
    CHANGE(AGE_CHECK, AgeCheckChange, ageCheckChange, 112);
    CHANGE(USER_RATING, UserRatingChange, userRatingChange, 113);
    CHANGE(FIRSTTIME_SEEN, FirsttimeSeenChange, firsttimeSeenChange, 114);
    CHANGE(BURSTLY_REWARD_CLAIM, BurstlyRewardClaimChange, burstlyRewardClaimChange, 115);
    CHANGE(AWARD_USER, AwardUserChange, awardUserChange, 116);
    CHANGE(SUITE_UNLOCK, SuiteUnlockChange, suiteUnlockChange, 117);
    CHANGE(COLLECTIBLES, CollectiblesChange, collectiblesChange, 118);
    OPTIONAL(DailyBonusChange, dailyBonusChange, 119);
    CHANGE(FREE_SPIN_DICE_ROLL_CHANGE, FreeSpinDiceRollChange, freeSpinDiceRollChange, 120);
    CHANGE(TOURNAMENT_WIN_AWARD, TournamentWinAwardChange, tournamentWinAwardChange, 121);
    OPTIONAL(PlayhavenRewardClaimChange, playhavenRewardClaimChange, 122);
    CHANGE(QUEST_AWARD, QuestAwardChange, questAwardChange, 123);
    CHANGE(QUEST_STATUS, QuestStatusUpdateChange, questStatusChange, 124);
    CHANGE(FACEBOOK_CONNECTION, FacebookConnectionChange, facebookConnectionChange, 125);
    OPTIONAL(AnalyticsChange, analyticsChange, 999);
    CHANGE(DEBUG_GIVE_COINS, DebugGiveCoinsChange, debugGiveCoinsChange, 1001);
    CHANGE(DEBUG_GIVE_XP, DebugGiveXpChange, debugGiveXpChange, 1002);
    CHANGE(DEBUG_GIVE_PREMIUM_CURRENCY, DebugGivePremiumCurrencyChange, debugGivePremiumCurrencyChange, 1003);
};

#undef CHANGE

/// Calls with the details of a change. False when it is of a kind that isn't reported.
template <class Function>
bool visitDetails(const Change& change, const Function& function) {
    bool isKnown = false;
    const auto visit = [&](std::string_view, const auto& field) {
        if constexpr (requires { Change::kindOf(*field); })
            if (change.type == Change::kindOf(*field)) {
                function(*field);
                isKnown = true;
            }
    };
    forEachField(visit, change);
    return isKnown;
}

/// What the player gets by a change, or pays, which is below 0.
Awards paymentOf(const Change& change);

/// Changes in their order.
struct Changes : Message<Changes> {
    REPEATED(Change, changes, 1);
};

/// A save: on which revision of the player's state it builds, and the bytes of its Changes.
struct ChangeList : Message<ChangeList> {
    OPTIONAL(sint32, revision, 1);
    OPTIONAL(string, changes, 2);
};

} // namespace proto
