/*
 * Works out anew, at each stage resize, where a view stands and how much room it has, from the
 * viewport of its parent view. The alignment moves the element and the viewport's origin, the
 * allocation sets the viewport's width and height, so both can serve one view. The parent's
 * viewport must be up to date by then; without a parent view nothing happens.
 */
#include "sorbel/display/widget/LayoutComponents.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

namespace sorbel {

namespace {

// A missing key is told apart from 0, which is a share of its own: the near edge, or no room at
// all.
std::optional<double> readShare(const Record& params, std::string_view key) {
    return params.has(key) ? std::optional(params.get(key).number()) : std::nullopt;
}

} // namespace

Rect withoutNotch(Rect room) {
    constexpr double longest = 2, notch = 31;
    const Rect& screen = DisplayGlobalContext::screenManager().viewport();
    // A room of 1000 on a screen of 1000 by 400 is cut, as 1000 > 800: x goes from 0 to 31 and the
    // width to 938. At 800 by 400 the screen is exactly twice as long as high, and nothing is cut.
    if (room.width >= screen.width && screen.width > longest * screen.height) {
        room.x += notch;
        room.width -= 2 * notch;
    }
    return room;
}

AlignmentByRegistrationComponent::AlignmentByRegistrationComponent(View& view, const Record& params)
    : _view(view), _horizontal(readShare(params, "layoutHAlignment")),
      _vertical(readShare(params, "layoutVAlignment")) {}

void AlignmentByRegistrationComponent::onStageResize() {
    if (!_view.parentView())
        return;
    const Rect& room = _view.parentView()->viewport();
    IDisplayElement& element = *_view.element();
    Rect viewport = _view.viewport();
    if (_horizontal) {
        // With that room, a share of 0 puts the view at 31 and 0.5 at 31 + 469 = 500. The viewport
        // then starts at 0 - 500 = -500: it is measured from the whole room, so it still reaches
        // under the notch.
        const Rect free = withoutNotch(room);
        element.setX(free.x + *_horizontal * free.width);
        viewport.x = room.x - element.x();
    }
    if (_vertical) {
        element.setY(room.y + *_vertical * room.height);
        viewport.y = room.y - element.y();
    }
    _view.setViewport(viewport);
}

PercentageSizeAllocationComponent::PercentageSizeAllocationComponent(View& view, const Record& params)
    : _view(view), _width(readShare(params, "widthAllocation")), _height(readShare(params, "heightAllocation")) {}

void PercentageSizeAllocationComponent::onStageResize() {
    if (!_view.parentView())
        return;
    const Rect& room = _view.parentView()->viewport();
    const Point designed = designedSize();
    Rect viewport = _view.viewport();
    viewport.width = _width ? *_width * withoutNotch(room).width : designed.x;
    viewport.height = _height ? *_height * room.height : designed.y;
    _view.setViewport(viewport);
}

// Taken from the placement and the symbol's box, so later changes to the element's scale don't
// count: a box of 50 placed at scale 2 gives 100. An element that lacks either gives its present
// size.
Point PercentageSizeAllocationComponent::designedSize() const {
    const IDisplayElement& element = *_view.element();
    const auto placed = element.instanceDescription();
    const auto symbol = element.description();
    if (!placed || !symbol)
        return {element.width(), element.height()};
    return {placed->placement.scaleX * symbol->box.width, placed->placement.scaleY * symbol->box.height};
}

} // namespace sorbel
