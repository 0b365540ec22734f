#include "sorbel/core/MathUtils.h"

namespace sorbel {

using std::numbers::pi;

double getAngle(double x1, double y1, double x2, double y2) {
    const double dx = x2 - x1;
    const double dy = y1 - y2;
    if (dx == 0)
        return dy > 0 ? pi / 2 : dy < 0 ? 3 * pi / 2 : 0;
    return std::atan(dy / dx) + (dx < 0 ? pi : 0);
}

RotationAndScale rotationAndScaleOf(double a, double b, double c, double d) {
    // Turns a negative zero into zero: it would turn a mirrored image by -π instead of π.
    const double rotation = std::atan2(b + 0.0, a);
    const double cosine = std::cos(rotation);

    double scaleX = a / cosine;
    if (b == 0)
        scaleX = rotation == pi ? -a : a;
    else if (a == 0)
        scaleX = rotation == -pi / 2 ? -b : b;

    double scaleY = d / cosine;
    if (c == 0)
        scaleY = rotation == pi ? -d : d;
    else if (d == 0)
        scaleY = rotation == -pi / 2 ? c : -c;
    return {rotation, scaleX, scaleY};
}

} // namespace sorbel
