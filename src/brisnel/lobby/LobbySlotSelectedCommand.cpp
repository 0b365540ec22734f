/*
 * Checks a request to enter a machine, then changes to its screen behind a loading view with the
 * next of its texts. Missing terms end the request: the age gate is shown and nothing here resumes
 * it.
 */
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
    const std::string root = slot.id + "_loading_";
    // Text numbers start at 1. With three texts, the index is 4 after the third, and goes back to
    // 1 here.
    if (slot.loadingTextIndex > _texts->getTextIds(root).size())
        slot.loadingTextIndex = 1;
    return root + std::to_string(slot.loadingTextIndex++);
}

} // namespace brisnel
