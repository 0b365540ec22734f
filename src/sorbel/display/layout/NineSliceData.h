#pragma once

#include "platform/display/Geometry.h"

namespace sorbel {

/// Cuts an image into three by three regions, so that it can be resized without its corners being stretched.
struct NineSliceData {
    Rect naturalBounds;
    /// The region in the middle. The others follow from it.
    Rect center;

    /// Columns and rows are 0, 1 and 2, from the top left.
    Rect region(int column, int row) const {
        const double x[] = {naturalBounds.x, center.x, center.right()};
        const double y[] = {naturalBounds.y, center.y, center.bottom()};
        const double width[] = {center.x, center.width, naturalBounds.width - center.right()};
        const double height[] = {center.y, center.height, naturalBounds.height - center.bottom()};
        return {x[column], y[row], width[column], height[row]};
    }
};

} // namespace sorbel
