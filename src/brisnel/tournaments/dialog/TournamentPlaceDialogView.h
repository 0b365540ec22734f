/*
 * Declares the dialog for a finished tournament that brought no prize. It takes over the buttons
 * of the dialog for an ended tournament, and adds a title and a text made from the result.
 */
#pragma once

#include "brisnel/tournaments/dialog/TournamentEndedDialogView.h"
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"

namespace brisnel {

/// Tells how a tournament has ended that has brought the player no prize.
class TournamentPlaceDialogView : public Described<TournamentPlaceDialogView, TournamentEndedDialogView> {
public:
    // The base is initialised before the member, so the id is read while the pointer hasn't been
    // moved yet.
    explicit TournamentPlaceDialogView(std::shared_ptr<FinishedTournamentModel> tournament)
        : Described("", tournament->id), _tournament(std::move(tournament)) {}

    static void describe(Description<TournamentPlaceDialogView>& dialog) {
        dialog.assets<&TournamentPlaceDialogView::_title, &TournamentPlaceDialogView::_info>();
    }

    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<FinishedTournamentModel> _tournament;
    std::shared_ptr<ITextDisplayElement> _title;
    std::shared_ptr<ITextDisplayElement> _info;
    Shared<PlayerTournamentHistoryModel> _btnHistory;
};

} // namespace brisnel
