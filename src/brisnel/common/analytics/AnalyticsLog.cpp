/*
 * Writes the name of a submitted event to the log and drops the rest: the variant with automatic
 * parameters forwards to the plain one, which ignores the data.
 */
#include "brisnel/common/analytics/AnalyticsLog.h"

#include "platform/core/Log.h"

namespace brisnel {
namespace {

constexpr platform::Logger logger("AnalyticsLog");

} // namespace

void AnalyticsLog::submitEvent(const std::string& name, const std::vector<AnalyticsData>&) {
    logger.info("Event {}", name);
}

void AnalyticsLog::submitEventWithAutoParameters(const std::string& name, const std::vector<std::string>&,
                                                 const std::vector<AnalyticsData>& data) {
    submitEvent(name, data);
}

} // namespace brisnel
