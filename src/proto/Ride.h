#pragma once

#include "proto/runtime/Message.h"

// Rides: scripted runs of spins, which certain events of the game start for a player.

namespace proto {

/// A set of forced reel stops, one for each reel.
struct Gaffe : Message<Gaffe> {
    REPEATED(uint32, reelPositions, 1);
};

/// The sets of stops that show one type of outcome; each spin takes one of them.
struct OutcomeConfig : Message<OutcomeConfig> {
    REQUIRED(string, type, 1);
    REPEATED(Gaffe, outcomes, 2);
};

/// The types of outcome of one machine mode.
struct OutcomeMapping : Message<OutcomeMapping> {
    REQUIRED(string, id, 1);
    REPEATED(OutcomeConfig, outcomes, 2);
};

struct OverrideConfig : Message<OverrideConfig> {
    REQUIRED(string, outcome, 1);
    REQUIRED(uint32, weight, 2);
};

/// Replaces the scripted outcome while the player's balance is at or below a threshold.
struct GuardRail : Message<GuardRail> {
    /// In hundredths of a coin.
    OPTIONAL(uint32, threshold, 1);
    REPEATED(OverrideConfig, overrides, 2);
};

/// A run of outcomes. A loss or gain of so many whole coins, if given, ends it early.
struct PhaseConfig : Message<PhaseConfig> {
    REQUIRED(string, id, 1);
    OPTIONAL(uint32, minCoinDeltaThreshold, 2);
    OPTIONAL(uint32, maxCoinDeltaThreshold, 3);
    REPEATED(string, outcomeSequences, 4);
    REPEATED(GuardRail, guards, 5);
};

struct RideConfig : Message<RideConfig> {
    REQUIRED(string, id, 1);
    REQUIRED(uint32, priority, 2);
    REQUIRED(uint32, triggerProbability, 3);
    /// The ids of the phases, in the order in which the ride runs them.
    REPEATED(string, phaseSequence, 4);
    REPEATED(PhaseConfig, phases, 5);
};

/// An event of the game that starts a ride.
struct OutcomeEventMapping : Message<OutcomeEventMapping> {
    REQUIRED(string, eventType, 1);
    OPTIONAL(string, eventId, 2);
    REQUIRED(string, rideId, 3);
    /// A ride gives way to one of the same or a higher priority.
    OPTIONAL(uint32, priority, 4);
};

struct OutcomeEventMappings : Message<OutcomeEventMappings> {
    REPEATED(OutcomeEventMapping, mappings, 1);
};

struct RideConfigBundle : Message<RideConfigBundle> {
    REPEATED(RideConfig, rides, 1);
    REPEATED(OutcomeMapping, mappings, 2);
    OPTIONAL(OutcomeEventMappings, eventMappings, 3);
};

/// How far the player is on a ride.
struct RideStatus : Message<RideStatus> {
    OPTIONAL(string, rideId, 1);
    /// The place in the ride's phase sequence.
    OPTIONAL(uint32, phase, 2);
    /// The place in the phase's outcomes.
    OPTIONAL(uint32, phaseIndex, 3);
    /// In hundredths of a coin.
    OPTIONAL(uint64, coinsAtStartOfPhase, 4);
};

} // namespace proto
