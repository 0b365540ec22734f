#include "platform/facebook/FacebookSheet.h"

#include "platform/display/Image.h"
#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/facebook/Facebook.h"
#include "platform/files/Files.h"
#include "platform/runtime/Translation.h"

#include <fmt/format.h>

namespace platform {
namespace {

constexpr double questionWidth = 600, questionHeight = 500;

std::shared_ptr<Node> makePortrait(const std::string& person, double side) {
    const std::string file = files::read(files::applicationDirectory() / "facebook" / (person + ".png"));
    auto portrait = create<Image>(create<Texture>(Bitmap::decode(file)));
    portrait->setWidth(side);
    portrait->setHeight(side);
    return portrait;
}

void fillQuestion(Container& panel) {
    constexpr std::uint32_t barColor = 0x3F5E9E;
    constexpr double margin = 28, inner = questionWidth - 2 * margin, barHeight = 52, titleTop = 66, textTop = 116;
    constexpr double buttonHeight = 60, step = 70, bottom = questionHeight - margin - buttonHeight, choiceWidth = 340;
    const Facebook::Sheet& sheet = *Facebook::current()->sheet();

    native::add(panel, create<Rectangle>(questionWidth, barHeight, barColor), 0, 0);
    native::add(
        panel, native::makeCentredText(inner, barHeight, translated("Sample network of friends"), 20, Rectangle::white),
        margin, 0);
    native::add(panel, native::makeCentredText(inner, 46, sheet.title, 28), margin, titleTop, "facebookTitle");
    const double left = (questionWidth - choiceWidth) / 2;
    double y = bottom - step * static_cast<double>(sheet.choices.size());
    native::add(panel, native::makeCentredText(inner, y - textTop, sheet.text, 20), margin, textTop, "facebookText");
    for (std::size_t index = 0; index < sheet.choices.size(); ++index, y += step) {
        const Facebook::Choice& choice = sheet.choices[index];
        native::add(panel,
                    native::makeButton(choiceWidth, buttonHeight, choice.label,
                                       [index] { Facebook::current()->choose(index); }),
                    left, y, fmt::format("facebookChoice{}", index).c_str());
        if (!choice.person.empty())
            native::add(panel, makePortrait(choice.person, buttonHeight), left - buttonHeight, y);
    }
    native::add(
        panel,
        native::makeButton(choiceWidth, buttonHeight, translated("Cancel"), [] { Facebook::current()->cancel(); }),
        left, bottom, "facebookCancel");
}

} // namespace

std::shared_ptr<NativePanel> makeFacebookSheet(std::shared_ptr<NativeStage> stage) {
    return create<NativePanel>(std::move(stage),
                               NativePanel::Content{"facebookSheet", questionWidth, questionHeight, Facebook::changed,
                                                    [] { return Facebook::current() && Facebook::current()->sheet(); },
                                                    fillQuestion, [] { Facebook::current()->cancel(); }});
}

} // namespace platform
