#include "brisnel/lobby/MachineLobbyContentView.h"

#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/LobbyEvents.h"

using platform::bound;
using platform::record;
using sorbel::IDataEvent;
using sorbel::TarnelDataEvent;

namespace brisnel {

void MachineLobbyContentView::onInitialize() {
    _board = platform::create<MachineLobbyAreaView>(currentLocation(), _lobby->config());
    addChildView(_board, 0);
    _playerStats->xp()->levelUpdated.add(bound(_board.get(), [this] { _board->revealProgress(); }));
}

void MachineLobbyContentMediator::onRegister() {
    view().bindEvent(LobbySlotEntryView::LOBBY_GAME_BUTTON_PRESS, bound<&MachineLobbyContentMediator::play>(this));
    view().bindEvent(LobbySlotEntryView::LOBBY_SLOT_INFO_BUTTON_PRESS,
                     bound<&MachineLobbyContentMediator::showInfo>(this));
    view().bindEvent(MachineLobbyAreaView::GOTO_SUITE, bound<&MachineLobbyContentMediator::goToSuite>(this));
    _lobby->setCurrentLocation(view().currentLocation());
    // Only now does it know whose machines are wanted.
    bus().dispatchEvent(TarnelDataEvent(SlotDownloadingQueueEvent::START_SLOT_DOWNLOADING_QUEUE));
}

void MachineLobbyContentMediator::play(const IDataEvent& event) {
    bus().dispatchEvent(
        LobbyEvents::selectSlot(event.get("slotId").text(), DirectionConstants::FROM_LOBBY_TO_BASE_MODE));
}

void MachineLobbyContentMediator::showInfo(const IDataEvent& event) {
    bus().dispatchEvent(
        TarnelDataEvent(LobbyEvents::LOBBY_SLOT_INFO_DISPLAY_EVENT,
                        record({{"suiteId", _lobby->currentLocation()}, {"slotId", event.get("slotId").text()}})));
}

void MachineLobbyContentMediator::goToSuite(const IDataEvent& event) {
    _navigation->goToScreen(
        {view().currentLocation(), DirectionConstants::FROM_LOBBY_TO_SUITE, event.get("suiteId").text()});
}

} // namespace brisnel
