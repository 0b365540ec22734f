#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Bus.h"

#include <variant>

namespace brisnel {

/// Submits an analytics event by way of the bus, for whoever has no use for the service.
struct AnalyticsEvent {
    static constexpr const char* TYPE = "AnalyticsEvent_sendAnalyticsEvent";

    /// With the device, its region and the current values of the game that are named.
    explicit AnalyticsEvent(std::string name, std::initializer_list<const char*> parameters = {})
        : name(std::move(name)), data(std::vector<std::string>(parameters.begin(), parameters.end())) {}
    /// With this alone.
    AnalyticsEvent(std::string name, std::vector<AnalyticsData> data) : name(std::move(name)), data(std::move(data)) {}

    std::string name;
    std::variant<std::vector<std::string>, std::vector<AnalyticsData>> data;
};

} // namespace brisnel
