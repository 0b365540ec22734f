/*
 * Covers a change of screens with a cloth as large as the viewport. It waits above, comes down in
 * transitionIn and goes back up in transitionOut, after which the dialog closes.
 */
#include "brisnel/showcase/Curtain.h"

#include "platform/tween/Tween.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

using namespace platform;

namespace brisnel {
namespace {

const Rect& screen() {
    return sorbel::DisplayGlobalContext::screenManager().viewport();
}

} // namespace

void Curtain::onInitialize() {
    _cloth->setWidth(screen().width);
    _cloth->setHeight(screen().height);
    _cloth->setX(screen().x);
    _cloth->setY(-screen().height * 1.5);
    elementAsContainer()->addChild(*_cloth);
}

void Curtain::transitionIn(Callback<void()> callback) {
    // The callback runs once the cloth is down.
    moveTo(screen().y, std::move(callback));
}

void Curtain::transitionOut(Callback<void()> callback) {
    // Runs first, while the cloth still covers the screen.
    callback();
    moveTo(-screen().height * 1.5, bound<&Curtain::close>(this));
}

void Curtain::moveTo(double y, Callback<void()> onComplete) {
    Tween::to(_cloth, 0.4, {{"y", y}}, {.ease = ease::sineInOut, .onComplete = std::move(onComplete)});
}

} // namespace brisnel
