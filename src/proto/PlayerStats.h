#pragma once

#include "proto/BonusModeState.h"
#include "proto/Ride.h"
#include "proto/Tournament.h"

// The player's progress, as the server keeps it. The client reads it, and reports what it changes as save changes.
// Times are in milliseconds since the epoch by the server's clock, where nothing else is said.

namespace proto {

/// The level, from 1, and the points gathered towards the next.
struct XP : Message<XP> {
    OPTIONAL(uint32, level, 1);
    OPTIONAL(uint64, points, 2);
};

/// Whether the player has seen what happens at a first-time event.
struct FirstTimeFlag : Message<FirstTimeFlag> {
    OPTIONAL(uint32, ftEnum, 1);
    OPTIONAL(bool, hasSeen, 2);
};

struct SpotStatus : Message<SpotStatus> {
    OPTIONAL(string, id, 1);
    OPTIONAL(uint32, upgradeLevel, 2);
    OPTIONAL(uint64, harvestTimeStamp, 3);
};

struct BoardProgress : Message<BoardProgress> {
    OPTIONAL(string, position, 1);
    OPTIONAL(uint32, idlemoorBonus, 2);
    REPEATED(SpotStatus, boardSpots, 3);
};

/// A slot that the player has unlocked.
struct SlotMachine : Message<SlotMachine> {
    OPTIONAL(string, slotId, 1);
    OPTIONAL(bool, newSlot, 2);
    OPTIONAL(BonusModeState, bonusModeState, 3);
};

/// A suite that the player has unlocked.
struct SuiteProgress : Message<SuiteProgress> {
    OPTIONAL(string, id, 1);
    OPTIONAL(BoardProgress, progress, 2);
    REPEATED(SlotMachine, slots, 3);
    /// When the suite's timed bonus was last collected.
    OPTIONAL(uint64, minorlHarvestTimeStamp, 7);
    OPTIONAL(uint64, majorHarvestTimeStamp, 8);
    OPTIONAL(bool, jackpotCollected, 9);
};

struct CollectiblesItem : Message<CollectiblesItem> {
    OPTIONAL(string, itemId, 1);
    OPTIONAL(uint32, count, 2);
};

/// A slot's lucky packs, and how often its set was traded in.
struct CollectiblesSlotStatus : Message<CollectiblesSlotStatus> {
    OPTIONAL(string, slotId, 1);
    OPTIONAL(uint32, unopenedPacks, 2);
    OPTIONAL(uint32, timesCollected, 3);
};

struct CollectiblesProgress : Message<CollectiblesProgress> {
    REPEATED(CollectiblesItem, items, 1);
    REPEATED(CollectiblesSlotStatus, slotStatus, 2);
};

struct QuestStatus : Message<QuestStatus> {
    OPTIONAL(string, questId, 1);
    OPTIONAL(uint64, endTime, 2);
    /// "in_progress", "claimed" or "failed".
    OPTIONAL(string, status, 3);
};

/// The answer at the age gate.
struct AgeCheck : Message<AgeCheck> {
    OPTIONAL(uint32, age, 1);
    /// In minutes since the epoch.
    OPTIONAL(uint64, timestamp, 2);
};

/// The answers to whether the player likes the game and rates it.
struct UserRating : Message<UserRating> {
    OPTIONAL(bool, isRated, 1);
    OPTIONAL(string, appVersion, 2);
    /// By the device's clock.
    OPTIONAL(uint64, timestamp, 3);
    OPTIONAL(bool, isLiked, 4);
};

/// How much of what offers have earned in a currency the player has been given.
struct OfferAccount : Message<OfferAccount> {
    /// Whose account it is at the network that pays for offers, and the currency.
    OPTIONAL(string, id, 1);
    OPTIONAL(uint64, claimed, 2);
};

struct PlayerStats : Message<PlayerStats> {
    /// The player's account.
    OPTIONAL(string, id, 1);
    OPTIONAL(string, currentSlotMachine, 2);
    OPTIONAL(XP, xp, 3);
    /// In the order in which the player unlocked them.
    REPEATED(SuiteProgress, suiteProgress, 4);
    OPTIONAL(RideStatus, rideStatus, 5);
    /// Counts the accepted saves.
    OPTIONAL(sint32, saveRevision, 6);
    OPTIONAL(AgeCheck, ageCheck, 7);
    OPTIONAL(UserRating, userRating, 8);
    REPEATED(FirstTimeFlag, firstTimeFlags, 9);
    OPTIONAL(CollectiblesProgress, collectiblesProgress, 10);
    REPEATED(FinishedTournament, finishedTournaments, 11);
    OPTIONAL(uint64, lastBetAmount, 12);
    OPTIONAL(uint64, lastLoginTime, 13);
    /// The minutes that the timed bonus takes until bonusCollectionEndTime.
    OPTIONAL(uint64, bonusCollectionFrequency, 14);
    OPTIONAL(uint64, bonusCollectionEndTime, 15);
    REPEATED(QuestStatus, questStatuses, 16);
    REPEATED(string, failedQuestIds, 17);
    REPEATED(OfferAccount, offerAccounts, 18);
    /// How many payments other devices have handed in than the one that asks. They come without a save.
    OPTIONAL(uint32, purchasesElsewhere, 19);
    /// Whether the player has disconnected Facebook, and isn't shown as somebody there any more.
    OPTIONAL(bool, hasLeftFacebook, 20);
    /// The SHA-256 digest of the changes of the last accepted save, in hexadecimal digits: by it a device knows its own
    /// again whose answer was lost. An older server doesn't tell.
    OPTIONAL(string, lastSave, 21);
};

} // namespace proto
