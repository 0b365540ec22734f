#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Command.h"
#include "platform/core/Named.h"

namespace brisnel {

/// Anybody may ask for the analytics to be sent now.
struct FlushAnalytics : Named<"FlushAnalyticsCommand.FlushAnalytics"> {};

/// Has the analytics sent now, before the game may end.
class FlushAnalyticsCommand : public Described<FlushAnalyticsCommand, Command> {
public:
    void execute() override { _service->flush(); }

private:
    Shared<AnalyticsService> _service;
};

} // namespace brisnel
