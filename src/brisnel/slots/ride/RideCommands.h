#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/slots/ride/RideConfigEvents.h"
#include "brisnel/slots/ride/RideModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// The player's ride goes on in the machine that is entered.
class ContinueRideCommand : public platform::CommandOn<ContinueRideCommand, MachineEntered> {
public:
    void execute(const MachineEntered& event) override;

private:
    platform::Shared<RideModel> _rides;
    platform::Shared<PlayerStatsModel> _stats;
};

/// A ride was assigned, so the spins of the machine go by it.
class BeginRideCommand : public platform::Described<BeginRideCommand, platform::Command> {
public:
    void execute() override { _rides->beginSpins(_rides->currentMode()); }

private:
    platform::Shared<RideModel> _rides;
};

/// Loads what the ride model lacks of the configurations that were asked for.
class RequestRideConfigCommand : public platform::Described<RequestRideConfigCommand, platform::Command> {
public:
    RequestRideConfigCommand(const RequestRideConfigEvent& event, std::shared_ptr<RideModel> rides)
        : _rideId(event.rideId), _modeId(event.modeId), _onSuccess(event.onSuccess), _onFail(event.onFail),
          _rides(std::move(rides)) {}

    void execute() override;

private:
    /// Loads a configuration if it is missing, and has the model keep it.
    template <class T>
    void load(bool isMissing, const std::string& name, void (RideModel::*keep)(std::shared_ptr<const T>));

    std::string _rideId;
    std::string _modeId;
    std::function<void()> _onSuccess;
    std::function<void()> _onFail;
    std::shared_ptr<RideModel> _rides;
    Barrier _barrier;
};

/// Puts the player on the ride that the event starts, unless the current one is more important.
class TriggerRideCommand : public platform::Described<TriggerRideCommand, platform::Command> {
public:
    TriggerRideCommand(const RideTriggerEvent& event, std::shared_ptr<RideModel> rides,
                       std::shared_ptr<PlayerStatsModel> stats)
        : _eventType(event.eventType), _eventId(event.eventId), _rides(std::move(rides)), _stats(std::move(stats)) {}

    void execute() override;

private:
    void chooseRide();

    std::string _eventType;
    std::string _eventId;
    std::shared_ptr<RideModel> _rides;
    std::shared_ptr<PlayerStatsModel> _stats;
};

} // namespace brisnel
