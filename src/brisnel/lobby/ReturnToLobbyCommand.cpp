#include "brisnel/lobby/ReturnToLobbyCommand.h"

namespace brisnel {

void ReturnToLobbyCommand::execute() {
    const std::string& machine = _navigation->getCurrentScreenKey();
    const proto::SuiteConfig* const suite = _catalogue->getSuiteForSlot(machine);
    if (suite && !_navigation->isChangingScreen())
        _navigation->onLeaveScreen(machine, suite->id);
}

} // namespace brisnel
