#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"

namespace brisnel {

/// Tells the player how tournaments have ended, one after the other: on a machine and in the lobby, as soon as the
/// server has decided.
class TournamentWins : public platform::Described<TournamentWins, platform::Object> {
public:
    TournamentWins();

    /// If there is something to tell. What is already on its way isn't told twice.
    void announce();
    bool areWaiting() const;

private:
    void announceWhereItFits();

    /// The last one, and the tournament that it is about.
    std::weak_ptr<sorbel::UIDialogView> _dialog;
    std::shared_ptr<FinishedTournamentModel> _announced;
    platform::Shared<PlayerTournamentHistoryModel> _history;
    platform::Shared<KillSwitchService> _switches;
    platform::Shared<DialogQueue> _dialogs;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};

} // namespace brisnel
