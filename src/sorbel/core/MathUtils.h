#pragma once

#include "platform/runtime/Random.h"

#include <cmath>
#include <numbers>
#include <vector>

namespace sorbel {

constexpr double radiansToDegrees(double radians) {
    return radians * 180 / std::numbers::pi;
}
constexpr double degreesToRadians(double degrees) {
    return degrees * std::numbers::pi / 180;
}

/// The value within its bounds; the lower one holds when they are the wrong way round.
constexpr double clamp(double value, double min, double max) {
    return value < min ? min : value > max ? max : value;
}

/// The direction from one point of the screen to another in radians, with up as π/2.
double getAngle(double x1, double y1, double x2, double y2);

/// What a 2D matrix (a, b, c, d) does to an image: turns it by radians, and scales it.
struct RotationAndScale {
    double rotation;
    double scaleX;
    double scaleY;
};
RotationAndScale rotationAndScaleOf(double a, double b, double c, double d);

/// A uniform random integer from first on, below end.
inline int rnd(int first, int end) {
    return static_cast<int>(first + std::floor(Random::next() * (double(end) - first)));
}

/// Any entry, or an empty value when the list has none.
template <class T>
T getRandomEntry(const std::vector<T>& list) {
    return list.empty() ? T() : list[static_cast<std::size_t>(rnd(0, static_cast<int>(list.size())))];
}

/// Puts the entries into a uniformly random order.
template <class T>
void shuffleVector(std::vector<T>& list) {
    std::vector<T> shuffled;
    for (T& entry : list)
        shuffled.insert(shuffled.begin() + rnd(0, static_cast<int>(shuffled.size()) + 1), std::move(entry));
    list = std::move(shuffled);
}

} // namespace sorbel
