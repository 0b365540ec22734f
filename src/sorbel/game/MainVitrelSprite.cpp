#include "sorbel/game/MainVitrelSprite.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

namespace sorbel {

Rect MainSpriteView::findViewport() {
    const Rect& viewport = DisplayGlobalContext::screenManager().viewport();
    element()->setX(-viewport.x);
    element()->setY(-viewport.y);
    return viewport;
}

void MainVitrelSprite::onCreated() {
    // The view holds its node, so it can't be this one.
    const auto content = create<Sprite>();
    addChild(content);
    _rootView = create<MainSpriteView>(create<VitrelDisplayElementContainer>(content));
}

} // namespace sorbel
