#pragma once

#include "platform/core/Class.h"

#include <optional>
#include <string>
#include <vector>

namespace brisnel {

/// A named value that an analytics event carries; none for what isn't known.
struct AnalyticsData {
    std::optional<std::string> data;
    std::string parameter;
};

/// Takes the events that tell how the game is played, and what went wrong in it.
class AnalyticsService : public Described<AnalyticsService, Object> {
public:
    AnalyticsService() { _instance = this; }
    ~AnalyticsService() override;

    /// For those who can't have it injected. None, and an error in the log, before the service is made.
    static AnalyticsService* instance();

    virtual void submitEvent(const std::string& name, const std::vector<AnalyticsData>& data = {}) = 0;
    /// Adds the device, its region and, by their names, current values of the game such as "timestamp" or "coins".
    virtual void submitEventWithAutoParameters(const std::string& name, const std::vector<std::string>& parameters = {},
                                               const std::vector<AnalyticsData>& data = {}) = 0;
    /// Adds how the player is doing as well.
    void submitEventWithPlayer(const std::string& name, const std::vector<AnalyticsData>& data = {}) {
        submitEventWithAutoParameters(name, {"level", "timestamp", "coins", "diamonds"}, data);
    }
    /// Has what was submitted leave the device now.
    virtual void flush() = 0;

private:
    static inline AnalyticsService* _instance = nullptr;
};

} // namespace brisnel
