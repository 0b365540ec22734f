/*
 * Lays one black rectangle over what lies below and tweens its opacity. Taking touches and growing
 * dark are kept apart: block() takes the touches at once, while fadeTo() sets the darkness, at
 * once or over time. A level asked for before initialisation waits in _alpha until the rectangle
 * is made.
 */
#include "sorbel/display/view/CoverView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/element/NodeElement.h"

namespace sorbel {

CoverView::CoverView(std::string name, double alpha) : Described(std::move(name)), _alpha(alpha) {}

void CoverView::onInitialize() {
    constexpr std::uint32_t black = 0;
    _darkness = DisplayGlobalContext::elementFactory().createFilledDisplayElement(1, 1, black);
    _darkness->setAlpha(_alpha);
    addChildView(create<View>(_darkness));
    // Earlier resizes found no rectangle and did nothing, so it gets its size here.
    onStageResize();
}

void CoverView::block() {
    // Also from a finger that is still down.
    if (const auto* cover = dynamic_cast<const NodeElement*>(element().get()); cover && cover->displayObject())
        DisplayGlobalContext::screenManager().stage().touchInput().interruptBehind(*cover->displayObject());
    // Also when it was about to go.
    setAlpha(element()->isVisible() && _darkness ? _darkness->alpha() : 0);
    // Comes after the alpha is set, so that a hidden cover starts at 0 and doesn't flash up with
    // its old darkness.
    show();
    elementAsContainer()->setTouched(Touched::children);
}

void CoverView::fadeIn(double delaySeconds) {
    block();
    fadeTo(_fullAlpha, fadeSeconds, {.delay = delaySeconds});
}

void CoverView::fadeOut() {
    // The first fadeIn() goes to 0.7, one after a fadeOut() to 0.6.
    _fullAlpha = 0.6;
    elementAsContainer()->setTouched(Touched::nobody);
    fadeTo(0, fadeSeconds, {.onComplete = bound<&View::hide>(this)});
}

void CoverView::fadeTo(double alpha, double seconds, TweenOptions options) {
    _alpha = alpha;
    if (_darkness)
        Tween::to(_darkness, seconds, {{"alpha", alpha}}, std::move(options));
}

void CoverView::onStageResize() {
    if (!_darkness)
        return;
    const Rect& screen = DisplayGlobalContext::screenManager().viewport();
    _darkness->setX(screen.x);
    _darkness->setY(screen.y);
    _darkness->setWidth(screen.width);
    _darkness->setHeight(screen.height);
}

} // namespace sorbel
