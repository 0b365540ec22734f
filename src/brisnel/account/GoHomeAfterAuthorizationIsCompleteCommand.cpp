#include "brisnel/account/GoHomeAfterAuthorizationIsCompleteCommand.h"

#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "platform/context/CommandMap.h"
#include "sorbel/game/ScreenNavigationCommands.h"

namespace brisnel {

void GoHomeAfterAuthorizationIsCompleteCommand::execute() {
    // The player is asked where to play on, and comes this way by the answer.
    if (_session->state() == AuthStates::PLAYED_ELSEWHERE)
        return;
    // An earlier change of the account may still be waiting, which then is the same way home.
    commandMap().map<GoHomeCommand, PlayerLoaded>(CommandMap::Lasting::once);
    _screens->justUnloadScreen();
    // This isn't the way back from a machine, which may end with an advertisement.
    bus().tell(SetNextInterstitial{});
    // Who stays the same needs no session for that. One who is being loaded comes by that alone.
    const bool isKnown = _session->isAuthenticated() || _session->state() == AuthStates::AUTHORIZED;
    if (isKnown && !_session->isChangingAccount())
        return bus().tell(AwaitPlayer{});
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
