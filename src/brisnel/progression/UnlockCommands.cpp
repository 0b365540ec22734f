#include "brisnel/progression/UnlockCommands.h"

#include "brisnel/common/events/ViralEvents.h"

using sorbel::EventOf;

namespace brisnel {

void CheckForSlotUnlocksCommand::execute() {
    AskForRating occasion;
    for (const std::string& suiteId : _catalogue->suiteIds())
        for (const std::string& slotId : _catalogue->getSlotIdsInSuite(suiteId)) {
            if (!isToBeUnlocked(slotId))
                continue;
            if (!_stats->hasSuiteProgress(suiteId))
                unlockSuite(suiteId);
            occasion.unlockedSlotIds.push_back(slotId);
            bus().dispatchEvent(EventOf(UnlockMachine{slotId}));
        }
    if (!occasion.unlockedSlotIds.empty())
        bus().dispatchEvent(EventOf(std::move(occasion)));
}

bool CheckForSlotUnlocksCommand::isToBeUnlocked(const std::string& slotId) const {
    return _catalogue->getSlotConfigById(slotId)->unlockLevel <= _stats->xp()->level() &&
           !_stats->getSlot(slotId)->persisted;
}

void CheckForSlotUnlocksCommand::unlockSuite(const std::string& suiteId) {
    _stats->suiteProgress().push_back(_stats->getSuiteProgress(suiteId));
    bus().dispatchEvent(EventOf(UnlockSuite{suiteId}));
}

void SuiteUnlockCommand::execute() {
    _changes->record(proto::SuiteUnlockChange{.suiteProgressId = _suiteId});
}

void SlotUnlockCommand::execute() {
    const std::shared_ptr<SlotModel> slot = _stats->getSlot(_slotId);
    if (!slot || slot->isTransitionElement)
        return;
    slot->persisted = true;
    _changes->record(proto::SlotUnlockChange{.machineId = _slotId, .suiteProgressId = slot->suiteId});
}

} // namespace brisnel
