/*
 * Keeps the pointer behind instance() valid: the destructor clears it unless a newer service has
 * replaced it.
 */
#include "brisnel/common/analytics/AnalyticsService.h"

#include "platform/core/Log.h"

namespace brisnel {

AnalyticsService::~AnalyticsService() {
    if (_instance == this)
        _instance = nullptr;
}

AnalyticsService* AnalyticsService::instance() {
    if (!_instance)
        logError("Analytics instance is null");
    return _instance;
}

} // namespace brisnel
