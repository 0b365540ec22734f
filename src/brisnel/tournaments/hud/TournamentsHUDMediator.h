#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/tournaments/hud/TournamentsHUDView.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Joins the tournament of the machine, shows how it goes, and tells when it has ended.
class TournamentsHUDMediator : public Described<TournamentsHUDMediator, ViewMediator<TournamentsHUDView>> {
public:
    void onRegister() override;

private:
    void poll();
    void render();
    std::shared_ptr<TournamentEntryModel> findTournament() const;
    void showLeaderboard(const TournamentEntryModel& tournament);
    void showChanges(const TournamentLeaderboardModel::Entries& rows);
    void showProgress(const TournamentPlayerEntryModel& player, TournamentsHUDPlayerInfoView& shown);
    std::vector<std::shared_ptr<SlotModel>> slotsOf(const TournamentEntryModel& tournament) const;
    void goInactive();
    void onEnded();
    void onSpinStarted(const SpinStarted& event);
    void openTournaments();
    void goToMachine(const IDataEvent& event);

    bool _hasAppeared = false;
    /// Between two tournaments the bar makes room by itself.
    bool _isFoldedForNow = false;
    /// Those of the last update, whose ranks go on with the leaderboard, and the player as it was then.
    TournamentLeaderboardModel::Entries _previousRows;
    std::optional<TournamentPlayerEntryModel> _previousPlayer;

    Shared<TournamentsModel> _tournaments;
    Shared<PlayerTournamentModel> _player;
    Shared<PlayerStatsModel> _stats;
    Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
