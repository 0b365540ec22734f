#include "platform/display/NativeAlertPanel.h"

#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/extension/NativeAlert.h"

namespace platform {

using namespace native;

namespace {

constexpr std::uint32_t shadeColor = 0x000000;
constexpr double shadeAlpha = 0.6;

constexpr double width = 560, height = 300, margin = 28, titleHeight = 40, buttonWidth = 200, buttonHeight = 52;

} // namespace

NativeAlertPanel::NativeAlertPanel(std::shared_ptr<NativeStage> stage) : _stage(std::move(stage)) {
    NativeAlert::changed.add(bound<&NativeAlertPanel::update>(this));
    _stage->addEventListener(Stage::resize, bound<&NativeAlertPanel::update>(this));
}

void NativeAlertPanel::update() {
    if (_shown)
        _shown->removeFromParent();
    _shown = NativeAlert::visible() ? build() : nullptr;
    if (_shown)
        _stage->addChild(_shown);
}

std::shared_ptr<Container> NativeAlertPanel::build() const {
    const NativeAlert& alert = *NativeAlert::visible();
    const auto all = create<Sprite>();
    all->setName("nativeAlert");
    const auto shade = create<Rectangle>(_stage->stageWidth(), _stage->stageHeight(), shadeColor);
    shade->setAlpha(shadeAlpha);
    add(*all, shade, 0, 0);

    const auto panel = create<Sprite>();
    const double scale = scaleFor(*_stage);
    panel->setScaleX(scale);
    panel->setScaleY(scale);
    add(*all, panel, (_stage->stageWidth() - width * scale) / 2, (_stage->stageHeight() - height * scale) / 2);
    add(*panel, create<Rectangle>(width, height, panelColor), 0, 0);
    constexpr double inner = width - 2 * margin;
    add(*panel, makeCentredText(inner, titleHeight, alert.title(), 26), margin, margin, "nativeAlertTitle");
    add(*panel, makeCentredText(inner, height - titleHeight - buttonHeight - 3 * margin, alert.message(), 18), margin,
        margin + titleHeight, "nativeAlertMessage");

    const auto button = makeButton(buttonWidth, buttonHeight, alert.button(), [] { NativeAlert::visible()->press(); });
    add(*panel, button, (width - buttonWidth) / 2, height - buttonHeight - margin, "nativeAlertButton");
    return all;
}

} // namespace platform
