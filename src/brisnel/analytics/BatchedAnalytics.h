#pragma once

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/StoreModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "platform/context/Command.h"
#include "proto/Analytics.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace brisnel {

/// Sends the events to the game server, many at a time. Those that wait when the game ends are lost, and so is a batch
/// that the server doesn't take.
class BatchedAnalytics : public Described<BatchedAnalytics, AnalyticsService> {
public:
    static constexpr std::size_t MAX_EVENTS_IN_BATCH = 50;
    /// A player without a session can play on for hours, and each batch waits for one.
    static constexpr int mostUnansweredBatches = 4;

    /// From now on, events are sent every five minutes or a little later, with what else there is to send. One twice a
    /// minute tells that the game runs.
    void startTimers();

    void submitEvent(const std::string& name, const std::vector<AnalyticsData>& data) override;
    void submitEventWithAutoParameters(const std::string& name, const std::vector<std::string>& parameters,
                                       const std::vector<AnalyticsData>& data) override;
    void flush() override;

private:
    /// Empty for a name that nothing is known by.
    std::string valueOf(const std::string& parameter) const;

    proto::AnalyticsChanges _batch;
    int _numUnanswered = 0;
    /// Whether the batch goes along with the next request.
    bool _isDue = false;
    Shared<Bus> _bus;
    Shared<BasePlayerModel> _wallet;
    Shared<PlayerStatsModel> _progress;
    Shared<BuildConfigModel> _build;
    Shared<DevicePlatformService> _platform;
    Shared<DeviceIdService> _deviceId;
};

/// Starts the timers, and has each pause and return told.
class InitAnalyticsCommand : public Described<InitAnalyticsCommand, Command> {
public:
    void execute() override;

private:
    Shared<BatchedAnalytics> _analytics;
    Shared<StoreModel> _store;
    Shared<MainVitrelSprite> _main;
};

class SendAnalyticsEventCommand : public CommandOn<SendAnalyticsEventCommand, AnalyticsEvent> {
public:
    void execute(const AnalyticsEvent& event) override;

private:
    Shared<AnalyticsService> _analytics;
};

} // namespace brisnel
