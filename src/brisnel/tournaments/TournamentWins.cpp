#include "brisnel/tournaments/TournamentWins.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"

namespace brisnel {

TournamentWins::TournamentWins() {
    const Shared<Bus> bus;
    bus->on<LobbyEntered>(bound(this, [this] {
        setAutoSpinOn(false);
        announce();
    }));
    // The player may be looking at the results, and read them there.
    _history->updated.add(bound(this, [this] { after(0, bound<&TournamentWins::announceWhereItFits>(this)); }));
}

/// They don't interrupt a bonus game, nor the start.
void TournamentWins::announceWhereItFits() {
    const std::string& screen = _screens->getCurrentScreenKey();
    if (_stats->hasSuiteProgress(screen) || _stats->getSuiteForSlot(screen))
        announce();
}

std::shared_ptr<FinishedTournamentModel> TournamentWins::next() const {
    using Result = PlayerTournamentHistoryModel::Result;
    return _switches->tournamentsEnabled ? _history->findUnclaimed(_isAutoSpinOn ? Result::prize : Result::any)
                                         : nullptr;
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
    const auto tournament = next();
    if (!tournament)
        return;
    if (!_dialog.expired() && _announced == tournament)
        return;
    if (tournament->id == _ended && tournament->rank > 0 && !tournament->hasPrize()) {
        _history->claim(*tournament);
        return announce();
    }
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
