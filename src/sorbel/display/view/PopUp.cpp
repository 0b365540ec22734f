/*
 * Tweens scale and alpha together: two tweens in a row bring an element in, one takes it away.
 */
#include "sorbel/display/view/PopUp.h"

#include "platform/tween/Tween.h"
#include "sorbel/display/element/IDisplayElement.h"

namespace sorbel {

namespace {

std::vector<TweenValue> scaledTo(double scale) {
    return {{"scaleX", scale}, {"scaleY", scale}};
}

} // namespace

void popUp(const std::shared_ptr<IDisplayElement>& element, Callback<void()> onEnd, double firstScale) {
    constexpr double highestScale = 1.04;
    constexpr double riseSeconds = 0.16, settleSeconds = 0.08;
    element->setScale(firstScale);
    element->setAlpha(0);
    auto risen = scaledTo(highestScale);
    risen.emplace_back("alpha", 1);
    // By default the scale goes from 0.7 to 1.04 in 0.16 s, then to 1 in 0.08 s. The callback
    // holds the element for the second tween.
    Tween::to(element, riseSeconds, std::move(risen), {.onComplete = [element, onEnd = std::move(onEnd)] {
                  Tween::to(element, settleSeconds, scaledTo(1), {.onComplete = onEnd});
              }});
}

// Starts from the scale and alpha that the element has, and leaves it transparent at 0.8; hiding
// or disposing is up to onEnd.
void shrinkAway(const std::shared_ptr<IDisplayElement>& element, Callback<void()> onEnd) {
    constexpr double lastScale = 0.8;
    constexpr double seconds = 0.14;
    auto gone = scaledTo(lastScale);
    gone.emplace_back("alpha", 0);
    Tween::to(element, seconds, std::move(gone), {.onComplete = std::move(onEnd)});
}

} // namespace sorbel
