/*
 * Fills the tournament bar over a slot machine: an unfolded pane with three player rows, a second
 * pane with the three best, the prizes and the other machines, and a button that stands in when
 * the bar is folded. The outer view decides which of these is visible and wires their buttons,
 * while the panes only show the models handed to them. Updates arrive repeatedly, so several
 * methods compare with what they showed last and return early. Whether a button works depends on
 * the pane mode, on the tournament being active, and on holds that are shared with other code.
 */
#include "brisnel/tournaments/hud/TournamentsHUDView.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/NumberUtils.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "platform/runtime/Timer.h"
#include "sorbel/display/view/PopUp.h"

#include <array>

namespace brisnel {
namespace {

/// With the sign of coins before it, as the font has it.
std::string prizeText(const proto::Award& prize) {
    return "@ " + amountText(prize);
}

/// A line of the prizes.
class TournamentsPrizeTableEntryView : public Described<TournamentsPrizeTableEntryView, View> {
public:
    explicit TournamentsPrizeTableEntryView(proto::Prize prize) : _prize(std::move(prize)) {}

    static void describe(Description<TournamentsPrizeTableEntryView>& entry) {
        entry.asset("element", {"tournamentsHud", "_Components_Component_Prize"})
            .assets<&TournamentsPrizeTableEntryView::_txtPlace>()
            .asset<&TournamentsPrizeTableEntryView::_amount>({.name = "txtPrize"});
    }

protected:
    void onInitialize() override {
        // A prize for ranks 1 to 1 takes the text for a single place. One for 4 to 10 takes the
        // text for a range, with highRank 4 and lowRank 10, as the better place is the smaller
        // number.
        const bool isForOne = *_prize.minRank == *_prize.maxRank;
        _txtPlace->setTextWithParameters(isForOne ? "tournaments_prizeTable_rank" : "tournaments_prizeTable_ranking",
                                         record({{"highRank", *_prize.minRank}, {"lowRank", *_prize.maxRank}}));
        // The amount is finished text and not the id of one, so it must not be looked up.
        _amount->setTextLocalizationEnabled(false);
        _amount->setText(prizeText(_prize.award));
    }

private:
    // A copy, so the line does not depend on the table it was built from.
    proto::Prize _prize;
    std::shared_ptr<ITextDisplayElement> _txtPlace;
    std::shared_ptr<ITextDisplayElement> _amount;
};

/// While it is there, the back key does nothing.
class TournamentsBackButtonBlockerView
    : public Described<TournamentsBackButtonBlockerView, UIContainerView, IViewBlocksAndroidBackButton> {};

} // namespace

// ---- The unfolded bar

void TournamentsMaxHUDView::describe(Description<TournamentsMaxHUDView>& pane) {
    using Self = TournamentsMaxHUDView;
    pane.assets<&Self::_backer, &Self::_btnMin, &Self::_btnMore, &Self::_btnTournaments>()
        .asset<&Self::_numPlayers>({.name = "txt_playersAmount"})
        .asset<&Self::_pool>({.name = "txt_prizeAmount"})
        .assets<&Self::_list>()
        .asset<&Self::_timer>({.name = "componentTimer"});
}

void TournamentsMaxHUDView::onInitialize() {
    constexpr int numRows = 3;
    _pool->textElement().setTextLocalizationEnabled(false);
    for (int row = 0; row < numRows; ++row)
        _list->addEntry(_rows.emplace_back(create<TournamentsHUDPlayerInfoView>()));
    // Matches the initial _isActive, because a first setActive(false) finds no change and plays
    // nothing.
    elementAsContainer()->playDisplayState("inactive");
}

// The exchange yields the former value, so calling this again with the same state does not restart
// the animation.
void TournamentsMaxHUDView::setActive(bool isActive) {
    if (std::exchange(_isActive, isActive) != isActive)
        elementAsContainer()->playDisplayState(isActive ? "active" : "inactive");
}

void TournamentsMaxHUDView::update(const TournamentEntryModel& tournament) {
    // The cast comes before the division, so that a part of a coin is not cut off before
    // formatting.
    _pool->setText(
        BigNumberFormatter::format(static_cast<double>(*tournament.prizeTable.cumulativePrizeTotal) / proto::coin));
    _numPlayers->setNextValue(tournament.numParticipants);
}

// Runs over the fixed rows, not over the entries: with two entries the third row is hidden, and
// entries beyond the last row are ignored. The caller therefore has to choose and order those that
// matter.
void TournamentsMaxHUDView::updateLeaderBoard(const Rows& rows) {
    for (std::size_t index = 0; index < _rows.size(); ++index) {
        TournamentsHUDPlayerInfoView& row = *_rows[index];
        row.element()->setVisible(index < rows.entries.size());
        if (index >= rows.entries.size())
            continue;
        const TournamentPlayerEntryModel& entry = *rows.entries[index];
        const bool isPlayer = entry.id == rows.playerId, hasEnough = entry.score >= rows.minimumScore;
        // With a minimum of 500, the player at 320 points reads that 180 are missing, while
        // somebody else at 320 is shown with rank 0, which means none. From 500 on, both get their
        // rank.
        if (hasEnough || !isPlayer)
            row.update(hasEnough ? entry.rank : 0, entry.score);
        else
            row.setUnranked(rows.minimumScore - entry.score);
        row.setIsPlayer(isPlayer);
        row.picture().show(entry.id, entry.externalId);
    }
}

// ---- What opens beside it

void TournamentsMoreHUDTopPlayerView::describe(Description<TournamentsMoreHUDTopPlayerView>& player) {
    using Self = TournamentsMoreHUDTopPlayerView;
    player.asset<&Self::_name>({.name = "txtName", .isExtra = true})
        .asset<&Self::_score>({.name = "txtScoreAmount"})
        .asset<&Self::_prize>({.name = "txtPrizeAmount"})
        .assets<&Self::_rankIndicator, &Self::_anchorFriend>();
}

void TournamentsMoreHUDTopPlayerView::onInitialize() {
    // The picture is not among the described parts. It is made here because it needs the anchor,
    // which is.
    _picture = create<PlayerPicture>(_anchorFriend);
    for (const auto& text : {_name, _prize})
        text->setTextLocalizationEnabled(false);
}

void TournamentsMoreHUDTopPlayerView::show(const TournamentPlayerEntryModel& player, std::size_t place,
                                           const std::string& prize) {
    constexpr std::uint32_t badges = 3;
    // Between two answers of the server, ranks can be shared or missing.
    const bool hasBadge = player.rank >= 1 && player.rank <= badges;
    // No prize removes a medal left from an earlier update. Otherwise a rank from 1 to 3 picks it,
    // so two players who share rank 1 get the same one. For a rank such as 0 or 7 the zero-based
    // place steps in: place 2 gives medal 3.
    if (prize.empty())
        _rankIndicator->clear();
    else
        _rankIndicator->setAsset("tournamentsHud",
                                 "_RankIndicators_RankIndicator_" + std::to_string(hasBadge ? player.rank : place + 1));
    _score->setTextWithInt(player.score);
    _prize->setText(prize);
    _picture->show(player.id, player.externalId);
    showName(player.externalId);
    // Named with its class because the overload above hides it. updateTopPlayers() hides all three
    // winners first, and this brings back those that have a player.
    View::show();
}

// The name arrives later, through the fetcher. An unchanged id returns at once, so repeated
// updates do not fetch again. For a new id the old name is cleared first, or it would stand beside
// the new player's picture until the answer comes.
void TournamentsMoreHUDTopPlayerView::showName(const std::string& facebookId) {
    if (std::exchange(_facebookId, facebookId) == facebookId)
        return;
    _name->setText("");
    _profile = facebookId.empty()
                   ? nullptr
                   : create<FacebookDataFetcher>(
                         Shared<BuildConfigModel>()->facebookProfileUrl(facebookId),
                         bound(this, [this](const std::string& firstName) { _name->setText(nameInRow(firstName)); }));
}

void TournamentsMoreHUDView::describe(Description<TournamentsMoreHUDView>& pane) {
    using Self = TournamentsMoreHUDView;
    pane.assets<&Self::_btnClose, &Self::_btnTournaments>()
        .asset<&Self::_slots>({.name = "layoutSlotsSelection"})
        .assets<&Self::_txtSwitchGame, &Self::_winner1, &Self::_winner2, &Self::_winner3>()
        .asset<&Self::_prizes>({.name = "SwiperPrizes"})
        .assets<&Self::_slider>();
}

void TournamentsMoreHUDView::onInitialize() {
    for (const auto& winner : {_winner1, _winner2, _winner3})
        winner->hide();
    // Measured before the slider is first moved. showPlace() reckons from this, since reading the
    // slider itself would add each move to the one before.
    _track = {_slider->x(), _slider->y(), _slider->width(), _slider->height()};
    _prizes->scrolled.add(bound<&TournamentsMoreHUDView::showPlace>(this));
}

// Both values are fractions of the track. With a track at y 40 and 200 high, position 0.25 and
// share 0.5 put the slider at 90 with a height of 100. From a share of 1 on it would fill the
// track, so it is hidden.
void TournamentsMoreHUDView::showPlace(double position, double share) {
    _slider->setVisible(share < 1);
    _slider->setY(_track.y + _track.height * position);
    _slider->setHeight(_track.height * share);
}

// The buttons are built once for each change of tournament; slots and place are read only then.
void TournamentsMoreHUDView::populateSlotButtons(const std::vector<std::shared_ptr<SlotModel>>& slots,
                                                 const std::string& tournamentId, const TournamentPlace& place) {
    if (std::exchange(_tournamentOfButtons, tournamentId) == tournamentId)
        return;
    _slots->removeAllEntries(UIGridView::Removed::dispose);
    for (const auto& slot : slots)
        if (slot->id != place.slotId)
            _slots->addEntry(create<TournamentsSlotButtonEntryView>("tournamentsHud", slot, tournamentId, place));
    // The count includes the machine the player is on, which got no button: two machines give one
    // button and the text.
    _txtSwitchGame->setVisible(slots.size() > 1);
}

void TournamentsMoreHUDView::updateTopPlayers(const TournamentEntryModel& tournament) {
    const auto players = tournament.freshestLeaderboard()->getTopThreePlayers();
    const std::array winners{_winner1, _winner2, _winner3};
    // Hardly anybody is in a tournament that has just begun.
    for (const auto& winner : winners)
        winner->hide();
    // The winners are indexed by place without a check, so there must be no more than three
    // players.
    for (std::size_t place = 0; place < players.size(); ++place) {
        const bool hasEnough = players[place]->score >= tournament.minimumScoreToWin;
        // Being among the three best is not enough: below the minimum score the prize stays empty,
        // and show() then drops the medal, too. Places are counted from 0 here, but from 1 in the
        // prize table.
        const auto* const prize = hasEnough ? tournament.prizeTable.prizeOf(place + 1) : nullptr;
        winners[place]->show(*players[place], place, prize ? prizeText(*prize) : "");
    }
}

/// Most updates change nothing here.
void TournamentsMoreHUDView::setPrizeList(const proto::PrizeTable& prizes) {
    // Returning here also keeps the place to which the player has scrolled, which is reset below.
    if (_shownPrizes == prizes.prizes)
        return;
    _shownPrizes = prizes.prizes;
    _prizes->list().removeAllEntries(UIGridView::Removed::dispose);
    _prizes->scrollToTop();
    for (const proto::Prize& prize : prizes.prizes)
        _prizes->list().addEntry(create<TournamentsPrizeTableEntryView>(prize));
}

// Plays on all three, including those that are hidden for want of a player.
void TournamentsMoreHUDView::playIntro() {
    for (const auto& winner : {_winner1, _winner2, _winner3})
        winner->elementAsContainer()->playDisplayState("intro");
}

// ---- The whole

void TournamentsHUDView::describe(Description<TournamentsHUDView>& hud) {
    hud.asset("element", {"tournamentsHud", "tournaments_HUD", "tournaments"})
        .assets<&TournamentsHUDView::_btnMax>()
        .asset<&TournamentsHUDView::_maxView>({.name = "Max_HUD"})
        .asset<&TournamentsHUDView::_moreView>({.name = "More"});
}

void TournamentsHUDView::onInitialize() {
    hide();
    _btnMax->hide();
    _moreView->hide();
    _btnMax->clicked.add(bound<&TournamentsHUDView::showMaxView>(this));
    _maxView->minButton().clicked.add(bound<&TournamentsHUDView::showMinView>(this));
    // This button opens and closes the pane, whereas the pane's own button only closes it.
    _maxView->moreButton().clicked.add(bound(this, [this] { showMoreView(!_isMoreShown); }));
    _moreView->closeButton().clicked.add(bound(this, [this] { showMoreView(false); }));
    _holds->changed.add(bound<&TournamentsHUDView::enableFreeButtons>(this));
    // The signal only tells of later changes, so the first state has to be set here.
    enableFreeButtons();
}

void TournamentsHUDView::appear() {
    show();
    showMaxView();
}

void TournamentsHUDView::setActive(bool isActive) {
    // Has to come before enableFreeButtons(), which reads this state for the button of the second
    // pane.
    _maxView->setActive(isActive);
    if (!isActive)
        showMoreView(false);
    enableFreeButtons();
}

/// What changes the room of the reels, or opens over them, waits with the bar over all screens.
void TournamentsHUDView::enableFreeButtons() {
    const auto enable = [this](UIButton& button, bool isUsed) {
        button.setEnabled(isUsed && _holds->isFree(button.name()));
    };
    enable(*_btnMax, true);
    // With Panes::maxOnly this button and the next stay disabled whatever the holds say.
    enable(_maxView->minButton(), _panes == Panes::all);
    enable(_maxView->moreButton(), _panes == Panes::all && _maxView->isActive());
}

void TournamentsHUDView::showMinView() {
    _maxView->hide();
    _btnMax->show();
    tellWidth();
}

void TournamentsHUDView::showMaxView() {
    _btnMax->hide();
    _maxView->show();
    tellWidth();
}

// Called after the visibility has changed, so that the event carries the new state. The width is
// read from the unfolded bar in both cases, and maxViewShown tells whether that bar is showing.
void TournamentsHUDView::tellWidth() {
    triggerEvent(TournamentsHUDViewEventTypes::MAX_VIEW_SHOWN,
                 record({{"maxViewShown", _maxView->element()->isVisible()}, {"width", _maxView->width()}}));
}

void TournamentsHUDView::showMoreView(bool isShown) {
    // Lets setActive(false) ask for closing each time without shrinking a pane that is already
    // closed.
    if (std::exchange(_isMoreShown, isShown) == isShown)
        return;
    // The pane hangs on the unfolded bar.
    _maxView->minButton().element()->setVisible(!isShown);
    // Hiding is left to the callback, as a pane hidden at once could not be seen to shrink.
    if (!isShown)
        return shrinkAway(_moreView->element(), bound<&View::hide>(_moreView.get()));
    _moreView->show();
    popUp(_moreView->element());
    _moreView->playIntro();
}

void TournamentsHUDView::setBlockBackButton() {
    constexpr double whileDialogComes = 1000;
    const auto blocker = create<TournamentsBackButtonBlockerView>();
    addChildView(blocker);
    // Each call has its own blocker, and the callback removes just that one: after two calls 400
    // ms apart, the second blocker stays until 1.4 seconds after the first call.
    after(whileDialogComes, bound(this, [this, blocker] { removeChildView(*blocker); }));
}

} // namespace brisnel
