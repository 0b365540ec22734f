/*
 * Fills in the texts about a tournament without a prize, and claims the result once the dialog is
 * in front.
 */
#include "brisnel/tournaments/dialog/TournamentPlaceDialogView.h"

#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

void TournamentPlaceDialogView::onInitialize() {
    Described::onInitialize();
    // Rank 3 takes the tournament_place texts, rank 0 the tournament_late ones.
    const bool isRanked = _tournament->rank > 0;
    const auto words =
        record({{"rank", _tournament->rank}, {"tournament", TextLocalizer::current()->getText(_tournament->name)}});
    _title->setTextWithParameters(isRanked ? "tournament_place_title" : "tournament_late_title", words);
    _info->setTextWithParameters(isRanked ? "tournament_place_info" : "tournament_late_info", words);
}

void TournamentPlaceDialogView::onPlacedInFront() {
    // Until then the result stays unclaimed.
    _btnHistory->claim(*_tournament);
    Described::onPlacedInFront();
}

} // namespace brisnel
