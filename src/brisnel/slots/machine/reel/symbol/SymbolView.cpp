/*
 * Plays a symbol's states on two kinds of parts at once: flipbooks, and containers with display
 * states. setState starts both, and the end of a display state leads on to the next state, if
 * there is one. A symbol with neither container therefore stays in the state that it was given.
 * The frame is optional and is tinted each time that it is shown.
 */
#include "brisnel/slots/machine/reel/symbol/SymbolView.h"

#include "brisnel/ui/Tint.h"

namespace brisnel {

void FrameView::onInitialize() {
    for (const auto& flipbook : element()->getChildrenElementsByClass<IAnimatedDisplayElement>()) {
        flipbook->startAnimation("anim", endless);
        addTickHandler(flipbook);
    }
}

void FrameView::setColor(std::uint32_t color) {
    tintPictures(*element(), color);
}

SymbolView::SymbolView(const std::string& symbolLibrary, std::string gameLibrary, std::string symbolId, Frame frame)
    : Described(symbolLibrary, symbolId, symbolId), _gameLibrary(std::move(gameLibrary)),
      _hasFrame(frame == Frame::shown) {}

void SymbolView::describe(Description<SymbolView>& symbol) {
    symbol.asset<&SymbolView::_tweenable>({.isOptional = true}).asset<&SymbolView::_tweenable2>({.isOptional = true});
}

void SymbolView::onInitialize() {
    _flipbooks = element()->getChildrenElementsByClass<IAnimatedDisplayElement>(Search::descendants);
    for (const auto& flipbook : _flipbooks)
        addTickHandler(flipbook);
    for (const auto& moving : {_tweenable, _tweenable2})
        if (moving && !moving->setUpDisplayState("anim") && moving->setUpDisplayState("expand_up"))
            _isExpanding = true;
    // Has to follow the loop above, which finds out whether the symbol expands.
    if (_hasFrame && !_isExpanding) {
        _frame = create<FrameView>(_gameLibrary);
        addChildView(_frame, 0);
        _frame->hide();
    }
    setState(SymbolState::IDLE);
}

void SymbolView::setState(SymbolState::Ptr state) {
    // Comes before the comparison, so that a hidden symbol is seen again even when its state stays
    // the same.
    element()->setVisible(true);
    if (state == _state)
        return;
    _state = std::move(state);
    const std::string& animation = _state->animationName;
    const int times = _state->loopAnimation ? endless : once;
    for (const auto& flipbook : _flipbooks) {
        IAnimatedDisplayElement::AnimationCallback onComplete;
        // This state has no nextState, so each flipbook goes to "idle" by itself. _state remains
        // LANDING_NOLOOP, and setting it again starts nothing.
        if (_state == SymbolState::LANDING_NOLOOP)
            onComplete = [](IAnimatedDisplayElement& landed) { landed.startAnimation("idle"); };
        flipbook->startAnimation(animation, times, std::move(onComplete));
    }
    // The callback keeps the state that it was started for, as _state may be another one by then.
    // When both parts report the end, the second call finds the next state already set and changes
    // nothing.
    const SymbolState::Ptr played = _state;
    for (const auto& moving : {_tweenable, _tweenable2})
        if (moving)
            moving->playDisplayState(animation,
                                     bound(this,
                                           [this, played] {
                                               if (played->nextState)
                                                   setState(played->nextState);
                                           }),
                                     times);
}

void SymbolView::showFrame(std::uint32_t color) {
    if (!_frame)
        return;
    _frame->show();
    _frame->setColor(color);
}

void SymbolView::hideFrame() {
    if (_frame)
        _frame->hide();
}

} // namespace brisnel
