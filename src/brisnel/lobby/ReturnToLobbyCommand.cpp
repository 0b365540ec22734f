#include "brisnel/lobby/ReturnToLobbyCommand.h"

#include "sorbel/game/ScreenNavigationEvents.h"

namespace brisnel {

void ReturnToLobbyCommand::execute() {
    const proto::SuiteConfig* const suite = _catalogue->getSuiteForSlot(_navigation->getCurrentScreenKey());
    if (!suite)
        return;
    _backKey.preventDefault();
    if (_views->dialogManager().numDialogs() > 0)
        _views->dialogManager().closeDialogInFront();
    else if (!_navigation->isChangingScreen())
        _navigation->onLeaveScreen(_navigation->getCurrentScreenKey(), suite->id);
}

} // namespace brisnel
