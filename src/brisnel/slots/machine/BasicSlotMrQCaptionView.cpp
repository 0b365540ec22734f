/*
 * Lets a caption grow into view, keeps it for a time worked out from its text, and fades it out.
 * showWithCaption sets that time, and onTick counts it down.
 */
#include "brisnel/slots/machine/BasicSlotMrQCaptionView.h"

#include "platform/core/Utf8.h"
#include "platform/tween/Tween.h"

namespace brisnel {
namespace {

constexpr double transitionSeconds = 0.25;
constexpr std::int64_t transitionMs = 250;

// An ideograph counts as three letters: "Hi!" takes 300 ms, two ideographs take 600.
std::int64_t readingMs(std::string_view text) {
    constexpr std::int64_t letterMs = 100, ideographMs = 300;
    std::int64_t time = 0;
    for (const char32_t character : decodeUtf8(text))
        time += isIdeograph(character) ? ideographMs : letterMs;
    return time;
}

} // namespace

void BasicSlotMrQCaptionView::onInitialize() {
    _scale = element()->scaleX();
    _labelY = _label->element()->y();
    element()->setVisible(false);
}

void BasicSlotMrQCaptionView::showWithCaption(std::string_view text, std::shared_ptr<Record> parameters) {
    _label->textElement().setTextWithParameters(text, std::move(parameters));
    const bool isOneLine = _label->text().find('\n') == std::string::npos;
    // A single line moves down by a quarter of the label's height. It starts from the stored
    // place, so repeated captions do not drift.
    _label->element()->setY(_labelY + (isOneLine ? _label->element()->height() / 4 : 0));
    _timeLeft = readingMs(_label->text()) + transitionMs;
    // The fade of the last caption may have left this at 0.
    element()->setAlpha(1);
    element()->setScale(0);
    element()->setVisible(true);
    Tween::to(element(), transitionSeconds, {{"scaleX", _scale}, {"scaleY", _scale}}, {.ease = ease::backOut});
}

void BasicSlotMrQCaptionView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    if (_timeLeft <= 0)
        return;
    _timeLeft -= deltaMs;
    // Only the tick that reaches zero starts the fade; later ones return above.
    if (_timeLeft <= 0)
        Tween::to(element(), transitionSeconds, {{"alpha", 0}},
                  {.ease = ease::sineIn, .onComplete = bound(this, [this] { hide(); })});
}

} // namespace brisnel
