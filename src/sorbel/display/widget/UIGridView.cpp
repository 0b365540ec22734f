/*
 * Keeps the entries on a canvas inside the grid's element and has the manager place them. An entry
 * waits in one list until it is initialised, then moves to the other. Additions go on from where
 * the manager stands, while set-up and removals place everything anew; after either, the canvas is
 * aligned again.
 */
#include "sorbel/display/widget/UIGridView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"

namespace sorbel {

UIGridView::UIGridView(std::shared_ptr<IDisplayElementContainer> element)
    : UIGridView(element, GridDescription::of(*element)) {
    if (const auto params = layoutParams())
        _canvasAlignment = {params->get("hListCanvasAlignment").number(), params->get("vListCanvasAlignment").number()};
}

UIGridView::UIGridView(std::shared_ptr<IDisplayElementContainer> element, const GridDescription& description,
                       Point canvasAlignment)
    : Described(std::move(element)), _manager(description), _canvasAlignment(canvasAlignment),
      _canvas(DisplayGlobalContext::elementFactory().createDisplayElementContainer()) {}

void UIGridView::setUp() {
    elementAsContainer()->addChild(*_canvas);
    reflow();
}

void UIGridView::addEntry(std::shared_ptr<View> entry) {
    View& added = *entry;
    _awaited.push_back(entry);
    addChildView(std::move(entry));
    added.callWhenInitialized(bound(this, [this, &added] { placeEntry(added); }));
}

// An entry added twice is listed twice; the first call erases both, and the second finds none and
// stops.
void UIGridView::placeEntry(View& entry) {
    const auto awaited = sharedFrom(&entry);
    // It may have left before it was initialised, or have been added twice.
    if (std::erase(_awaited, awaited) == 0 || entry.parentView() != this)
        return;
    _canvas->addChild(*entry.element());
    _entries.push_back(awaited);
    if (!isInitialized())
        return;
    _manager.placeEntry(entry);
    alignCanvas();
}

void UIGridView::removeEntry(View& entry) {
    // Comes first, because reflow() knows a removed entry by its parent.
    removeChildView(entry);
    reflow();
}

void UIGridView::removeAllEntries(Removed removed) {
    for (auto* const list : {&_entries, &_awaited})
        for (const auto& entry : std::exchange(*list, {}))
            if (removed == Removed::keep)
                removeChildView(*entry);
            else if (entry->parentView() == this)
                entry->dispose();
    reflow();
}

void UIGridView::reflow() {
    for (auto* const list : {&_entries, &_awaited})
        std::erase_if(*list, [this](const auto& entry) { return entry->parentView() != this; });
    _manager.reset();
    for (const auto& entry : _entries)
        _manager.placeEntry(*entry);
    alignCanvas();
}

// Origins at 0, 10 and 20 make a width of 20; an alignment of 0.5 moves the canvas to -10, which
// shows them at -10, 0 and 10.
void UIGridView::alignCanvas() {
    _canvas->setX(-_canvasAlignment.x * _manager.totalWidth());
    _canvas->setY(-_canvasAlignment.y * _manager.totalHeight());
}

void UIRadioGridView::addRadioButton(const std::shared_ptr<UITabButton>& button) {
    // The group counts buttons in the order of these calls, the grid its entries in the order in
    // which they are initialised, so the two indices can differ.
    _radioGroup->addRadioButton(button);
    addEntry(button);
}

} // namespace sorbel
