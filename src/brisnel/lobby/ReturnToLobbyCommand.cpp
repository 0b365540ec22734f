/*
 * Leaves the tournament and then the machine for the lobby of its suite, but does nothing when the
 * current screen belongs to no suite or is already changing.
 */
#include "brisnel/lobby/ReturnToLobbyCommand.h"

#include "brisnel/common/events/TournamentEvents.h"

namespace brisnel {

void ReturnToLobbyCommand::execute() {
    const std::string& machine = _navigation->getCurrentScreenKey();
    const proto::SuiteConfig* const suite = _catalogue->getSuiteForSlot(machine);
    if (!suite || _navigation->isChangingScreen())
        return;
    bus().dispatchEvent(sorbel::EventOf(LeaveTournament{}));
    _navigation->onLeaveScreen(machine, suite->id);
}

} // namespace brisnel
