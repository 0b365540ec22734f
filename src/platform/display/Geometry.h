#pragma once

#include "platform/core/Layers.h"

#include <algorithm>
#include <cmath>

namespace platform {

struct Point {
    double x = 0;
    double y = 0;

    bool operator==(const Point&) const = default;
};

struct Rect {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    static Rect between(Point topLeft, Point bottomRight) {
        return {topLeft.x, topLeft.y, bottomRight.x - topLeft.x, bottomRight.y - topLeft.y};
    }

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool isEmpty() const { return !(width > 0 && height > 0); }
    bool contains(Point point) const { return point.x >= x && point.x < right() && point.y >= y && point.y < bottom(); }

    /// Of two rectangles that don't meet, an empty one.
    Rect intersection(const Rect& other) const {
        const Point from{std::max(x, other.x), std::max(y, other.y)};
        return between(from, {std::max(from.x, std::min(right(), other.right())),
                              std::max(from.y, std::min(bottom(), other.bottom()))});
    }
    /// The smallest rectangle around both.
    Rect united(const Rect& other) const {
        return between({std::min(x, other.x), std::min(y, other.y)},
                       {std::max(right(), other.right()), std::max(bottom(), other.bottom())});
    }

    bool operator==(const Rect&) const = default;
};

/// Takes points from one space to another: x' = a·x + c·y + tx, y' = b·x + d·y + ty.
struct Matrix {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    Point operator*(Point point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }
    /// First the inner matrix, then this one.
    Matrix operator*(const Matrix& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// The smallest upright rectangle around the transformed one.
    Rect operator*(const Rect& rect) const {
        const Point corner = *this * Point{rect.x, rect.y};
        const Point across{a * rect.width, b * rect.width};
        const Point down{c * rect.height, d * rect.height};
        return {corner.x + std::min(across.x, 0.0) + std::min(down.x, 0.0),
                corner.y + std::min(across.y, 0.0) + std::min(down.y, 0.0), std::abs(across.x) + std::abs(down.x),
                std::abs(across.y) + std::abs(down.y)};
    }

    /// Whether anything is left of what it transforms.
    bool hasExtent() const { return a * d - b * c != 0; }

    /// The way back. Without an extent there is none, and everything goes to the origin.
    Matrix inverse() const {
        if (!hasExtent())
            return {0, 0, 0, 0, 0, 0};
        const double scale = 1 / (a * d - b * c);
        return {d * scale, -b * scale, -c * scale, a * scale, (c * ty - d * tx) * scale, (b * tx - a * ty) * scale};
    }

    bool operator==(const Matrix&) const = default;
};

} // namespace platform
