/*
 * Shows a number between a prefix and a suffix, and rolls it by tweening the property
 * "currentValue", whose setter writes the text anew at each step.
 */
#include "sorbel/display/widget/TextMeterView.h"

#include "platform/tween/Tween.h"
#include "sorbel/core/TextLocalizer.h"

#include <algorithm>
#include <cmath>

namespace sorbel {

void TextMeterView::setCurrentValue(double value) {
    _currentValue = value;
    updateText();
}

void TextMeterView::setPrefix(std::string prefix) {
    _prefix = std::move(prefix);
    updateText();
}

void TextMeterView::setSuffix(std::string suffix) {
    _suffix = std::move(suffix);
    updateText();
}

void TextMeterView::setNextValue(double value, double seconds) {
    // The old roll has to end first, so that the distance below is measured from where it was
    // going.
    cancelAnimation();
    _targetValue = value;
    // At a speed of 100, going from 0 to 50 takes 0.5 seconds instead of 1, while 0 to 1000 still
    // takes 1, not 10.
    if (_rollingSpeed > 0)
        seconds = std::min(seconds, std::abs(value - _currentValue) / _rollingSpeed);
    Tween::to(this, seconds, {{"currentValue", value}}, {.onComplete = bound<&TextMeterView::onRollComplete>(this)});
}

void TextMeterView::cancelAnimation() {
    Tween::completeAllOf(*this);
}

std::string TextMeterView::format(double value) const {
    // The cast drops the fraction, so a roll up to 10 shows 9 at 9.9.
    return TextLocalizer::current()->getTextForInt(static_cast<std::int64_t>(value));
}

void TextMeterView::dispose() {
    // Killed, not completed, so that disposal doesn't take the roll to its end.
    Tween::killAllOf(*this);
    TextView::dispose();
}

} // namespace sorbel
