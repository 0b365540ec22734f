#include "brisnel/tournaments/TournamentWins.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"

namespace brisnel {

TournamentWins::TournamentWins() {
    const Shared<Bus> bus;
    bus->on<LobbyEntered>(bound<&TournamentWins::announce>(this));
    // The player may be looking at the results, and read them there.
    _history->updated.add(bound(this, [this] { after(0, bound<&TournamentWins::announceWhereItFits>(this)); }));
}

/// They don't interrupt a bonus game, nor the start.
void TournamentWins::announceWhereItFits() {
    const std::string& screen = _screens->getCurrentScreenKey();
    if (_stats->hasSuiteProgress(screen) || _stats->getSuiteForSlot(screen))
        announce();
}

bool TournamentWins::areWaiting() const {
    return _switches->tournamentsEnabled && _history->findUnclaimed();
}

void TournamentWins::countAsRead(FinishedTournamentModel& tournament) {
    if (tournament.isClaimed)
        return;
    _history->claim(tournament);
    // It still waits for its turn: as soon as it is seen, the tournament is claimed.
    if (const auto dialog = _dialog.lock(); dialog && _announced.get() == &tournament)
        dialog->dispose();
}

void TournamentWins::announce() {
    if (!areWaiting())
        return;
    const auto tournament = _history->findUnclaimed();
    if (!_dialog.expired() && _announced == tournament)
        return;
    _announced = tournament;
    std::shared_ptr<UIDialogView> dialog;
    if (tournament->hasPrize())
        dialog = create<TournamentWinDialogView>(tournament);
    else
        dialog = create<TournamentPlaceDialogView>(tournament);
    _dialog = dialog;
    _dialogs->show(DialogQueue::Place::tournamentWin, dialog);
}

} // namespace brisnel
