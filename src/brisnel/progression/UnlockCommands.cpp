#include "brisnel/progression/UnlockCommands.h"

#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/ProgressionEvent.h"

using platform::record;
using sorbel::TarnelDataEvent;

namespace brisnel {

void CheckForSlotUnlocksCommand::execute() {
    const auto unlocked = std::make_shared<platform::List>();
    for (const std::string& suiteId : _catalogue->suiteIds())
        for (const std::string& slotId : _catalogue->getSlotIdsInSuite(suiteId)) {
            if (!isToBeUnlocked(slotId))
                continue;
            if (!_stats->hasSuiteProgress(suiteId))
                unlockSuite(suiteId);
            unlocked->values.emplace_back(slotId);
            bus().dispatchEvent(TarnelDataEvent(SlotEvents::SLOT_UNLOCK, record({{"slotId", slotId}})));
        }
    if (!unlocked->values.empty())
        bus().dispatchEvent(
            TarnelDataEvent(ViralEvent::SHOW_RATE_THIS_APP_DIALOG, record({{"unlockedSlotIds", unlocked}})));
}

bool CheckForSlotUnlocksCommand::isToBeUnlocked(const std::string& slotId) const {
    return _catalogue->getSlotConfigById(slotId)->unlockLevel <= _stats->xp()->level() &&
           !_stats->getSlot(slotId)->persisted;
}

void CheckForSlotUnlocksCommand::unlockSuite(const std::string& suiteId) {
    _stats->suiteProgress().push_back(_stats->getSuiteProgress(suiteId));
    bus().dispatchEvent(TarnelDataEvent(SlotEvents::SUITE_UNLOCK, record({{"suiteId", suiteId}})));
}

void SuiteUnlockCommand::execute() {
    _changes->beginSuiteUnlockChange(_suiteId);
    _changes->batchChange();
}

void SlotUnlockCommand::execute() {
    const std::shared_ptr<SlotModel> slot = _stats->getSlot(_slotId);
    if (!slot || slot->isTransitionElement)
        return;
    slot->persisted = true;
    _changes->beginSlotUnlockChange(_slotId, slot->suiteId);
    _changes->batchChange();
}

} // namespace brisnel
