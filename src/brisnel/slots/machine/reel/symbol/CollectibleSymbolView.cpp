/*
 * Flies a pack from its symbol to the collectibles button of the HUD. The pack becomes a child of
 * the button, plays "intro", then moves to the button's origin during "anim", and plays "outro" on
 * arrival. It stays with the button after that, until dispose takes it back.
 */
#include "brisnel/slots/machine/reel/symbol/CollectibleSymbolView.h"

#include "platform/tween/Tween.h"
#include "sorbel/display/view/ScreenUtils.h"
#include "sorbel/display/view/UIView.h"

namespace brisnel {

void CollectibleSymbolView::playLastSymbolWinAnimation() {
    const auto hud = UIView::getByName("TopHUDView");
    const auto button = hud && _componentLuckyPack ? std::dynamic_pointer_cast<IDisplayElementContainer>(
                                                         hud->element()->getChildElementByName("collectiblesButton"))
                                                   : nullptr;
    if (!button)
        return;
    // The symbol's origin in the button's coordinates. With no scaling, a symbol at (400, 300) and
    // a button at (900, 40) give a start of (-500, 260), and the flight ends at (0, 0).
    const Point place = ScreenUtils::globalToLocalCoords(ScreenUtils::localToGlobalCoords({}, *element()), *button);
    button->addChild(*_componentLuckyPack);
    _componentLuckyPack->setX(place.x);
    _componentLuckyPack->setY(place.y);
    _componentLuckyPack->setVisible(true);
    _componentLuckyPack->playDisplayState(
        "intro", bound(this, [this] {
            constexpr double seconds = 0.5;
            _componentLuckyPack->playDisplayState("anim");
            Tween::to(_componentLuckyPack, seconds, {{"x", 0}, {"y", 0}},
                      {.ease = ease::sineInOut, .onComplete = bound<&CollectibleSymbolView::onArrived>(this)});
        }));
}

void CollectibleSymbolView::onArrived() {
    triggerNodeEvent("collectibles_lucky_pack_to_hud", "collectibles");
    _componentLuckyPack->playDisplayState("outro");
}

/// The pack may still be with the button, which outlives the machine.
void CollectibleSymbolView::dispose() {
    // Only the first call takes the pack back. Its tweens end before that, so that none goes on
    // moving it.
    if (_componentLuckyPack && !isDisposed()) {
        Tween::killAllOf(*std::dynamic_pointer_cast<Object>(_componentLuckyPack));
        if (const auto home = elementAsContainer())
            home->addChild(*_componentLuckyPack);
    }
    Described::dispose();
}

} // namespace brisnel
