/*
 * Shows one panel at a time over a shaded stage and rebuilds it from its Content rather than
 * altering it. The changed signal leads to update(), which also covers and uncovers the touch
 * input; a resize leads to rebuild() alone, as that leaves the panel as wanted as it was.
 */
#include "platform/display/NativePanel.h"

#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"

namespace platform {

NativePanel::NativePanel(std::shared_ptr<NativeStage> stage, Content content)
    : _stage(std::move(stage)), _content(std::move(content)) {
    constexpr int beforeTheGame = 100;
    // Ahead of the game's own listeners, so that onKeyDown() can stop the key before it gets to
    // them.
    _stage->addEventListener(KeyEvent::keyDown, bound<&NativePanel::onKeyDown>(this), beforeTheGame);
    _content.changed.add(bound<&NativePanel::update>(this));
    _stage->addEventListener(Stage::resize, bound<&NativePanel::rebuild>(this));
}

void NativePanel::onKeyDown(KeyEvent& event) {
    if (!_shown)
        return;
    // For the back key this also makes dispatchEvent() answer false in NativeStage::pressBack(),
    // which would close the window otherwise.
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.keyCode() == KeyEvent::back)
        _content.onBackKey();
}

void NativePanel::update() {
    // Has to be read before rebuild() replaces _shown. Without it, a change while no panel was up
    // would uncover touches that this panel hadn't covered.
    const bool wasShown = _shown != nullptr;
    rebuild();
    if (_shown)
        _stage->touchInput().cover();
    else if (wasShown)
        _stage->touchInput().uncover();
}

void NativePanel::rebuild() {
    if (_shown)
        _shown->removeFromParent();
    _shown = _content.isWanted() ? build() : nullptr;
    if (_shown)
        _stage->addChild(_shown);
}

std::shared_ptr<Container> NativePanel::build() const {
    constexpr std::uint32_t shadeColor = 0x000000;
    constexpr double shadeAlpha = 0.6;
    const auto all = create<Sprite>();
    all->setName(_content.name);
    const auto shade = create<Rectangle>(_stage->stageWidth(), _stage->stageHeight(), shadeColor);
    shade->setAlpha(shadeAlpha);
    native::add(*all, shade, 0, 0);

    const auto panel = create<Sprite>();
    const double scale = native::scaleFor(*_stage);
    panel->setScaleX(scale);
    panel->setScaleY(scale);
    // On a stage of 1280 by 960 the scale is 1.5, so a panel of 560 by 300 takes up 840 by 450 and
    // starts at 220, 255.
    native::add(*all, panel, (_stage->stageWidth() - _content.width * scale) / 2,
                (_stage->stageHeight() - _content.height * scale) / 2);
    native::add(*panel, create<Rectangle>(_content.width, _content.height, native::panelColor), 0, 0);
    _content.fill(*panel);
    return all;
}

} // namespace platform
