#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Gives the player the lucky packs that a spin has won.
class AwardLuckyPacksCommand : public platform::Described<AwardLuckyPacksCommand, platform::Command> {
public:
    explicit AwardLuckyPacksCommand(const sorbel::EventOf<SpinEnded>& event) : _spin(event.content) {}

    void execute() override;

private:
    const SpinEnded& _spin;
    platform::Shared<PlayerStatsModel> _stats;
};

} // namespace brisnel
