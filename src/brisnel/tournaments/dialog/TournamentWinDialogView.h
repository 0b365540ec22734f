/*
 * Declares the dialog that celebrates a tournament's prize. It holds the result that it is about,
 * claims it through the history model, and has TournamentWins announce the next one. The popup
 * base looks after the back key.
 */
#pragma once

#include "brisnel/tournaments/TournamentWins.h"
#include "brisnel/tournaments/dialog/TournamentPopupView.h"
#include "brisnel/ui/FacebookShare.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// Celebrates what the player has won in a tournament. The prize is the player's as soon as the dialog is seen.
class TournamentWinDialogView : public Described<TournamentWinDialogView, TournamentPopupView> {
public:
    explicit TournamentWinDialogView(std::shared_ptr<FinishedTournamentModel> tournament)
        : Described("ScreenTournamentsAward"), _tournament(std::move(tournament)) {}

    static void describe(Description<TournamentWinDialogView>& dialog) {
        using Self = TournamentWinDialogView;
        // Parts that are called otherwise in the layout get their name here: _okButton is btn_ok,
        // _awards is layoutMenu.
        dialog.asset("element", {"popupsTournaments", "ScreenTournamentsAward"})
            .assets<&Self::_panelTournamentsAward>()
            .asset<&Self::_okButton>({.name = "btn_ok"})
            .assets<&Self::_fbshare>()
            .asset<&Self::_info>({.name = "award_info"})
            .asset<&Self::_awards>({.name = "layoutMenu"});
    }

    // Building the dialog claims nothing: that happens here.
    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    // What OK does, and the back key with it.
    void goOn();

    std::shared_ptr<FinishedTournamentModel> _tournament;
    // Made from _fbshare in onInitialize(), and null before that.
    std::shared_ptr<FacebookShare> _share;
    std::shared_ptr<IDisplayElementContainer> _panelTournamentsAward;
    std::shared_ptr<UIButton> _okButton;
    std::shared_ptr<UIButton> _fbshare;
    std::shared_ptr<ITextDisplayElement> _info;
    std::shared_ptr<UIGridView> _awards;
    Shared<PlayerTournamentHistoryModel> _history;
    Shared<TournamentWins> _wins;
};

} // namespace brisnel
