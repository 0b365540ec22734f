#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"

namespace brisnel {

class TournamentWinDialogView;

/// Tells the player what tournaments have brought, one after the other: on a machine and in the lobby, as soon as the
/// server has decided.
class TournamentWins : public platform::Described<TournamentWins, platform::Object> {
public:
    TournamentWins();

    /// If there is something to tell. What is already on its way isn't told twice.
    void announce();
    bool areWaiting() const;

private:
    void onResults();

    std::weak_ptr<TournamentWinDialogView> _dialog;
    platform::Shared<PlayerTournamentHistoryModel> _history;
    platform::Shared<KillSwitchService> _switches;
    platform::Shared<DialogQueue> _dialogs;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};

} // namespace brisnel
