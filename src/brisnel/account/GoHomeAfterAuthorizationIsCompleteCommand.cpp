#include "brisnel/account/GoHomeAfterAuthorizationIsCompleteCommand.h"

#include "brisnel/common/events/PlayerEvents.h"
#include "platform/context/CommandMap.h"
#include "sorbel/game/ScreenNavigationCommands.h"

namespace brisnel {

void GoHomeAfterAuthorizationIsCompleteCommand::execute() {
    // An earlier change of the account may still be waiting, which then is the same way home.
    commandMap().map<GoHomeCommand, PlayerLoaded>(CommandMap::Lasting::once);
    if (_session->state() == AuthStates::AUTHORIZED && _session->isAuthenticated() && !_session->isChangingAccount()) {
        bus().tell(AwaitPlayer{});
        return;
    }
    _views->exitCurrentScreen();
    if (!_session->isAuthenticationPending() && !_session->isChangingAccount())
        return;
    // Before the session service takes the answer, it still knows whether this account has played in this run. The
    // player of another one is loaded first.
    constexpr int beforeOthers = 100;
    const auto self = sharedFrom(this);
    bus().addOnce(
        SessionGiven::TYPE,
        [self] {
            if (self->_session->isAuthenticated())
                self->bus().tell(AwaitPlayer{});
        },
        beforeOthers);
}

} // namespace brisnel
