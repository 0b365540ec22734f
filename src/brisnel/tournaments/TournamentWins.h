#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"

namespace brisnel {

/// Tells the player how tournaments have ended, one after the other: on a machine and in the lobby, as soon as the
/// server has decided.
class TournamentWins : public Described<TournamentWins, Object> {
public:
    TournamentWins();

    /// If there is something to tell. What is already on its way isn't told twice.
    void announce();
    bool areWaiting() const { return next() != nullptr; }
    /// Whoever lets the machine spin hears only of prizes, until that is over.
    void setAutoSpinOn(bool isOn) { _isAutoSpinOn = isOn; }
    /// The player has been told on the machine that it is over. Then only a prize is worth another dialog.
    void countAsEnded(const std::string& tournamentId) { _ended = tournamentId; }
    /// The player reads it in the list of results, and needn't be told any more.
    void countAsRead(FinishedTournamentModel& tournament);

private:
    void announceWhereItFits();
    /// The one to tell of; none when there is none.
    std::shared_ptr<FinishedTournamentModel> next() const;

    bool _isAutoSpinOn = false;
    /// The last tournament whose end the player has seen.
    std::string _ended;
    /// The last one, and the tournament that it is about.
    std::weak_ptr<UIDialogView> _dialog;
    std::shared_ptr<FinishedTournamentModel> _announced;
    Shared<PlayerTournamentHistoryModel> _history;
    Shared<KillSwitchService> _switches;
    Shared<DialogQueue> _dialogs;
    Shared<PlayerStatsModel> _stats;
    Shared<ScreenNavigationContext> _screens;
};

} // namespace brisnel
