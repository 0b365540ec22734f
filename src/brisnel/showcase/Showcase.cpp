#include "brisnel/showcase/Showcase.h"

#include "platform/display/Rectangle.h"
#include "platform/display/TextField.h"

using namespace platform;

namespace brisnel {
namespace {

/// What every screen has room for, in units. A wider or higher one shows more at its edges.
constexpr double artWidth = 512;
constexpr double artHeight = 384;

} // namespace

Showcase::Showcase(const std::shared_ptr<NativeStage>& stage)
    : _displayList(create<DisplayList>([this] { return _root; }, stage,
                                       Rect{0, 0, stage->stageWidth(), stage->stageHeight()})) {}

void Showcase::onCreated() {
    _displayList->stage()->addEventListener(Stage::resize, bound<&Showcase::fillStage>(this));
    fillStage();
    build();
    _displayList->start();
}

void Showcase::fillStage() {
    const NativeStage& window = *_displayList->nativeStage();
    GpuStage& stage = *_displayList->stage();
    const double scale = std::min(window.stageWidth() / artWidth, window.stageHeight() / artHeight);
    stage.setViewport({0, 0, window.stageWidth(), window.stageHeight()});
    stage.setStageSize(window.stageWidth() / scale, window.stageHeight() / scale);
    _root->setPosition(stage.stageWidth() / 2, stage.stageHeight() / 2);
}

void Showcase::build() {
    const auto back = create<Rectangle>(600, 384, 0x202040);
    back->setPosition(-300, -192);
    _root->addChild(back);
    double y = -190;
    for (const double size : {8, 10, 12, 16, 24, 40}) {
        const auto text = create<TextField>(500, size * 1.4, "The quick brown fox, AVATAR 1,234.50 € Привет", "Verdana",
                                            size, 0xFFFFFF);
        text->setPosition(-250, y);
        text->setSingleLine(true);
        _root->addChild(text);
        y += size * 1.5;
    }
    const auto text = create<TextField>(
        200, 80, "Text that is too long for its line is broken between its words, and shrinks when it must.", "Verdana",
        14, 0xFFD040);
    text->setPosition(-250, 60);
    text->setHAlign("center");
    text->setAutoScale(true);
    _root->addChild(text);
}

} // namespace brisnel
