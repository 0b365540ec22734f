/*
 * Collects analytics events in one batch and sends it to the game server. Commands and timers
 * submit events, whose properties become JSON text as they are added. The batch leaves when it is
 * full, when it is due and the radio wakes, or at a later timer tick. InitAnalyticsCommand has to
 * run for the timers and the session events to begin.
 */
#include "brisnel/analytics/BatchedAnalytics.h"

#include "brisnel/analytics/MachineAnalytics.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/rest/Server.h"
#include "platform/core/Log.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace brisnel {
namespace {

constexpr double BATCH_FLUSH_TIMER_INTERVAL = 300'000;
constexpr double REQUEST_TIME_INTERVAL = 30'000;

struct SendAnalytics {
    static constexpr const char* endpoint = "analytics_change";
    proto::AnalyticsChanges events;

    void write(Record& values) const { values.set("changes", proto::write(events)); }
};

std::string jsonOf(const std::vector<AnalyticsData>& data) {
    auto properties = nlohmann::json::array();
    for (const AnalyticsData& property : data) {
        // A property without data is written as null, not left out.
        const nlohmann::json value = property.data ? nlohmann::json(*property.data) : nlohmann::json();
        properties.push_back({{"data", value}, {"parameter", property.parameter}});
    }
    // A text can come from outside, in letters that are none.
    return nlohmann::json{{"properties", properties}}.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

/// What is counted, in hundredths of a coin or in whole numbers.
std::string inDigits(double count) {
    // Fixed notation without decimals keeps large counts out of exponent form.
    return fmt::format("{:.0f}", count);
}

} // namespace

void BatchedAnalytics::startTimers() {
    every(BATCH_FLUSH_TIMER_INTERVAL, bound(this, [this](Timer&) {
              // The first tick only marks the batch as due, so it can share a request that wakes
              // the radio. If none has by the next tick, it is sent anyway: at five minutes
              // marked, at ten sent.
              if (std::exchange(_isDue, true))
                  flush();
          }));
    server().radioAwoke.add(bound(this, [this] {
        if (_isDue)
            flush();
    }));
    every(REQUEST_TIME_INTERVAL, bound(this, [this](Timer&) {
              submitEvent(AnalyticsEvents::PAGE_REQUEST,
                          {{valueOf(AnalyticsParameter::TIMESTAMP), AnalyticsParameter::TIMESTAMP}});
          }));
}

void BatchedAnalytics::submitEvent(const std::string& name, const std::vector<AnalyticsData>& data) {
    logDebug("Event {}", name);
    _batch.changes.push_back({.eventId = name, .eventData = jsonOf(data)});
    // Equality is enough, since events are added one at a time and a flush empties the batch.
    if (_batch.changes.size() == MAX_EVENTS_IN_BATCH)
        flush();
}

void BatchedAnalytics::submitEventWithAutoParameters(const std::string& name,
                                                     const std::vector<std::string>& parameters,
                                                     const std::vector<AnalyticsData>& data) {
    // The caller's data comes first, then platform, region and device id, then the values looked
    // up by name.
    std::vector<AnalyticsData> all = data;
    all.push_back({nameOf(_platform->getDevicePlatform()), "platform"});
    const std::string& region = _build->devicePlatformRegion();
    // An empty region is sent as null.
    all.push_back({region.empty() ? std::nullopt : std::optional(region), "region"});
    all.push_back({_deviceId->deviceId(), "device_id"});
    for (const std::string& parameter : parameters)
        all.push_back({valueOf(parameter), parameter});
    submitEvent(name, all);
}

std::string BatchedAnalytics::valueOf(const std::string& parameter) const {
    // Milliseconds become seconds, rounded to the nearest: 1,500 gives 2.
    if (parameter == AnalyticsParameter::TIMESTAMP)
        return inDigits(std::floor(ServerTime::instance().time() / 1000 + 0.5));
    if (parameter == AnalyticsParameter::XP)
        return inDigits(_progress->xp()->points());
    if (parameter == AnalyticsParameter::LEVEL)
        return inDigits(_progress->xp()->level());
    if (parameter == AnalyticsParameter::COINS)
        return inDigits(_wallet->coins());
    if (parameter == AnalyticsParameter::DIAMONDS)
        return inDigits(_wallet->diamonds());
    return "";
}

void BatchedAnalytics::flush() {
    // Cleared even when there is nothing to send, so the next timer tick marks anew.
    _isDue = false;
    if (_batch.changes.empty())
        return;
    logInfo("Flushing analytics events.");
    // What the request brings about may submit an event.
    const proto::AnalyticsChanges batch = std::exchange(_batch, {});
    // The batch has been taken out already, so with four unanswered it is dropped, not kept for
    // later. This bounds what piles up while no answers come.
    if (_numUnanswered == mostUnansweredBatches)
        return;
    ++_numUnanswered;
    // Success and failure both lower the count; otherwise four failures would stop all sending.
    server().ask(SendAnalytics{batch}, bound(this, [this] { --_numUnanswered; }),
                 bound(this, [this](const RestAnswer&) { --_numUnanswered; }));
    if (IAutoProfiler* profiler = IAutoProfiler::instance())
        profiler->sendAll();
}

void InitAnalyticsCommand::execute() {
    _analytics->startTimers();
    // The result isn't needed: its constructor subscribes to the machine events.
    injector().get<MachineAnalytics>();
    const auto submitOn = [this](EventType type, const char* name) {
        BatchedAnalytics* const analytics = _analytics.get();
        // Who pays hasn't left the game.
        const auto submit = [analytics, name, store = _store] {
            if (!store->isStoreOpen())
                analytics->submitEventWithAutoParameters(name, {"xp", "level", "coins", "diamonds"}, {});
        };
        // Bound to the analytics object and holding the store itself, the callback needs nothing
        // of this command after it has run.
        _main->rootView()->bindEvent(type, bound(analytics, submit));
    };
    submitOn(GamePaused::TYPE, AnalyticsEvents::SESSION_END);
    submitOn(GameResumed::TYPE, AnalyticsEvents::SESSION_START);
}

void SendAnalyticsEventCommand::execute(const AnalyticsEvent& event) {
    // Ready data is sent as it is; a list of names has its values looked up, and the device's
    // details added.
    if (const auto* data = std::get_if<std::vector<AnalyticsData>>(&event.data))
        _analytics->submitEvent(event.name, *data);
    else
        _analytics->submitEventWithAutoParameters(event.name, std::get<std::vector<std::string>>(event.data));
}

} // namespace brisnel
