#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// How a grid goes on along one axis. A spacing is a factor of the entries' size: 1 puts them edge to edge, and 0
/// leaves them where they are on that axis. A margin is added to it.
struct GridAxis {
    double entrySpacing = 0;
    double entryMargin = 0;
    double stackSpacing = 0;
    double stackMargin = 0;
    /// How long a stack may get; 0 sets no limit.
    double maxStackSize = 0;
};

/// Entries follow one another in a stack, and stacks lie beside one another.
struct GridDescription {
    GridAxis x;
    GridAxis y;
    /// Below 0 there is one endless stack.
    int entriesPerStack = -1;

    static GridDescription horizontal(double margin = 0, int entriesPerStack = -1);
    static GridDescription vertical(double margin = 0, int entriesPerStack = -1);
    /// What the layout sets for the element, such as "hListRelativeEntryMargin"; a horizontal list for an element that
    /// no layout has placed.
    static GridDescription of(const IDisplayElement& element);
};

/// Places views, one after the other.
class UIGridManager {
public:
    explicit UIGridManager(const GridDescription& description)
        : _description(description), _x(description.x), _y(description.y) {}

    /// Begins anew, at the origin.
    void reset() { *this = UIGridManager(_description); }
    void placeEntry(View& entry);

    /// How far from the origin the farthest entry was placed.
    double totalWidth() const { return _x.total; }
    double totalHeight() const { return _y.total; }

private:
    struct Axis : GridAxis {
        explicit Axis(const GridAxis& axis) : GridAxis(axis) {}

        bool wouldExceed(double size) const { return maxStackSize > 0 && stackSize + size > maxStackSize; }
        void startStack();
        /// For an entry of that size, whose first edge is that far from its origin.
        double place(double size, double edge, bool isFirst);

        double position = 0;
        double total = 0;
        double stackOrigin = 0;
        double stackSize = 0;
        double largestEntry = 0;
        /// From the origin of the last entry to its far edge, spaced.
        double trail = 0;
    };

    GridDescription _description;
    Axis _x;
    Axis _y;
    int _entriesInStack = 0;
};

} // namespace sorbel
