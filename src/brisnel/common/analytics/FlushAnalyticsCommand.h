#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Anybody may ask for the analytics to be sent now.
struct FlushAnalytics {
    static constexpr const char* TYPE = "FlushAnalyticsCommand.FlushAnalytics";
};

/// Has the analytics sent now, before the game may end.
class FlushAnalyticsCommand : public platform::Described<FlushAnalyticsCommand, platform::Command> {
public:
    void execute() override { _service->flush(); }

private:
    platform::Shared<AnalyticsService> _service;
};

} // namespace brisnel
