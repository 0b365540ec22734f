/*
 * Runs the popups about the end of a tournament: one for the end itself, one for a place without a
 * prize and one for a prize. Their buttons are connected at the set-up, but the end is noted and a
 * result claimed only when the popup comes to the front. Leaving the prize by its OK button asks
 * the announcer for the next result, so that several follow one another.
 */
#include "brisnel/tournaments/dialog/TournamentPopups.h"

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "proto/Award.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/view/MadeOfSymbol.h"

namespace brisnel {
namespace {

/// The prize, with the picture of its currency. It counts up as the dialog comes, and stands a moment after that.
class TournamentWinResultsItemView : public Described<TournamentWinResultsItemView, MadeOfSymbol<View>> {
public:
    // Everything needed is read here, and no reference to the tournament is kept.
    explicit TournamentWinResultsItemView(const FinishedTournamentModel& tournament)
        : Described("popupsTournaments", "_Rewards_Rewards_" + tournament.award.name),
          _hundredths(tournament.shownAmount() * proto::coin) {}

    static void describe(Description<TournamentWinResultsItemView>& item) {
        item.asset<&TournamentWinResultsItemView::_text>({.name = "txt"});
    }

protected:
    void onInitialize() override {
        constexpr double seconds = 1.5;
        _text->setNextValue(_hundredths, seconds);
    }

private:
    double _hundredths;
    std::shared_ptr<CoinTextMeterView> _text;
};

} // namespace

void TournamentPopupView::addButton(UIButton& button, Callback<void()> onPressed) {
    // The first button gives the back key its action. It is copied here, before onPressed is moved
    // away below.
    if (!_onBackKey)
        _onBackKey = onPressed;
    button.clicked.add(std::move(onPressed));
}

void TournamentEndedDialogView::setUp() {
    addButton(*_btnKeepPlaying, bound<&TournamentEndedDialogView::close>(this));
    addButton(*_btnHistory, bound<&TournamentEndedDialogView::showHistory>(this));
    // With 0, the default, the text is left alone. With 120 it is replaced, and gets 120 as its
    // points.
    if (_missedPoints > 0)
        _info->setTextWithParameters("tournament_missed_info", record({{"points", _missedPoints}}));
}

void TournamentEndedDialogView::onPlacedInFront() {
    // Once this is noted, TournamentWins claims a ranked result of this tournament without a prize
    // silently, instead of opening another dialog for it.
    _wins->countAsEnded(_tournamentId);
    Described::onPlacedInFront();
}

void TournamentEndedDialogView::showHistory() {
    close();
    _bus->tell(ShowTournaments{_slotId, ShowTournaments::history, _tournamentId});
}

void TournamentPlaceDialogView::onInitialize() {
    // Rank 4 is told as a place, rank 0 with the tournament_late texts.
    const bool isRanked = _tournament->rank > 0;
    const auto words =
        record({{"rank", _tournament->rank}, {"tournament", TextLocalizer::current()->getText(_tournament->name)}});
    _title->setTextWithParameters(isRanked ? "tournament_place_title" : "tournament_late_title", words);
    _info->setTextWithParameters(isRanked ? "tournament_place_info" : "tournament_late_info", words);
}

void TournamentPlaceDialogView::onPlacedInFront() {
    _history->claim(*_tournament);
    Described::onPlacedInFront();
}

void TournamentWinDialogView::onInitialize() {
    // Added first, so the back key goes on to the next result as well.
    addButton(*_okButton, bound<&TournamentWinDialogView::goOn>(this));
    // _share is read when the button is pressed, and by then the line below has set it.
    addButton(*_fbshare, bound(this, [this] { _share->post(_tournament->result()); }));
    _share = create<FacebookShare>(_fbshare);
}

void TournamentWinDialogView::onPlacedInFront() {
    showPrize();
    _history->claim(*_tournament);
    Described::onPlacedInFront();
    triggerNodeEvent("tournament_win", "view");
    _panelTournamentsAward->playDisplayState("idle", {}, endless);
}

/// Until the dialog's turn has come, late points can still have changed it.
void TournamentWinDialogView::showPrize() {
    _info->setTextWithParameters(
        "tournament_award_info",
        record({{"rank", _tournament->rank}, {"tournament", TextLocalizer::current()->getText(_tournament->name)}}));
    // Without this, a dialog that comes to the front again would list its prize twice.
    _awards->removeAllEntries(UIGridView::Removed::dispose);
    _awards->addEntry(create<TournamentWinResultsItemView>(*_tournament));
}

void TournamentWinDialogView::goOn() {
    close();
    // This result was claimed when the dialog came to the front, so the next one is looked for
    // now.
    _wins->announce();
}

} // namespace brisnel
