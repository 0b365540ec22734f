/*
 * Registers the analytics objects and commands, with BatchedAnalytics also standing in for
 * AnalyticsService, so both names lead to the same batch.
 */
#include "brisnel/analytics/BatchedAnalytics.h"
#include "brisnel/analytics/MachineAnalytics.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/analytics/FlushAnalyticsCommand.h"

namespace brisnel {

void AnalyticsSetupCommand::execute() {
    share<BatchedAnalytics>();
    injector().mapAlias<AnalyticsService, BatchedAnalytics>();
    share<MachineAnalytics>();
    on<SendAnalyticsEventCommand>();
    on<FlushAnalyticsCommand, FlushAnalytics>();
}

} // namespace brisnel
