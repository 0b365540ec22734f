#pragma once

#include "brisnel/slots/action/WinCyclerActionBase.h"

namespace brisnel {

/// Shows or hides the patterns of its wins, or those whose ids its "pattern" lists.
class BasePatternAction : public Described<BasePatternAction, WinCyclerActionBase> {
protected:
    std::vector<const WinningCombination*> selectedWins() const;
};

/// "symbolAnimation" is what the symbols do, "symbolAnimationLooping" and "showBoxes" are on unless they are off.
class PatternShowAction : public Described<PatternShowAction, BasePatternAction> {
public:
    void start() override;
};

class PatternHideAction : public Described<PatternHideAction, BasePatternAction> {
public:
    void start() override;
};

/// Has the wins shown again and again, until the next spin.
class RestartPatternAction : public Described<RestartPatternAction, WinCyclerActionBase> {
public:
    void start() override;
};

/// A step of the cycle that shows the wins while nobody spins. Nothing but the next spin ends it.
class SimpleShowHidePatternAction : public Described<SimpleShowHidePatternAction, BaseAction> {
public:
    enum class Kind { show, hide, restart };

    /// The result has the win, which only a restart does without.
    SimpleShowHidePatternAction(MachineModeView& view, Kind kind, std::shared_ptr<const Result> result = nullptr,
                                const WinningCombination* win = nullptr, std::uint32_t durationMs = 0)
        : Described(durationMs), _view(view), _kind(kind), _result(std::move(result)), _win(win) {}

    void start() override;

private:
    MachineModeView& _view;
    Kind _kind;
    std::shared_ptr<const Result> _result;
    const WinningCombination* _win;
};

} // namespace brisnel
