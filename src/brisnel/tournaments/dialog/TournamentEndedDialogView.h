/*
 * Declares the dialog for a tournament that is over, with one button for playing on and one that
 * leads to the history. It keeps the ids of slot and tournament, so that the request for the
 * history can carry them.
 */
#pragma once

#include "brisnel/tournaments/dialog/TournamentPopupView.h"

namespace brisnel {

/// The tournament that the player was in is over, and the next one comes.
class TournamentEndedDialogView : public Described<TournamentEndedDialogView, TournamentPopupView> {
public:
    TournamentEndedDialogView(std::string slotId, std::string tournamentId)
        : Described("ScreenTournamentEnd"), _slotId(std::move(slotId)), _tournamentId(std::move(tournamentId)) {}

    static void describe(Description<TournamentEndedDialogView>& dialog) {
        dialog.asset("element", {"popupsTournaments", "ScreenTournamentEnd"})
            .assets<&TournamentEndedDialogView::_btnKeepPlaying, &TournamentEndedDialogView::_btnHistory>();
    }

protected:
    // A derived dialog that overrides this has to call it, or neither button does anything.
    void onInitialize() override;

private:
    void showHistory();

    std::string _slotId;
    std::string _tournamentId;
    std::shared_ptr<UIButton> _btnKeepPlaying;
    std::shared_ptr<UIButton> _btnHistory;
};

} // namespace brisnel
