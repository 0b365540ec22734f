/*
 * Fills the dialog that celebrates a prize: rank and tournament in the text, the amount beside the
 * picture of its currency. The contents are set once, at initialisation, while the prize is
 * claimed when the dialog comes to the front. OK closes the dialog and has the next result
 * announced.
 */
#include "brisnel/tournaments/dialog/TournamentWinDialogView.h"

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {
namespace {

/// The prize, with the picture of its currency.
class TournamentWinResultsItemView : public Described<TournamentWinResultsItemView, View> {
public:
    // The name of the award picks the picture: "gems" would give "_Rewards_Rewards_gems".
    explicit TournamentWinResultsItemView(const FinishedTournamentModel& tournament)
        : _symbol(create<AssetReference>("popupsTournaments", "_Rewards_Rewards_" + tournament.award.name)),
          _amount(tournament.shownAmount()) {}

    static void describe(Description<TournamentWinResultsItemView>& item) {
        // The element below refers to this property by its name, so each entry can have a picture
        // of its own.
        item.property<&TournamentWinResultsItemView::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .asset<&TournamentWinResultsItemView::_text>({.name = "txt"});
    }

protected:
    void onInitialize() override { _text->setTextWithNumber(_amount); }

private:
    std::shared_ptr<AssetReference> _symbol;
    double _amount;
    std::shared_ptr<ITextDisplayElement> _text;
};

} // namespace

void TournamentWinDialogView::onInitialize() {
    // The base starts listening for the back key here.
    Described::onInitialize();
    _info->setTextWithParameters(
        "tournament_award_info",
        record({{"rank", _tournament->rank}, {"tournament", TextLocalizer::current()->getText(_tournament->name)}}));
    _awards->addEntry(create<TournamentWinResultsItemView>(*_tournament));
    // The first button added, so the back key goes on as well.
    addButton(*_okButton, bound<&TournamentWinDialogView::goOn>(this));
    addButton(*_fbshare, bound(this, [this] { _share->post(_tournament->result()); }));
    _share = create<FacebookShare>(_fbshare);
}

void TournamentWinDialogView::onPlacedInFront() {
    // Claimed on sight and not on OK, so goOn() can look for the next result.
    _history->claim(*_tournament);
    Described::onPlacedInFront();
    triggerNodeEvent("tournament_win", "view");
    _panelTournamentsAward->playDisplayState("idle", {}, endless);
}

void TournamentWinDialogView::goOn() {
    close();
    _wins->announce();
}

} // namespace brisnel
