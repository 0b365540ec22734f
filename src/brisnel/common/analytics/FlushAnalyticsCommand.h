#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Has the analytics sent now, before the game may end.
class FlushAnalyticsCommand : public platform::Described<FlushAnalyticsCommand, platform::Command> {
public:
    /// Anybody may ask for it.
    static inline const platform::EventType FLUSH_ANALYTICS = "FlushAnalyticsCommand.FlushAnalytics";

    explicit FlushAnalyticsCommand(std::shared_ptr<AnalyticsService> service) : _service(std::move(service)) {}

    void execute() override { _service->flush(); }

private:
    std::shared_ptr<AnalyticsService> _service;
};

} // namespace brisnel
