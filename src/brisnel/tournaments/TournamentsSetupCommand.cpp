#include "brisnel/tournaments/TournamentsSetupCommand.h"

#include "brisnel/tournaments/RequestTournamentsCommand.h"
#include "brisnel/tournaments/TournamentsButtonView.h"
#include "brisnel/tournaments/TournamentsOnMachine.h"
#include "brisnel/tournaments/dialog/TournamentsView.h"
#include "brisnel/tournaments/hud/TournamentsHUDMediator.h"

namespace brisnel {

using Request = RestServiceCommandEvent;

void TournamentsSetupCommand::execute() {
    share<TournamentsModel>();
    share<PlayerTournamentHistoryModel>();
    share<PlayerTournamentModel>();
    on<RequestTournamentsCommand, Request>(Request::GET_TOURNAMENTS_BY_USER);
    on<RequestTournamentsCommand, Request>(Request::GET_TOURNAMENTS_ALL);
    on<RequestPlayerTournamentsHistoryCommand, Request>(Request::TOURNAMENT_HISTORY);

    share<TournamentWins>();
    start<TournamentsOnMachine>();
    mediate<TournamentsHUDView, TournamentsHUDMediator>();

    addLayoutWord<TournamentsButtonView>("TournamentsButtonComponent");
    hearViews<ShowTournaments>();
    openOn<TournamentsView, ShowTournaments>();
}

} // namespace brisnel
