#include "brisnel/tournaments/dialog/TournamentEndedDialogView.h"

#include "brisnel/common/events/TournamentEvents.h"

namespace brisnel {

using platform::bound;

void TournamentEndedDialogView::onInitialize() {
    Described::onInitialize();
    addButton(_keepPlaying, bound(this, [this] { leave(); }));
    addButton(_history, bound<&TournamentEndedDialogView::showHistory>(this));
}

void TournamentEndedDialogView::showHistory() {
    leave(
        [bus = _bus, event = ShowTournaments{_slotId, ShowTournaments::history, _tournamentId}] { bus->tell(event); });
}

} // namespace brisnel
