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

/// Opens every machine that the level allows. Those that the save doesn't have yet become the player's, and with the
/// first one of a suite the suite, too.
class CheckForSlotUnlocksCommand : public Described<CheckForSlotUnlocksCommand, Command> {
public:
    void execute() override;

private:
    bool isToBeUnlocked(const std::string& slotId) const;
    void unlockSuite(const std::string& suiteId);

    Shared<PlayerStatsModel> _stats;
    Shared<BrisnelConfigModel> _catalogue;
};

/// Records that the player has a suite.
class SuiteUnlockCommand : public CommandOn<SuiteUnlockCommand, UnlockSuite> {
public:
    void execute(const UnlockSuite& event) override;

private:
    Shared<SaveDeltaHelper> _changes;
};

/// Records that the player has a machine. What only announces one can't be had.
class SlotUnlockCommand : public CommandOn<SlotUnlockCommand, UnlockMachine> {
public:
    void execute(const UnlockMachine& event) override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
