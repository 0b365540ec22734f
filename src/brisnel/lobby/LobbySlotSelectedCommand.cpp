#include "brisnel/lobby/LobbySlotSelectedCommand.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/lobby/SlotMachineLoadingView.h"

namespace brisnel {

void LobbySlotSelectedCommand::execute(const EnterMachine& request) {
    const auto slot = _playerStats->getSlot(request.slotId);
    if (!slot || _navigation->isChangingScreen())
        return;
    if (_terms->isMissing()) {
        bus().tell(ShowAgeGate{});
        return;
    }
    bus().tell(EnableReturnToLobby{.isEnabled = true, .suiteId = slot->suiteId});
    _navigation->goToScreen({_navigation->getCurrentScreenKey(), request.direction, request.slotId},
                            create<SlotMachineLoadingView>(slot, nextMessage(*slot)));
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
