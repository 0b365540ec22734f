/*
 * Picks wins and has the machine's view show, hide or restart their patterns. When the
 * presentation is stopped, showing is skipped, but hiding and restarting still go ahead. The step
 * for the idle cycle reads no properties and uses the win it was constructed with.
 */
#include "brisnel/slots/action/PatternActions.h"

#include "brisnel/slots/machine/MachineModeView.h"
#include "platform/core/Find.h"
#include "sorbel/core/TextUtils.h"

namespace brisnel {

std::vector<const WinningCombination*> BasePatternAction::selectedWins() const {
    const std::string patterns = text("pattern");
    if (patterns.empty())
        return wins();
    const std::vector<std::string> ids = split(patterns);
    // Listed ids select from the whole spin, not just from this action's wins. With ids a and c,
    // wins of the patterns a, b, c, a leave a, c, a in that order.
    std::vector<const WinningCombination*> selected = allWinsOfSpin();
    std::erase_if(selected, [&](const auto* win) { return !findIn(ids, win->pattern->id); });
    return selected;
}

void PatternShowAction::start() {
    if (isStopped())
        return;
    const std::string animation = text("symbolAnimation");
    // Without an animation of its own the action uses the common win state, and
    // "symbolAnimationLooping" has no effect.
    const SymbolState::Ptr state =
        animation.empty() ? SymbolState::WIN
                          : std::make_shared<SymbolState>(SymbolState{animation, flag("symbolAnimationLooping", true)});
    for (const WinningCombination* const win : selectedWins())
        view().showPattern(*win, state, flag("showBoxes", true));
}

void PatternHideAction::start() {
    for (const WinningCombination* const win : selectedWins())
        view().hidePattern(*win);
}

void RestartPatternAction::start() {
    view().restartPatterns();
}

void SimpleShowHidePatternAction::start() {
    if (_kind == Kind::show)
        _view.showPattern(*_win);
    else if (_kind == Kind::hide)
        _view.hidePattern(*_win);
    else
        _view.restartPatterns();
}

} // namespace brisnel
