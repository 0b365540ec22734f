/*
 * Draws the line of a pattern through the points of its windows, and fades it in and out. drawLine
 * adds the tinted pieces to the view's element; the fades then change only the alpha of that
 * element as a whole. Both run through fade, which keeps its tween in _fade, where setShown and
 * dispose can stop it.
 */
#include "brisnel/slots/machine/pattern/PatternView.h"

#include "brisnel/ui/Tint.h"
#include "platform/tween/Tween.h"

#include <charconv>
#include <cmath>
#include <iterator>

namespace brisnel {
namespace {

/// Of "line1" and so on. After the thirtieth they begin anew.
constexpr std::uint32_t colors[] = {
    0xD71918, 0x00CB15, 0x0A66CA, 0xFE980E, 0x990BCA, 0x0DE3FF, 0xADFF4D, 0xFDFE1F, 0xFF00F6, 0x23AC70,
    0xA26EEB, 0xEB73B9, 0x85FF6D, 0xFFC44C, 0xCA5F00, 0x0063AD, 0xB3007A, 0xFF7A5C, 0xFF8AB5, 0x0041D3,
    0xD02A65, 0xBED500, 0x5CFFEA, 0x0078A9, 0xFFE178, 0xA70C70, 0xD71918, 0xECECEC, 0xA80E11, 0x3B6300,
};
constexpr std::size_t mostLines = 50;

} // namespace

std::uint32_t getPatternColor(std::string_view patternId) {
    constexpr std::string_view prefix = "line";
    if (!patternId.starts_with(prefix))
        return 0;
    patternId.remove_prefix(prefix.size());
    std::size_t number = 0;
    const char* const end = patternId.data() + patternId.size();
    const auto read = std::from_chars(patternId.data(), end, number);
    // "line12x" stops at the x, short of the end, and so gives black.
    if (read.ptr != end || number < 1 || number > mostLines || patternId.starts_with('0'))
        return 0;
    // "line32" gives 31 % 30 = 1, the second colour.
    return colors[(number - 1) % std::size(colors)];
}

void PatternView::drawLine(std::span<const Point> windows, const proto::PatternConfig& config, std::uint32_t color,
                           const std::string& gameLibrary) {
    // front() and back() below need at least one window.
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
        // From (0, 0) to (30, 40) the piece becomes 50 wide and turns by about 0.93 radians. The
        // width is set before the turn, while it still runs along the piece.
        piece->setWidth(std::hypot(end.x - start.x, end.y - start.y));
        piece->setRotation(std::atan2(end.y - start.y, end.x - start.x));
    };

    const Point first = windows.front();
    const Point last = windows.back();
    // The offsets count from the first and the last window. Where both are 0 there is no end
    // piece, which would have no length. A single window gets only these ends and its joint.
    if (config.leadOffsetX != 0 || config.leadOffsetY != 0)
        addSegment({first.x + config.leadOffsetX, first.y + config.leadOffsetY}, first);
    for (std::size_t index = 1; index < windows.size(); ++index)
        addSegment(windows[index - 1], windows[index]);
    if (config.trailOffsetX != 0 || config.trailOffsetY != 0)
        addSegment(last, {last.x + config.trailOffsetX, last.y + config.trailOffsetY});
    // Joints come after all segments, to cover the places where these meet.
    for (const Point& window : windows)
        addPiece(joint, window);
    elementAsContainer()->flatten();
}

void PatternView::fadeIn(Callback<void()> onShown) {
    element()->setAlpha(0);
    show();
    fade(1, ease::sineOut, std::move(onShown));
}

// Hides the view only when the tween completes; hiding it at once would cut the fade off.
void PatternView::fadeOut() {
    fade(0, ease::sineIn, bound(this, [this] { hide(); }));
}

void PatternView::fade(double alpha, Ease ease, Callback<void()> onComplete) {
    constexpr double fadeSeconds = 0.2;
    _fade = Tween::to(element(), fadeSeconds, {{"alpha", alpha}}, {.ease = ease, .onComplete = std::move(onComplete)});
}

// Takes effect at once. A fade still running has to end first, or it would go on changing the
// alpha set here. The alpha returns to 1 even when hiding, so that no half-faded value stays
// behind.
void PatternView::setShown(bool isShown) {
    if (_fade)
        std::exchange(_fade, nullptr)->kill();
    element()->setAlpha(1);
    element()->setVisible(isShown);
}

void PatternView::dispose() {
    // The tween works on the element, so it ends before the base class disposes of the view.
    if (_fade)
        std::exchange(_fade, nullptr)->kill();
    Described::dispose();
}

} // namespace brisnel
