#include "brisnel/tournaments/TournamentWins.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/tournaments/dialog/TournamentWinDialogView.h"

namespace brisnel {

TournamentWins::TournamentWins() {
    const platform::Shared<platform::Bus> bus;
    bus->addEventListener(LobbyEntered::TYPE, platform::bound<&TournamentWins::announce>(this));
    _history->updated.add(platform::bound<&TournamentWins::onResults>(this));
}

/// They don't interrupt a bonus game, nor the start.
void TournamentWins::onResults() {
    const std::string& screen = _screens->getCurrentScreenKey();
    if (_stats->hasSuiteProgress(screen) || _stats->getSuiteForSlot(screen))
        announce();
}

bool TournamentWins::areWaiting() const {
    return _switches->tournamentsEnabled && _history->findUnclaimed();
}

void TournamentWins::announce() {
    if (!areWaiting())
        return;
    const auto tournament = _history->findUnclaimed();
    const auto last = _dialog.lock();
    if (last && &last->tournament() == tournament.get())
        return;
    const auto dialog = platform::create<TournamentWinDialogView>(tournament);
    _dialog = dialog;
    _dialogs->show(DialogQueue::Place::tournamentWin, dialog);
}

} // namespace brisnel
