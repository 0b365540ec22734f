#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {

/// Adds the experience that a spin has won, and raises the level for as long as there is enough of it. Without any, it
/// still counts what came meanwhile.
class XpEarnedCommand : public platform::Described<XpEarnedCommand, platform::Command> {
public:
    explicit XpEarnedCommand(const sorbel::IDataEvent& event)
        : _points(event.get("points").number()), _isBonusPending(event.get("bonusPending").boolean()) {}

    void execute() override;

private:
    /// False when the player has to gather more, or is on the last level.
    bool raiseLevel();

    double _points;
    bool _isBonusPending;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BrisnelConfigModel> _catalogue;
};

/// Pays what comes with a level, and has the server know of it at once.
class SendLevelUpChangeCommand : public platform::Described<SendLevelUpChangeCommand, platform::Command> {
public:
    explicit SendLevelUpChangeCommand(const sorbel::IDataEvent& event)
        : _xp(event.get<XPModel>("xp")), _coinsAwarded(event.get("coinsAwarded").number()) {}

    void execute() override;

private:
    std::shared_ptr<XPModel> _xp;
    double _coinsAwarded;
    platform::Shared<SaveDeltaHelper> _changes;
};

/// Tells all who care about a new level.
class LevelUpProgressionCommand : public platform::Described<LevelUpProgressionCommand, platform::Command> {
public:
    explicit LevelUpProgressionCommand(const sorbel::IDataEvent& event) : _levelUp(event.data()) {}

    void execute() override;

private:
    std::shared_ptr<platform::Object> _levelUp;
};

} // namespace brisnel
