#pragma once

#include <cmath>
#include <numbers>

namespace platform {

/// How a tween spreads its way over its time: both go from 0 to 1.
using Ease = double (*)(double);

namespace ease {

inline double linear(double t) {
    return t;
}
inline double quadOut(double t) {
    return 1 - (1 - t) * (1 - t);
}
inline double sineIn(double t) {
    return 1 - std::cos(t * std::numbers::pi / 2);
}
inline double sineOut(double t) {
    return std::sin(t * std::numbers::pi / 2);
}
inline double sineInOut(double t) {
    return (1 - std::cos(t * std::numbers::pi)) / 2;
}
/// Shoots a tenth past the end and comes back.
inline double backOut(double t) {
    constexpr double overshoot = 1.70158;
    const double left = t - 1;
    return 1 + left * left * ((overshoot + 1) * left + overshoot);
}
/// Falls to the end and bounces there three times, each time lower.
inline double bounceOut(double t) {
    constexpr double gravity = 7.5625;
    constexpr struct {
        double until, middle, floor;
    } arcs[] = {{1, 0, 0}, {2, 1.5, 0.75}, {2.5, 2.25, 0.9375}, {2.75, 2.625, 0.984375}};
    for (const auto& arc : arcs)
        if (t * 2.75 < arc.until)
            return gravity * (t - arc.middle / 2.75) * (t - arc.middle / 2.75) + arc.floor;
    return 1;
}
inline double bounceInOut(double t) {
    return t < 0.5 ? (1 - bounceOut(1 - 2 * t)) / 2 : (1 + bounceOut(2 * t - 1)) / 2;
}

} // namespace ease
} // namespace platform
