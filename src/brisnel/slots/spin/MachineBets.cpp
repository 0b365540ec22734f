/*
 * Keeps the bet within what the player's level unlocks and coins can pay, and shows bet and
 * experience in the view. Level-ups recompute the highest level, which limits setLevel and steps.
 */
#include "brisnel/slots/spin/MachineBets.h"

namespace brisnel {

void MachineBets::onCreated() {
    XPModel& xp = *_stats->xp();
    xp.pointsUpdated.add(bound<&MachineBets::showXp>(this));
    xp.levelUpdated.add(bound<&MachineBets::onLevelUpdated>(this));
    // The listeners are already in place, so later updates still fill the view.
    if (!_stats->isInitialized())
        return;
    showXp();
    findHighestLevel();
}

void MachineBets::onLevelUpdated() {
    findHighestLevel();
    // No step, but the bet is taken through the new limit.
    change(0);
}

void MachineBets::showXp() {
    const XPModel& xp = *_stats->xp();
    if (const proto::XPLevelConfig* const level = _catalogue->getXPLevelConfig(xp.level()))
        _view.setPlayerXpProgress(xp, level->xpToNextLevel);
}

/// Each bet has a level from which on it can be chosen. The first that is still locked ends them.
void MachineBets::findHighestLevel() {
    const std::uint32_t playerLevel = _stats->xp()->level();
    _view.setPlayerXpLevel(playerLevel);
    _evaluator->setXpLevel(playerLevel);
    _highestLevel = 0;
    if (const proto::MachineModeDescription* const mode = _evaluator->model()) {
        const auto firstLocked = std::ranges::find_if(
            mode->betMultipliers, [playerLevel](const auto& bet) { return bet.level > playerLevel; });
        // With bets from levels 1, 5 and 10, a player at level 7 gets 2 allowed bets, so the
        // highest index is 1. If even the first is locked, it stays 0.
        const auto numAllowed = firstLocked - mode->betMultipliers.begin();
        _highestLevel = static_cast<std::uint32_t>(std::max<std::ptrdiff_t>(numAllowed - 1, 0));
    }
}

void MachineBets::setLevel(std::int64_t level) {
    // Clamped while still signed, so -1 becomes 0 instead of a huge number.
    _evaluator->setBetLevel(static_cast<std::uint32_t>(std::clamp<std::int64_t>(level, 0, _highestLevel)));
    show();
}

void MachineBets::show() {
    // A text element takes the same text only once, whatever was added to it.
    _view.betAmt().setText("");
    _view.betAmt().setCurrentValue(static_cast<double>(_evaluator->bet()));
}

void MachineBets::takePayable() {
    // Ends at the lowest bet even if that is too dear; applySpinCost then refuses.
    while (_wallet->coins() < static_cast<double>(_evaluator->bet()) && _evaluator->betLevel() > 0)
        change(-1);
}

MachineModeView::BetSteps MachineBets::steps() const {
    const std::uint32_t level = _evaluator->betLevel();
    return {.down = level > 0, .up = level != _highestLevel};
}

void MachineBets::tellNextLevel() const {
    const auto& bets = _evaluator->model()->betMultipliers;
    // Silent when no locked bet is left.
    if (!steps().up && _highestLevel + 1 < bets.size())
        _view.mrQuandrelCaptionView().showWithCaption("machine_next_bet",
                                                      record({{"level", bets[_highestLevel + 1].level}}));
}

} // namespace brisnel
