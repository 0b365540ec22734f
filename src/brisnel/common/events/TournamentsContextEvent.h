#pragma once

#include "platform/core/Event.h"
#include "proto/Tournament.h"

namespace brisnel {

namespace TournamentsContextEvent {

/// Without data: the player is another one, whose history is yet to come.
inline constexpr const char* CLEAR_TOURNAMENT_HISTORY = "TournamentsContextEvent_ClearTournamentHistory";
inline constexpr const char* PROCESS_TOURNAMENTS_HISTORY = "TournamentsContextEvent_ProcessTournamentsHistory";

/// Shows the tournaments.
inline constexpr const char* OPEN_TOURNAMENTS_DIALOG = "TournamentsContextEvent_OpenTournamentsDialog";
// From a machine.
/// Shows the player what a tournament has brought, if that is still to be claimed.
inline constexpr const char* CHECK_UNCLAIMED_WINS = "TournamentsContextEvent_CheckUnclaimedWins";
/// The same during auto-spin, which then ends first.
inline constexpr const char* CHECK_CANCEL_AUTOSPIN = "TournamentsContextEvent_CHECK_CANCEL_AUTOSPIN";
/// The bar of the tournament of `slotId` has its place in `anchor`, an AnchorView.
inline constexpr const char* SHOW_SLOT_HUD = "TournamentsContextEvent_SHOW_SLOT_HUD";
/// Makes room for the reels.
inline constexpr const char* COLLAPSE_MORE_PANE = "TournamentsContextEvent_COLLAPSE_MORE_WINDOW";
/// A spin of `slotId` at `betAmount` has won `coinsWon`.
inline constexpr const char* HANDLE_SLOT_SPIN_DONE = "TournamentsContextEvent_HANDLE_SLOT_SPIN_DONE";
/// From a gamble: while `shouldSuppress` holds, the player doesn't hear how tournaments go on.
inline constexpr const char* SHOULD_SUPPRESS_UPDATES = "TournamentsContextEvent_SHOULD_SUPPRESS_UPDATES";
/// A gamble on `slotId` has ended, and has changed the player's coins by `balanceChange`. Updates go on.
inline constexpr const char* HANDLE_GAMBLE_DONE = "TournamentsContextEvent_HANDLE_GAMBLE_DONE";

} // namespace TournamentsContextEvent

/// What the bar of a tournament tells the machine that it is on, as events of the view tree.
struct TournamentsHUDViewEventTypes {
    /// It has unfolded to a `width`, or folded again, as `maxViewShown` says.
    static inline const platform::EventType MAX_VIEW_SHOWN = "TournamentsHUDView_MAX_VIEW_SHOWN";
};

/// The server told which tournaments the player has finished.
class TournamentHistoryEvent : public platform::Described<TournamentHistoryEvent, platform::Event> {
public:
    explicit TournamentHistoryEvent(std::vector<proto::FinishedTournament> history)
        : Described(TournamentsContextEvent::PROCESS_TOURNAMENTS_HISTORY), history(std::move(history)) {}

    const std::vector<proto::FinishedTournament> history;
};

} // namespace brisnel
