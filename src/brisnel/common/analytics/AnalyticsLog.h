#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"

namespace brisnel {

/// Names the events in the log, where a developer can follow them.
class AnalyticsLog : public platform::Described<AnalyticsLog, AnalyticsService> {
public:
    void submitEvent(const std::string& name, const std::vector<AnalyticsData>& data) override;
    void submitEventWithAutoParameters(const std::string& name, const std::vector<std::string>& parameters,
                                       const std::vector<AnalyticsData>& data) override;
    /// Nothing waits here.
    void flush() override {}
};

} // namespace brisnel
