#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// The root of the view tree. Its origin lies where the game wants it on the screen: mostly in the middle.
class MainSpriteView : public platform::Described<MainSpriteView, View> {
public:
    using Described::Described;

protected:
    void onInitialize() override { onStageResize(); }
    platform::Rect findViewport() override;
};

/// The root of the display list, with the view tree in it.
class MainVitrelSprite : public platform::Described<MainVitrelSprite, platform::Sprite> {
public:
    const std::shared_ptr<View>& rootView() const { return _rootView; }

protected:
    void onCreated() override;

private:
    std::shared_ptr<View> _rootView;
};

} // namespace sorbel
