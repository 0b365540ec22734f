/*
 * Stands in for the analytics service in tests: both ways to submit add to one list in the order
 * of the calls, and the data is dropped.
 */
#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"

/// Keeps the names of the events that are submitted while it lives.
class AnalyticsRecorder : public platform::Described<AnalyticsRecorder, brisnel::AnalyticsService> {
public:
    void submitEvent(const std::string& name, const std::vector<brisnel::AnalyticsData>&) override {
        names.push_back(name);
    }
    void submitEventWithAutoParameters(const std::string& name, const std::vector<std::string>&,
                                       const std::vector<brisnel::AnalyticsData>&) override {
        names.push_back(name);
    }
    // Counts the call and keeps the names.
    void flush() override { ++flushes; }

    std::vector<std::string> names;
    int flushes = 0;
};
