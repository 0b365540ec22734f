/*
 * Builds the button for one slot machine and keeps it in step with the model: showLock() runs once
 * at the start and again whenever lockStateUpdated fires. A click sends the machine's id.
 */
#include "brisnel/tournaments/hud/TournamentsSlotButton.h"

namespace brisnel {

// The base is built first, so it can still read slot before that is moved. _isHere has to read
// _slot instead, which must stay declared before it.
TournamentsSlotButtonEntryView::TournamentsSlotButtonEntryView(const std::string& library,
                                                               std::shared_ptr<SlotModel> slot,
                                                               const std::string& tournamentId,
                                                               const TournamentPlace& place)
    : Described(library, "_Components_ComponentSlotsSelection", "TournamentsSlotButtonEntryView" + slot->id,
                "tournaments," + slot->suiteId + "SlotMachineIcons"),
      _slot(std::move(slot)), _isHere(place.tournamentId == tournamentId && place.slotId == _slot->id) {}

void TournamentsSlotButtonEntryView::onInitialize() {
    _icon->setAsset("tournaments", "_SlotsIcons_" + _slot->id);
    _level->setText(std::to_string(_slot->unlockAtLevel));
    _slotButton->setClickEvent(EVENT_SLOT_BUTTON_CLICKED, record({{"slotId", _slot->id}}));
    _slot->lockStateUpdated.add(bound<&TournamentsSlotButtonEntryView::showLock>(this));
    showLock();
}

void TournamentsSlotButtonEntryView::showLock() {
    _lock->setVisible(!_slot->isUnlocked());
    _level->element()->setVisible(!_slot->isUnlocked());
    _slotButton->setEnabled(_slot->isUnlocked() && !_isHere);
}

} // namespace brisnel
