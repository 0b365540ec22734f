#include "brisnel/lobby/LobbySetupCommand.h"

#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/lobby/LobbySlotSelectedCommand.h"
#include "brisnel/lobby/MachineLobbyContentView.h"
#include "brisnel/lobby/MachineLobbyLoader.h"
#include "brisnel/lobby/ReturnToLobbyCommand.h"
#include "brisnel/lobby/SlotMachineLoadingView.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void LobbySetupCommand::execute() {
    share<MachineLobbyModel>();
    share<SlotsDownloadingQueue>();
    nameClasses<MachineLobbyLoader, MachineLobbyContentView>();
    mediate<MachineLobbyContentView, MachineLobbyContentMediator>();
    mediate<SlotMachineLoadingView, SlotMachineLoadingMediator>();
    on<LobbySlotSelectedCommand>(LobbyEvents::LOBBY_SELECTED_SLOT);
    on<ReturnToLobbyCommand>(sorbel::GameEvents::BACK_BUTTON);
    on<SlotsDownloadingQueueCommand>(SlotDownloadingQueueEvent::START_SLOT_DOWNLOADING_QUEUE);
}

} // namespace brisnel
