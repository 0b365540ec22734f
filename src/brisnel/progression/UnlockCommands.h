#pragma once

#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Gives the player every machine that the level allows and the save doesn't have yet, and with the first one of a
/// suite the suite, too.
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
