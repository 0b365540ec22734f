#pragma once

#include "platform/core/EventType.h"
#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// Shows the tournaments. From a machine, the player can't be sent to the one that is played there already.
struct ShowTournaments {
    static constexpr const char* TYPE = "TournamentsContextEvent_OpenTournamentsDialog";
    enum Tab { tournaments, history, about };
    std::string slotId = {};
    Tab tab = tournaments;
    std::string tournamentId = {};
};

/// The player doesn't go on with the tournament: on the way to the lobby, or to another account.
struct LeaveTournament : Named<"TournamentsContextEvent_LEAVE_ACTIVE_TOURNAMENT"> {};

/// The player has opened the list of prizes on a machine.
struct TournamentPrizesOpened : Named<"TournamentsHUDView_PRIZES_OPENED"> {};

/// From a gamble: while it holds, the player doesn't hear how tournaments go on.
struct SuppressTournamentUpdates {
    static constexpr const char* TYPE = "TournamentsContextEvent_SHOULD_SUPPRESS_UPDATES";
    bool shouldSuppress = false;
};

/// A gamble on that machine is over. Updates go on.
struct GambleDone {
    static constexpr const char* TYPE = "TournamentsContextEvent_HANDLE_GAMBLE_DONE";
    std::string slotId;
    /// What it has brought or cost, in hundredths of a coin.
    double balanceChange = 0;
};

/// What the bar of a tournament tells the machine that it is on, as events of the view tree.
struct TournamentsHUDViewEventTypes {
    /// It has unfolded to a `width`, or folded again, as `maxViewShown` says.
    static inline const EventType MAX_VIEW_SHOWN = "TournamentsHUDView_MAX_VIEW_SHOWN";
};

} // namespace brisnel
