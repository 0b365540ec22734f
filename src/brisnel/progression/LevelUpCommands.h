#pragma once

#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Adds the experience that a spin has won, and raises the level for as long as there is enough of it. Without any, it
/// still counts what came meanwhile.
class XpEarnedCommand : public platform::Described<XpEarnedCommand, platform::Command> {
public:
    explicit XpEarnedCommand(const sorbel::EventOf<XpEarned>& event) : _earned(event.content) {}

    void execute() override;

private:
    /// False when the player has to gather more, or is on the last level.
    bool raiseLevel();

    const XpEarned& _earned;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BrisnelConfigModel> _catalogue;
};

/// Pays what comes with a level, and has the server know of it at once.
class SendLevelUpChangeCommand : public platform::Described<SendLevelUpChangeCommand, platform::Command> {
public:
    explicit SendLevelUpChangeCommand(const sorbel::EventOf<LevelGained>& event) : _gained(event.content) {}

    void execute() override;

private:
    const LevelGained& _gained;
    platform::Shared<SaveDeltaHelper> _changes;
};

/// Tells all who care about a new level.
class LevelUpProgressionCommand : public platform::Described<LevelUpProgressionCommand, platform::Command> {
public:
    explicit LevelUpProgressionCommand(const sorbel::EventOf<LeveledUp>& event) : _levelUp(event.content) {}

    void execute() override;

private:
    const LeveledUp& _levelUp;
};

} // namespace brisnel
