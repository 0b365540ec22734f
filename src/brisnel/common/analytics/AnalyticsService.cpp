#include "brisnel/common/analytics/AnalyticsService.h"

#include "platform/core/Log.h"

namespace brisnel {
namespace {

constexpr platform::Logger logger("AnalyticsService");

} // namespace

AnalyticsService::~AnalyticsService() {
    if (_instance == this)
        _instance = nullptr;
}

AnalyticsService* AnalyticsService::instance() {
    if (!_instance)
        logger.error("Analytics instance is null");
    return _instance;
}

} // namespace brisnel
