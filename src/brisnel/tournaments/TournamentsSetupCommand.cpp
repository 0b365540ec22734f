/*
 * Sets up the tournaments: shares the models and the announcer of results, starts the listener for
 * the machine, and connects the HUD, the button and the view that ShowTournaments opens.
 */
#include "brisnel/common/Features.h"
#include "brisnel/tournaments/TournamentsOnMachine.h"
#include "brisnel/tournaments/dialog/TournamentsView.h"
#include "brisnel/tournaments/hud/TournamentsHUDMediator.h"

namespace brisnel {

void TournamentsSetupCommand::execute() {
    share<TournamentsModel>();
    share<PlayerTournamentHistoryModel>();
    share<PlayerTournamentModel>();

    share<TournamentWins>();
    start<TournamentsOnMachine>();
    mediate<TournamentsHUDView, TournamentsHUDMediator>();

    addLayoutWord<TournamentsButtonView>("TournamentsButtonComponent");
    hearViews<ShowTournaments>();
    openOn<TournamentsView, ShowTournaments>();
}

} // namespace brisnel
