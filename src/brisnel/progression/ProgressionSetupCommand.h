#pragma once

#include "brisnel/common/events/ProgressionEvent.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// The way of a player from level to level.
class ProgressionSetupCommand : public platform::Described<ProgressionSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

/// Adds the experience that a spin has won, and raises the level for as long as there is enough of it. Without any, it
/// still counts what came meanwhile.
class XpEarnedCommand : public platform::Described<XpEarnedCommand, platform::Command> {
public:
    explicit XpEarnedCommand(const ProgressionEvent& event)
        : _points(event.value), _isBonusPending(event.isBonusPending) {}

    void execute() override;

private:
    /// False when the player has to gather more, or is on the last level.
    bool raiseLevel();

    double _points;
    bool _isBonusPending;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
