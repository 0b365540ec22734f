/*
 * Connects the buttons of the dialog about an ended tournament: one closes it, the other also asks
 * for the history, naming this tournament.
 */
#include "brisnel/tournaments/dialog/TournamentEndedDialogView.h"

#include "brisnel/common/events/TournamentEvents.h"

namespace brisnel {

void TournamentEndedDialogView::onInitialize() {
    Described::onInitialize();
    // Added first, so the back key closes the dialog too.
    addButton(*_btnKeepPlaying, bound<&TournamentEndedDialogView::close>(this));
    addButton(*_btnHistory, bound<&TournamentEndedDialogView::showHistory>(this));
}

void TournamentEndedDialogView::showHistory() {
    close();
    _bus->tell(ShowTournaments{_slotId, ShowTournaments::history, _tournamentId});
}

} // namespace brisnel
