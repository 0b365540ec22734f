#pragma once

#include "platform/core/Class.h"
#include "proto/Ride.h"

namespace brisnel {

/// The player's progress, as the server keeps it.
class PlayerStatsModel : public platform::Described<PlayerStatsModel, platform::Object> {
public:
    /// How far the player is on a ride; without a ride id on none. Loading the stats may replace it, so nobody keeps
    /// it.
    proto::RideStatus& rideStatus() { return _rideStatus; }

private:
    proto::RideStatus _rideStatus;
};

} // namespace brisnel
