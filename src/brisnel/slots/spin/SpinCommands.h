#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/slots/SlotEvents.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Passes on to the machine that auto-spin has to stop.
class CancelAutoSpinCommand : public platform::Described<CancelAutoSpinCommand, platform::Command> {
public:
    void execute() override;
};

/// Saves a spin: what it cost, what it has won, and the ride that the player is on.
class SendSpinChangeCommand : public platform::Described<SendSpinChangeCommand, platform::Command> {
public:
    explicit SendSpinChangeCommand(const SpinChangeEvent& event) : _event(event) {}

    void execute() override;

private:
    const SpinChangeEvent& _event;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<SaveDeltaHelper> _changes;
    platform::Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
