#pragma once

#include "platform/core/Named.h"

#include <functional>
#include <string>

namespace brisnel {

/// Something happened that may start a ride.
struct TriggerRide {
    static constexpr const char* TYPE = "RideConfigEvents_RideTriggerEvent";

    // What can start one, besides what a tutorial names.
    static constexpr const char* COLLECTION = "collection";
    static constexpr const char* PURCHASE = "purchase";

    std::string eventType;
    std::string eventId = {};
};

/// Asks for what a ride needs: its configuration, the outcomes of a machine mode (the current one, if none is named)
/// and the table of events.
struct RequestRideConfig {
    static constexpr const char* TYPE = "RideConfigEvents_RequestRideConfig";
    std::string rideId;
    std::string modeId;
    std::function<void()> onSuccess;
    /// Called for each name that the server doesn't have. Then onSuccess isn't.
    std::function<void()> onFail = nullptr;
};

/// The player was put on a ride.
struct RideAssigned : Named<"RideConfigEvents_RideStartEvent"> {};

} // namespace brisnel
