/*
 * Shows one row of a leaderboard, either ranked with its points or with a message about the points
 * still missing. `update` and `setUnranked` both go through `showRank`, which switches between the
 * two and clears the badge. `coinUpdateAnimation` counts up to the score that `update` stored, so
 * `update` has to come first.
 */
#include "brisnel/tournaments/hud/TournamentsHUDPlayerInfoView.h"

#include "brisnel/common/NumberUtils.h"

namespace brisnel {

void TournamentsHUDPlayerInfoView::onInitialize() {
    _picture = create<PlayerPicture>(_anchorFriend);
    _points->textElement().setTextLocalizationEnabled(false);
    _spinner->startAnimation("idle", endless);
    showSpinner(false);
}

void TournamentsHUDPlayerInfoView::showRank(bool isRanked) {
    _tournRankMessage->setVisible(!isRanked);
    _rank->element()->setVisible(isRanked);
    _points->element()->setVisible(isRanked);
    _rankIndicator->clear();
}

void TournamentsHUDPlayerInfoView::update(std::uint32_t rank, std::int64_t points) {
    constexpr std::uint32_t badges = 3;
    showRank(true);
    _score = points;
    // Has to follow showRank(true), which shows the rank in any case. Rank 0 hides the number but
    // keeps the points.
    _rank->element()->setVisible(rank > 0);
    _rank->setText(std::to_string(rank));
    // A count that is still running could otherwise write over the new points.
    _points->cancelAnimation();
    _points->setText(BigNumberFormatter::format(static_cast<double>(points)));
    // Rank 4 and beyond keep the indicator empty, as showRank() has cleared it.
    if (rank >= 1 && rank <= badges)
        _rankIndicator->setAsset("tournamentsHud", "_RankIndicators_RankIndicator_" + std::to_string(rank));
}

void TournamentsHUDPlayerInfoView::setUnranked(std::int64_t missingPoints) {
    showRank(false);
    _tournRankMessage->setTextParameters(
        record({{"rankValue", BigNumberFormatter::format(static_cast<double>(missingPoints))}}));
}

void TournamentsHUDPlayerInfoView::playAnimation(double delay) {
    delayedCall(delay, bound(this, [this] { _content->playDisplayState("update"); }));
}

void TournamentsHUDPlayerInfoView::coinUpdateAnimation(std::int64_t oldScore) {
    constexpr std::int64_t shortened = 10'000;
    constexpr double seconds = 0.5;
    _pointEffect->playDisplayState("anim");
    // Only scores below 10,000 are counted up. Larger ones keep the text from update() and get
    // just the effect.
    if (_score >= shortened)
        return;
    _points->setCurrentValue(static_cast<double>(oldScore));
    _points->setNextValue(static_cast<double>(_score), seconds);
}

} // namespace brisnel
