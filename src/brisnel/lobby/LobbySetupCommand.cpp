/*
 * Wires up the lobby: shares its models, joins views to their mediators and binds commands to the
 * events that start them. Nothing is shown or downloaded here; that begins when the events arrive.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/lobby/LobbySlotSelectedCommand.h"
#include "brisnel/lobby/MachineLobbyContentView.h"
#include "brisnel/lobby/MachineLobbyLoader.h"
#include "brisnel/lobby/MachineLobbyUIView.h"
#include "brisnel/lobby/SlotInfoDialogView.h"
#include "brisnel/lobby/SlotMachineLoadingView.h"

namespace brisnel {

void LobbySetupCommand::execute() {
    share<MachineLobbyModel>();
    share<SlotsDownloadingQueue>();
    share<TermOfServiceAcceptanceSetting>();
    nameClasses<MachineLobbyLoader, MachineLobbyContentView, MachineLobbyUIView>();
    mediate<MachineLobbyContentView, MachineLobbyContentMediator>();
    mediate<MachineLobbyUIView, MachineLobbyUIMediator>();
    mediate<SlotMachineLoadingView, SlotMachineLoadingMediator>();
    on<ProcessLobbyFriendsCommand, FindLobbyFriends>();
    on<InviteFriendsCommand, InviteFriends>();
    openOn<SlotInfoDialogView, ShowMachineInfo>();
    // Names no event, because the command brings its own, EnterMachine, through its CommandOn
    // base.
    on<LobbySlotSelectedCommand>();
    // Runs for each DownloadMachines, including the one told below whenever a machine has been
    // entered.
    on<SlotsDownloadingQueueCommand, DownloadMachines>();
    // The machine that the player wanted is there, so the others are no longer in its way.
    bus().on<MachineEntered>([&bus = bus()] { bus.tell(DownloadMachines{}); });
}

} // namespace brisnel
