#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// The root of the view tree. Its origin lies where the game wants it on the screen: mostly in the middle.
class MainSpriteView : public Described<MainSpriteView, View> {
public:
    using Described::Described;

protected:
    void onInitialize() override { onStageResize(); }
    Rect findViewport() override;
};

/// The root of the display list, with the view tree in it.
class MainVitrelSprite : public Described<MainVitrelSprite, Sprite> {
public:
    const std::shared_ptr<View>& rootView() const { return _rootView; }

protected:
    void onCreated() override;

private:
    std::shared_ptr<View> _rootView;
};

} // namespace sorbel
