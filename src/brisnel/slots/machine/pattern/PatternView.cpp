#include "brisnel/slots/machine/pattern/PatternView.h"

#include "brisnel/ui/Tint.h"
#include "platform/tween/Tween.h"

#include <cmath>

namespace brisnel {

void PatternView::drawLine(std::span<const Point> windows, const proto::PatternConfig& config, std::uint32_t color,
                           const std::string& gameLibrary) {
    if (windows.empty())
        return;
    const AssetReference segment(gameLibrary, "_Lines_Line");
    const AssetReference joint(gameLibrary, "_Joints_Line_Joint");
    const auto addPiece = [&](const AssetReference& piece, Point place) {
        auto made = _builder->build(piece);
        if (made) {
            made->setX(place.x);
            made->setY(place.y);
            tintPictures(*made, color);
            elementAsContainer()->addChild(*made);
        }
        return made;
    };
    // A segment is drawn from its origin to the right.
    const auto addSegment = [&](Point start, Point end) {
        const auto piece = addPiece(segment, start);
        if (!piece)
            return;
        piece->setWidth(std::hypot(end.x - start.x, end.y - start.y));
        piece->setRotation(std::atan2(end.y - start.y, end.x - start.x));
    };

    const Point first = windows.front();
    const Point last = windows.back();
    if (config.leadOffsetX != 0 || config.leadOffsetY != 0)
        addSegment({first.x + config.leadOffsetX, first.y + config.leadOffsetY}, first);
    for (std::size_t index = 1; index < windows.size(); ++index)
        addSegment(windows[index - 1], windows[index]);
    if (config.trailOffsetX != 0 || config.trailOffsetY != 0)
        addSegment(last, {last.x + config.trailOffsetX, last.y + config.trailOffsetY});
    for (const Point& window : windows)
        addPiece(joint, window);
    elementAsContainer()->flatten();
}

void PatternView::fadeIn(Callback<void()> onShown) {
    element()->setAlpha(0);
    show();
    fade(1, ease::sineOut, std::move(onShown));
}

void PatternView::fadeOut() {
    fade(0, ease::sineIn, bound(this, [this] { hide(); }));
}

void PatternView::fade(double alpha, Ease ease, Callback<void()> onComplete) {
    constexpr double fadeSeconds = 0.2;
    _fade = Tween::to(std::dynamic_pointer_cast<Object>(element()), fadeSeconds, {{"alpha", alpha}},
                      {.ease = ease, .onComplete = std::move(onComplete)});
}

void PatternView::setShown(bool isShown) {
    if (_fade)
        std::exchange(_fade, nullptr)->kill();
    element()->setAlpha(1);
    element()->setVisible(isShown);
}

void PatternView::dispose() {
    if (_fade)
        std::exchange(_fade, nullptr)->kill();
    Described::dispose();
}

} // namespace brisnel
