#include "platform/display/NativePanel.h"

#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"

namespace platform {

NativePanel::NativePanel(std::shared_ptr<NativeStage> stage, Signal<>& changed, std::string name, double width,
                         double height)
    : _stage(std::move(stage)), _name(std::move(name)), _width(width), _height(height) {
    constexpr int beforeTheGame = 100;
    _stage->addEventListener(KeyEvent::keyDown, bound<&NativePanel::onKeyDown>(this), beforeTheGame);
    changed.add(bound<&NativePanel::update>(this));
    _stage->addEventListener(Stage::resize, bound<&NativePanel::update>(this));
}

void NativePanel::onKeyDown(KeyEvent& event) {
    if (!_shown)
        return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.keyCode() == KeyEvent::back)
        onBackKey();
}

void NativePanel::update() {
    if (_shown)
        _shown->removeFromParent();
    _shown = isWanted() ? build() : nullptr;
    if (_shown)
        _stage->addChild(_shown);
}

std::shared_ptr<Container> NativePanel::build() const {
    constexpr std::uint32_t shadeColor = 0x000000;
    constexpr double shadeAlpha = 0.6;
    const auto all = create<Sprite>();
    all->setName(_name);
    const auto shade = create<Rectangle>(_stage->stageWidth(), _stage->stageHeight(), shadeColor);
    shade->setAlpha(shadeAlpha);
    native::add(*all, shade, 0, 0);

    const auto panel = create<Sprite>();
    const double scale = native::scaleFor(*_stage);
    panel->setScaleX(scale);
    panel->setScaleY(scale);
    native::add(*all, panel, (_stage->stageWidth() - _width * scale) / 2,
                (_stage->stageHeight() - _height * scale) / 2);
    native::add(*panel, create<Rectangle>(_width, _height, native::panelColor), 0, 0);
    fill(*panel);
    return all;
}

} // namespace platform
