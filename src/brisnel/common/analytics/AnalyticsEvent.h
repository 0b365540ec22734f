#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Bus.h"

#include <variant>

namespace brisnel {

/// Submits an analytics event by way of the bus, for whoever has no use for the service.
class AnalyticsEvent : public platform::Described<AnalyticsEvent, platform::Event> {
public:
    static inline const platform::EventType SEND_ANALYTICS_EVENT = "AnalyticsEvent_sendAnalyticsEvent";

    /// With the device, its region and the current values of the game that are named.
    explicit AnalyticsEvent(std::string name, std::initializer_list<const char*> parameters = {})
        : Described(SEND_ANALYTICS_EVENT), name(std::move(name)),
          data(std::vector<std::string>(parameters.begin(), parameters.end())) {}
    /// With this alone.
    AnalyticsEvent(std::string name, std::vector<AnalyticsData> data)
        : Described(SEND_ANALYTICS_EVENT), name(std::move(name)), data(std::move(data)) {}

    const std::string name;
    const std::variant<std::vector<std::string>, std::vector<AnalyticsData>> data;
};

} // namespace brisnel
