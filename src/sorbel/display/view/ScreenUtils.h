#pragma once

#include "platform/display/Geometry.h"
#include "sorbel/display/element/IDisplayElement.h"

namespace sorbel {

/// Converts places between elements and the whole stage, as long as nothing is turned.
class ScreenUtils {
public:
    /// A point as seen by the element's parent, in the space of the stage.
    static Point localToGlobalCoords(Point point, const IDisplayElement& element);
    static Point globalToLocalCoords(Point point, const IDisplayElement& element);
    static Point localToGlobalScale(Point scale, const IDisplayElement& element);
    /// The largest scale at which the base still fits into the target.
    static double maximumScaleWithoutRunover(double baseWidth, double baseHeight, double targetWidth,
                                             double targetHeight);
};

} // namespace sorbel
