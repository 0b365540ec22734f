/*
 * Shows one piece of content in a container, scaled and aligned by an AnchorFit. Symbols and
 * elements are shown at once through setDisplayElement, while a view waits in _awaitedView until
 * it is initialised and only then replaces what is there. Clearing lets go of the shown view, the
 * awaited view, the content and the reference together. Other code may move a shown view
 * elsewhere, so _view is checked against its parent before it is fitted or let go.
 */
#include "sorbel/display/widget/AnchorView.h"

#include "platform/context/Injector.h"
#include "platform/core/Log.h"
#include "sorbel/display/element/DisplayElementUtils.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"
#include "sorbel/display/view/ScreenUtils.h"
#include "sorbel/display/view/ViewEvents.h"

#include <limits>

namespace sorbel {

namespace {

AnchorFit readFit(const Record& params) {
    return {params.get("anchorWidth").number(),
            params.get("anchorHeight").number(),
            {params.get("anchorHAlignment").number(), params.get("anchorVAlignment").number()},
            params.get("anchorRestrictMaxScale").boolean(),
            params.get("anchorAlignDisplayObject").boolean(true)};
}

/// An element that shows nothing has no edges to align.
double share(double part, double whole) {
    return whole == 0 ? 0 : part / whole;
}

} // namespace

AnchorView::AnchorView(std::shared_ptr<IDisplayElementContainer> element) : AnchorView(std::move(element), {}) {
    // Without settings the default fit stays: no scaling, and the content's left and top edges at
    // the anchor's origin.
    if (const auto params = layoutParams())
        _fit = readFit(*params);
}

AnchorView::AnchorView(std::shared_ptr<IDisplayElementContainer> element, AnchorFit fit)
    : Described(element), _fit(fit) {
    removeAllChildren(*element);
}

void AnchorView::setAssetByReference(std::shared_ptr<const AssetReference> reference) {
    if (reference && _reference && reference->equals(*_reference))
        return;
    const auto element = reference ? Injector::current().get<VitrelDisplayObjectBuilder>()->build(*reference) : nullptr;
    if (element)
        setDisplayElement(element);
    // Set only after setDisplayElement, whose clear empties _reference. It is kept after a failed
    // build too, which is what stops the next call for the same symbol.
    if (reference)
        _reference = std::move(reference);
    if (element)
        triggerEvent(UIViewEvents::ANCHOR_LOAD_COMPLETE, record({{"element", element}}));
    else
        triggerEvent(UIViewEvents::ANCHOR_LOAD_FAILED);
}

void AnchorView::setDisplayElement(std::shared_ptr<IDisplayElement> element) {
    // Clearing comes before the check, so handing over nothing still empties the anchor. A view
    // that was shown is disposed of here.
    clear();
    if (!element) {
        logError("Handed an empty display object to the anchor");
        return;
    }
    _content = std::move(element);
    if (!_content->parent())
        elementAsContainer()->addChild(*_content);
    fitContent();
}

void AnchorView::setView(std::shared_ptr<View> view, FormerView former) {
    if (!view) {
        clear(former);
        return;
    }
    stopAwaiting();
    // Both members are set before the callbacks are registered, because hostAwaitedView reads
    // them.
    _awaitedView = std::move(view);
    _former = former;
    _awaitedView->callWhenInitialized(bound<&AnchorView::hostAwaitedView>(this),
                                      bound<&AnchorView::onAwaitedViewFailed>(this));
}

// Gives back the view that was awaited, or null, so that clear can decide what becomes of it.
// Without unregistering, a late initialisation would call hostAwaitedView with nothing to host.
std::shared_ptr<View> AnchorView::stopAwaiting() {
    if (_awaitedView)
        _awaitedView->removeCallWhenInitialized(bound<&AnchorView::hostAwaitedView>(this));
    return std::exchange(_awaitedView, nullptr);
}

void AnchorView::hostAwaitedView() {
    // Emptied first, or the clear below would take the new view for one to let go.
    const auto view = std::exchange(_awaitedView, nullptr);
    // From another anchor, or from this one.
    view->removeFromParentView();
    // Treats the former view as the caller of setView chose; the clear within setDisplayElement
    // then finds no view left to dispose of. If the new view is the one that was shown here
    // already, it has just left its parent, so it is forgotten instead of disposed of.
    clear(_former);
    setDisplayElement(view->element());
    addChildView(view);
    // Set last: while the view has no parent yet, fitContent would take it for departed and drop
    // the content.
    _view = view;
}

void AnchorView::onAwaitedViewFailed() {
    _awaitedView = nullptr;
    triggerEvent(UIViewEvents::ANCHOR_LOAD_FAILED);
}

void AnchorView::clear(FormerView former) {
    // Comes first, so that a view which has moved to another parent isn't disposed of from here.
    forgetDepartedView();
    // Both members are empty before the first view is let go, as the list is built before the loop
    // runs.
    for (const auto& view : {std::exchange(_view, nullptr), stopAwaiting()})
        if (view && former == FormerView::dispose)
            view->dispose();
        else if (view)
            view->removeFromParentView();
    if (const auto container = elementAsContainer())
        removeAllChildren(*container);
    _content = nullptr;
    _reference = nullptr;
}

/// Somebody else may have taken the view away.
void AnchorView::forgetDepartedView() {
    // The content is the view's element, so it goes with the view. Content that came without a
    // view isn't touched.
    if (_view && _view->parentView() != this)
        _view = nullptr, _content = nullptr;
}

void AnchorView::setFit(const AnchorFit& fit) {
    _fit = fit;
    fitContent();
}

void AnchorView::fitContent() {
    forgetDepartedView();
    if (!_content)
        return;
    if (_fit.width != 0 && _fit.height != 0) {
        // Back to its own scale before measuring, or each fit would build on the result of the
        // last one.
        _content->setScale(1);
        const Point size{_content->width(), _content->height()};
        if (size.x != 0 && size.y != 0)
            _content->setScale(std::min(
                ScreenUtils::maximumScaleWithoutRunover(size.x, size.y, _fit.width, _fit.height), largestScale()));
    }
    if (!_fit.isAligned)
        return;
    // The bounds are in the content's own space, so their share says where its origin lies,
    // whatever the scale. With an alignment of -0.5 and a width of 100, content with its origin at
    // the left edge gets x = (-0.5 - 0) * 100 = -50. With its origin in the middle, the share is
    // -50 / 100 and x is 0. Both are centred.
    const Rect bounds = _content->getBounds(*_content);
    _content->setX((_fit.alignment.x - share(bounds.x, bounds.width)) * _content->width());
    _content->setY((_fit.alignment.y - share(bounds.y, bounds.height)) * _content->height());
}

// The scale at which the content appears at its drawn size on the screen. Where the parent is
// shown at 2 across and 1 down, that is min(0.5, 1) = 0.5. Without the restriction, infinity
// leaves the choice to the fit alone.
double AnchorView::largestScale() const {
    if (!_fit.restrictMaxScale)
        return std::numeric_limits<double>::infinity();
    const auto parent = element()->parent();
    const Point shown = parent ? ScreenUtils::localToGlobalScale({1, 1}, *parent) : Point{1, 1};
    return std::min(1 / shown.x, 1 / shown.y);
}

void AnchorView::onStageResize() {
    // The largest scale depends on how the parent is shown on the screen, so an earlier fit may no
    // longer hold.
    fitContent();
    View::onStageResize();
}

void AnchorView::dispose() {
    // Disposes of the shown and the awaited view while the anchor is still whole.
    clear();
    View::dispose();
}

} // namespace sorbel
