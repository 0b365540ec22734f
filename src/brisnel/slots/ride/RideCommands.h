#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/RideEvents.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/slots/ride/RideModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// The player's ride goes on in the machine that is entered.
class ContinueRideCommand : public CommandOn<ContinueRideCommand, MachineEntered> {
public:
    void execute(const MachineEntered& event) override;

private:
    Shared<RideModel> _rides;
    Shared<PlayerStatsModel> _stats;
};

/// A ride was assigned, so the spins of the machine go by it.
class BeginRideCommand : public Described<BeginRideCommand, Command> {
public:
    void execute() override { _rides->beginSpins(_rides->currentMode()); }

private:
    Shared<RideModel> _rides;
};

/// Loads what the ride model lacks of the configurations that were asked for.
class RequestRideConfigCommand : public CommandOn<RequestRideConfigCommand, RequestRideConfig> {
public:
    void execute(const RequestRideConfig& request) override;

private:
    /// Loads a configuration if it is missing, and has the model keep it.
    template <class T>
    void load(bool isMissing, const std::string& name, void (RideModel::*keep)(std::shared_ptr<const T>));

    std::function<void()> _onFail;
    Shared<RideModel> _rides;
    Barrier _barrier;
};

/// Puts the player on the ride that the event starts, unless the current one is more important.
class TriggerRideCommand : public CommandOn<TriggerRideCommand, TriggerRide> {
public:
    void execute(const TriggerRide& event) override;

private:
    void chooseRide(const TriggerRide& event);

    Shared<RideModel> _rides;
    Shared<PlayerStatsModel> _stats;
};

} // namespace brisnel
