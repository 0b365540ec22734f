/*
 * Finds the machines that the player's level allows but the save lacks, and records them. The
 * check just tells events, and the commands for suites and machines write the changes.
 */
#include "brisnel/progression/UnlockCommands.h"

#include "proto/SaveChange.h"

namespace brisnel {

void CheckForSlotUnlocksCommand::execute() {
    for (const std::string& suiteId : _catalogue->suiteIds())
        for (const std::string& slotId : _catalogue->getSlotIdsInSuite(suiteId)) {
            if (!isToBeUnlocked(slotId))
                continue;
            // Tells of a suite before the machine that opens it.
            if (!_stats->hasSuiteProgress(suiteId))
                unlockSuite(suiteId);
            bus().tell(UnlockMachine{slotId});
        }
}

bool CheckForSlotUnlocksCommand::isToBeUnlocked(const std::string& slotId) const {
    // The level itself is enough: a machine for level 10 opens at 10. Both lookups must find the
    // id.
    return _catalogue->getSlotConfigById(slotId)->unlockLevel <= _stats->xp()->level() &&
           !_stats->getSlot(slotId)->persisted;
}

void CheckForSlotUnlocksCommand::unlockSuite(const std::string& suiteId) {
    _stats->suiteProgress().push_back(_stats->getSuiteProgress(suiteId));
    bus().tell(UnlockSuite{suiteId});
}

void SuiteUnlockCommand::execute(const UnlockSuite& event) {
    _changes->record(proto::SuiteUnlockChange{.suiteProgressId = event.suiteId});
}

void SlotUnlockCommand::execute(const UnlockMachine& event) {
    const std::shared_ptr<SlotModel> slot = _stats->getSlot(event.slotId);
    if (!slot || slot->isTransitionElement)
        return;
    // Ends the machine's turn in later checks, which skip persisted ones.
    slot->persisted = true;
    _changes->record(proto::SlotUnlockChange{.machineId = event.slotId, .suiteProgressId = slot->suiteId});
}

} // namespace brisnel
