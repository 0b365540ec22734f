/*
 * Counts a label up to the experience won and lets a "+" amount float away when the landing has
 * ended. The value has to be set before animateSymbol, and is read again for the floating text.
 * Each part is optional, and what needs a missing one is left out.
 */
#include "brisnel/slots/machine/reel/symbol/XPSymbolView.h"

namespace brisnel {

void XPSymbolView::describe(Description<XPSymbolView>& symbol) {
    const auto optional = [](const char* name) { return AssetSource{.name = name, .isOptional = true}; };
    symbol.asset<&XPSymbolView::_label>(optional("text"))
        .asset<&XPSymbolView::_amount>(optional("txtXPAmt"))
        .asset<&XPSymbolView::_flipbook>(optional("animation"))
        .asset<&XPSymbolView::_moving>(optional("tweenable"))
        .asset<&XPSymbolView::_floating>(optional("componentXPFloat"));
}

void XPSymbolView::onInitialize() {
    if (_label) {
        _label->textElement().setSingleLine(true);
        // The count starts from zero when the symbol lands.
        _label->setCurrentValue(0);
    }
    if (_amount) {
        _amount->textElement().setSingleLine(true);
        // The field gets finished text such as "+250", which is not to be looked up as a text id.
        _amount->textElement().setTextLocalizationEnabled(false);
    }
}

void XPSymbolView::animateSymbol() {
    constexpr double rollSeconds = 0.2;
    constexpr double speed = 2;
    if (_label)
        _label->setNextValue(_xpValue, rollSeconds);
    if (_flipbook)
        _flipbook->startAnimation("landing", once, bound(this, [this] {
                                      showFloatingText();
                                      _flipbook->startAnimation("idle");
                                  }));
    if (_moving)
        _moving->playDisplayState("landing",
                                  bound(this,
                                        [this] {
                                            // With a flipbook, its own end shows the text; this
                                            // stands in for it only when there is none, so that
                                            // the text floats once. With neither part it doesn't
                                            // appear.
                                            if (!_flipbook)
                                                showFloatingText();
                                        }),
                                  1, speed);
    triggerNodeEvent("xp_win", "reel");
}

void XPSymbolView::showFloatingText() {
    if (!_floating || !_amount)
        return;
    // The field formats the number first, and its text is then read back to put the sign in front.
    _amount->textElement().setTextWithNumber(_xpValue);
    _amount->setText("+" + _amount->text());
    _floating->playDisplayState("anim");
}

} // namespace brisnel
