/*
 * Moves the grid behind its window by the way that the momentum controller gives for each tick.
 * The content is measured again only when the number of entries has changed. A tick with movement
 * or such a change also tells the listeners of the place.
 */
#include "brisnel/ui/ScrollingListView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <algorithm>

namespace brisnel {

void ScrollingListView::onInitialize() {
    _top = _layoutMenu->element()->y();
    _finger = element()->addGesture<PanGesture>(&Point::y);
    _momentum->follow(*_finger);
}

void ScrollingListView::scrollToTop() {
    _momentum->reset();
    _layoutMenu->element()->setY(_top);
    // Makes a list with entries count as changed on the next tick, so that its height is measured
    // again.
    _numEntries = 0;
}

void ScrollingListView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    // The finger's way is in pixels.
    const ScreenManager& screen = DisplayGlobalContext::screenManager();
    const Rect& seen = screen.viewport();
    const double way = _momentum->update(deltaMs) / screen.calculateScaleToFitStage(seen.width, seen.height);
    const bool hasChanged = std::exchange(_numEntries, _layoutMenu->numEntries()) != _layoutMenu->numEntries();
    if (hasChanged)
        _contentHeight = _layoutMenu->bounds().height;
    if (way == 0 && !hasChanged)
        return;
    // Content of 500 in a window of 300 can move up by 200. Shorter content makes lowest equal to
    // _top, and the list stays put.
    const double lowest = _top - std::max(0.0, _contentHeight - _window->clipRect().height);
    _layoutMenu->element()->setY(std::clamp(_layoutMenu->element()->y() + way, lowest, _top));
    tellPlace();
}

void ScrollingListView::tellPlace() {
    // At the end of that list, this tells 0.4 and 0.6.
    if (_contentHeight > 0)
        scrolled.dispatch((_top - _layoutMenu->element()->y()) / _contentHeight,
                          std::min(1.0, _window->clipRect().height / _contentHeight));
    else
        scrolled.dispatch(0, 1);
}

} // namespace brisnel
