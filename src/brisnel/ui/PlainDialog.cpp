/*
 * Builds a dialog from plain shapes and texts when it is created, and puts itself on the stage.
 * The layout runs from the top down: title, text if there is one, then the buttons in the room
 * that is left.
 */
#include "brisnel/ui/PlainDialog.h"

#include "platform/display/DisplayList.h"
#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"

namespace brisnel {
namespace {

constexpr std::uint32_t groundColor = 0x13171A;
constexpr double margin = 28, gap = 10, titleHeight = 44, tallestButton = 56;

} // namespace

PlainDialog::PlainDialog(std::string title, std::string text, std::vector<Button> buttons)
    : _title(std::move(title)), _text(std::move(text)), _buttons(std::move(buttons)) {}

void PlainDialog::onCreated() {
    using namespace platform;
    using native::add;
    GpuStage& stage = *DisplayList::current()->stage();
    const double scale = native::scaleFor(stage);
    // The dialog is scaled as a whole, so its own units are those of the stage divided by the
    // scale. The ground then covers the stage exactly.
    const double width = stage.stageWidth() / scale;
    const double height = stage.stageHeight() / scale;
    const double inner = width - 2 * margin;
    setScaleX(scale);
    setScaleY(scale);
    add(*this, create<Rectangle>(width, height, groundColor), 0, 0);
    add(*this, native::makeCentredText(inner, titleHeight, _title, 26, Rectangle::white), margin, margin, "plainTitle");

    // The buttons share what the text leaves.
    const double top = margin + titleHeight + gap;
    const double textHeight = _text.empty() ? 0 : (height - top) / 2;
    if (!_text.empty())
        add(*this, native::makeCentredText(inner, textHeight, _text, 18, Rectangle::white), margin, top, "plainText");
    // With a height of 600 and a text, top is 82 and the text takes 259, which leaves 231. Two
    // buttons get 115.5 each and stop at 56; five get 46.2 each, are 36.2 high with the gap taken
    // off, and end at 572, the margin above the bottom.
    const double room = (height - top - textHeight - margin) / static_cast<double>(_buttons.size());
    const double buttonHeight = std::min(tallestButton, room - gap);
    for (std::size_t index = 0; index < _buttons.size(); ++index) {
        const auto& [label, onPressed] = _buttons[index];
        add(*this, native::makeButton(inner, buttonHeight, label, onPressed), margin,
            top + textHeight + gap + static_cast<double>(index) * (buttonHeight + gap),
            ("plainButton" + std::to_string(index)).c_str());
    }
    stage.addChild(sharedFrom(this));
}

} // namespace brisnel
