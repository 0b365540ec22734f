#include "brisnel/common/screens/FadingTransitionView.h"

#include "platform/tween/Tween.h"

namespace brisnel {
namespace {

constexpr double fadeSeconds = 0.2;

} // namespace

void FadingTransitionView::transitionIn(Callback<void()> callback) {
    element()->setAlpha(0);
    Tween::to(element(), fadeSeconds, {{"alpha", 1}}, {.onComplete = std::move(callback)});
}

void FadingTransitionView::transitionOut(Callback<void()> callback) {
    callback();
    // The veil that lies below every dialog would stay until the end.
    _views->dialogManager().setCoverViewAlpha(0);
    Tween::to(element(), fadeSeconds, {{"alpha", 0}}, {.onComplete = bound<&FadingTransitionView::close>(this)});
}

} // namespace brisnel
