/*
 * Finds one of the nine regions by looking up column and row separately; the outer widths and
 * heights hold for natural bounds that begin at 0, 0.
 */
#include "sorbel/display/layout/NineSliceData.h"

namespace sorbel {

Rect NineSliceData::region(int column, int row) const {
    const double x[] = {naturalBounds.x, center.x, center.right()};
    const double y[] = {naturalBounds.y, center.y, center.bottom()};
    const double width[] = {center.x, center.width, naturalBounds.width - center.right()};
    const double height[] = {center.y, center.height, naturalBounds.height - center.bottom()};
    return {x[column], y[row], width[column], height[row]};
}

} // namespace sorbel
