#pragma once

#include "platform/core/Event.h"
#include "proto/Tournament.h"

namespace brisnel {

namespace TournamentsContextEvent {

/// Without data: the player is another one, whose history is yet to come.
inline constexpr const char* CLEAR_TOURNAMENT_HISTORY = "TournamentsContextEvent_ClearTournamentHistory";
inline constexpr const char* PROCESS_TOURNAMENTS_HISTORY = "TournamentsContextEvent_ProcessTournamentsHistory";

} // namespace TournamentsContextEvent

/// The server told which tournaments the player has finished.
class TournamentHistoryEvent : public platform::Described<TournamentHistoryEvent, platform::Event> {
public:
    explicit TournamentHistoryEvent(std::vector<proto::FinishedTournament> history)
        : Described(TournamentsContextEvent::PROCESS_TOURNAMENTS_HISTORY), history(std::move(history)) {}

    const std::vector<proto::FinishedTournament> history;
};

} // namespace brisnel
