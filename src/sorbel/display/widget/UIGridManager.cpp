/*
 * Works out where the entries of a list or grid go, one at a time and in the order of the calls.
 * Each axis keeps its own running position and stack size, while the count of entries in the stack
 * is shared. Both axes break to a new stack together, and their spacings and margins decide which
 * of them then moves on. Nothing placed earlier is touched again, so a change in the middle needs
 * a reset and all entries placed anew.
 */
#include "sorbel/display/widget/UIGridManager.h"

#include "sorbel/display/layout/DisplayElementContainerDescription.h"
#include "sorbel/display/widget/IUILayoutEntryView.h"

#include <cmath>

namespace sorbel {

// With horizontal(5, 2) and entries of 10 by 10 whose origin is their top left corner, the first
// three go to (0, 0), (15, 0) and (0, 15).
GridDescription GridDescription::horizontal(double margin, int entriesPerStack) {
    return {{.entrySpacing = 1, .entryMargin = margin}, {.stackSpacing = 1, .stackMargin = margin}, entriesPerStack};
}

GridDescription GridDescription::vertical(double margin, int entriesPerStack) {
    return {{.stackSpacing = 1, .stackMargin = margin}, {.entrySpacing = 1, .entryMargin = margin}, entriesPerStack};
}

GridDescription GridDescription::of(const IDisplayElement& element) {
    const auto placed = element.instanceDescription();
    if (!placed)
        return horizontal();
    const InstanceParamsGroup* settings = placed->paramsGroup(ViewComponentMutexes::CLASS);
    const InstanceParamsGroup* limits = placed->paramsGroup(ViewComponentMutexes::SIZE_ALLOCATION);
    // Without the group the fallback counts: 0 for margins and limits, -1 for the entries per
    // stack.
    const auto number = [](const InstanceParamsGroup* group, std::string_view key, double absent = 0) {
        return group ? group->params->get(key).number(absent) : absent;
    };
    return {{number(settings, "hListRelativeEntryMargin"), number(settings, "hListAbsoluteEntryMargin"),
             number(settings, "gridRelativeStackHorizontalMargin"),
             number(settings, "gridAbsoluteStackHorizontalMargin"), number(limits, "maxWidth")},
            {number(settings, "vListRelativeEntryMargin"), number(settings, "vListAbsoluteEntryMargin"),
             number(settings, "gridRelativeStackVerticalMargin"), number(settings, "gridAbsoluteStackVerticalMargin"),
             number(limits, "maxHeight")},
            // A stack that has a size takes as many as fit.
            limits ? -1 : static_cast<int>(number(settings, "gridEntriesPerStack", -1))};
}

void UIGridManager::placeEntry(View& entry) {
    IDisplayElement& element = *entry.element();
    const auto* sized = dynamic_cast<const IUILayoutEntryView*>(&entry);
    const Point size = sized ? sized->layoutSize() : Point{element.width(), element.height()};
    const Rect bounds = entry.bounds();
    const bool isStackFull = _description.entriesPerStack >= 0 && _entriesInStack >= _description.entriesPerStack;
    if (isStackFull || _x.wouldExceed(size.x) || _y.wouldExceed(size.y)) {
        _x.startStack();
        _y.startStack();
        _entriesInStack = 0;
    }
    const bool isFirst = _entriesInStack++ == 0;
    element.setX(_x.place(size.x, bounds.x, isFirst));
    element.setY(_y.place(size.y, bounds.y, isFirst));
}

// An axis without stack spacing and margin goes back to where it began, as x does in a horizontal
// grid.
void UIGridManager::Axis::startStack() {
    stackOrigin += largestEntry * stackSpacing + stackMargin;
    position = stackOrigin;
    stackSize = 0;
    largestEntry = 0;
}

double UIGridManager::Axis::place(double size, double edge, bool isFirst) {
    // The origin of an entry that takes up nothing is at its edge.
    const double lead = size == 0 ? 0 : -edge;
    // The origin of a stack's first entry lies right on that of the stack, so the trail left by
    // the stack before plays no part.
    if (!isFirst)
        position += (lead + trail) * entrySpacing + entryMargin;
    // Spaced here and again with the next entry: a spacing of 1.5 takes the far side of an entry 2.25 times.
    trail = (size - lead) * entrySpacing;
    // Negative margins lead to positions below 0, so the distance counts.
    total = std::max(total, std::abs(position));
    stackSize += size;
    largestEntry = std::max(largestEntry, size);
    return position;
}

} // namespace sorbel
