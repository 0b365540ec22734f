#pragma once

#include "proto/Ride.h"

// The changes of the player's state that the game reports to the server.

namespace proto {

/// A ride was assigned to the player, or ended.
struct RideStatusChange : Message<RideStatusChange> {
    OPTIONAL(RideStatus, rideStatus, 1);
    OPTIONAL(bool, rideComplete, 2);
};

/// One change: its kind, and the field that goes with the kind.
struct Change : Message<Change> {
    enum ChangeType : int32 { SPIN = 0, RIDE_STATUS = 10 };

    REQUIRED(ChangeType, type, 1);
    /// Of the server's clock, in milliseconds.
    OPTIONAL(uint64, timestamp, 2);
    OPTIONAL(RideStatusChange, rideStatusChange, 109);
};

/// The changes that are sent at once, in their order.
struct Changes : Message<Changes> {
    REPEATED(Change, changes, 1);
};

/// A save: on which revision of the player's state it builds, and the bytes of its Changes.
struct ChangeList : Message<ChangeList> {
    OPTIONAL(sint32, revision, 1);
    OPTIONAL(string, changes, 2);
};

} // namespace proto
