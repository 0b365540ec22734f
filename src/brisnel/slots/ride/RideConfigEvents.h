#pragma once

#include "platform/core/Event.h"

#include <functional>

namespace brisnel {

namespace RideConfigEvents {

inline constexpr const char* REQUEST_RIDE_CONFIG = "RideConfigEvents_RequestRideConfig";
inline constexpr const char* RIDE_TRIGGER_EVENT = "RideConfigEvents_RideTriggerEvent";
/// Without data: a ride was assigned.
inline constexpr const char* RIDE_START_EVENT = "RideConfigEvents_RideStartEvent";

// What can start a ride, besides what a tutorial names.
inline constexpr const char* COLLECTION_EVENT = "collection";
inline constexpr const char* PURCHASE_EVENT = "purchase";

} // namespace RideConfigEvents

/// Asks for what a ride needs: its configuration, the outcomes of a machine mode (the current one, if none is named)
/// and the table of events.
class RequestRideConfigEvent : public platform::Described<RequestRideConfigEvent, platform::Event> {
public:
    RequestRideConfigEvent(std::string rideId, std::string modeId, std::function<void()> onSuccess,
                           std::function<void()> onFail = nullptr)
        : Described(RideConfigEvents::REQUEST_RIDE_CONFIG), rideId(std::move(rideId)), modeId(std::move(modeId)),
          onSuccess(std::move(onSuccess)), onFail(std::move(onFail)) {}

    const std::string rideId;
    const std::string modeId;
    const std::function<void()> onSuccess;
    /// Called for each name that the server doesn't have. Then onSuccess isn't.
    const std::function<void()> onFail;
};

/// Something happened that may start a ride.
class RideTriggerEvent : public platform::Described<RideTriggerEvent, platform::Event> {
public:
    explicit RideTriggerEvent(std::string eventType, std::string eventId = "")
        : Described(RideConfigEvents::RIDE_TRIGGER_EVENT), eventType(std::move(eventType)),
          eventId(std::move(eventId)) {}

    const std::string eventType;
    const std::string eventId;
};

} // namespace brisnel
