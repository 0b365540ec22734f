#pragma once

#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Adds the experience that a spin has won, and raises the level for as long as there is enough of it. Without any, it
/// still counts what came meanwhile.
class XpEarnedCommand : public CommandOn<XpEarnedCommand, XpEarned> {
public:
    void execute(const XpEarned& earned) override;

private:
    /// False when the player has to gather more, or is on the last level.
    bool raiseLevel();

    Shared<PlayerStatsModel> _stats;
    Shared<BrisnelConfigModel> _catalogue;
};

/// Pays what comes with a level, and has the server know of it at once.
class SendLevelUpChangeCommand : public CommandOn<SendLevelUpChangeCommand, LevelGained> {
public:
    void execute(const LevelGained& gained) override;

private:
    Shared<SaveDeltaHelper> _changes;
};

/// Tells all who care about a new level.
class LevelUpProgressionCommand : public CommandOn<LevelUpProgressionCommand, LeveledUp> {
public:
    void execute(const LeveledUp& levelUp) override;
};

} // namespace brisnel
