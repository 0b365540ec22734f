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
    commandMap().map<GoHomeCommand, PlayerReady>(CommandMap::Lasting::once);
    _screens->justUnloadScreen();
    // This isn't the way back from a machine, which may end with an advertisement.
    bus().tell(SetNextInterstitial{});
    bus().tell(AwaitPlayer{});
}

} // namespace brisnel
