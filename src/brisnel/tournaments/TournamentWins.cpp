#include "brisnel/tournaments/TournamentWins.h"

#include "brisnel/tournaments/dialog/TournamentWinDialogView.h"

namespace brisnel {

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
