#include "sorbel/game/MainVitrelSprite.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/VitrelDisplayElementContainer.h"

namespace sorbel {

using platform::create;

void MainSpriteView::updateViewport() {
    _viewport = DisplayGlobalContext::screenManager().viewport();
    element()->setX(-_viewport.x);
    element()->setY(-_viewport.y);
}

void MainVitrelSprite::onCreated() {
    // The view holds its node, so it can't be this one.
    const auto content = create<Sprite>();
    addChild(content);
    _rootView = create<MainSpriteView>(create<VitrelDisplayElementContainer>(content));
}

} // namespace sorbel
