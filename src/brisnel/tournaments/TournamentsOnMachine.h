#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/tournaments/TournamentWins.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Takes the tournaments to the machine that the player is on: each has one of its own, for which every spin counts.
class TournamentsOnMachine : public Described<TournamentsOnMachine, Object> {
public:
    TournamentsOnMachine();

private:
    void onMachineEntered(const MachineEntered& event);
    void onSpinEnded(const SpinEnded& event);
    void onSequenceEnded(const SpinSequenceEnded& event);
    /// Who has won enough to be on the leaderboard may wonder what that is.
    void explainFirstRank(const std::string& slotId);

    Shared<Bus> _bus;
    Shared<KillSwitchService> _switches;
    Shared<PlayerTournamentModel> _player;
    Shared<PlayerStatsModel> _stats;
    Shared<TournamentWins> _wins;
};

} // namespace brisnel
