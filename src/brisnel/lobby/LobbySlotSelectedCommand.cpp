#include "brisnel/lobby/LobbySlotSelectedCommand.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/lobby/SlotMachineLoadingView.h"

namespace brisnel {

void LobbySlotSelectedCommand::execute() {
    const auto slot = _playerStats->getSlot(_request.slotId);
    if (!slot || _navigation->isChangingScreen() || !areTermsAccepted())
        return;
    bus().dispatchEvent(sorbel::EventOf(EnableReturnToLobby{.isEnabled = true, .suiteId = slot->suiteId}));
    _navigation->goToScreen({_navigation->getCurrentScreenKey(), _request.direction, _request.slotId},
                            platform::create<SlotMachineLoadingView>(slot, nextMessage(*slot)));
}

/// While nothing asks the player to accept them, nobody has to.
bool LobbySlotSelectedCommand::areTermsAccepted() const {
    return _terms->value() || !bus().hasEventListener(ShowAgeGate::TYPE);
}

std::string LobbySlotSelectedCommand::nextMessage(SlotModel& slot) const {
    const auto message = [&] { return slot.id + "_loading_" + std::to_string(slot.loadingTextIndex); };
    if (!_texts->isIDValid(message()))
        slot.loadingTextIndex = 1;
    const std::string chosen = message();
    ++slot.loadingTextIndex;
    return chosen;
}

} // namespace brisnel
