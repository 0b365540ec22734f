#pragma once

#include "packer/Sheet.h"

#include <cairo.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace packer {

/// How exactly the colours of an image are kept. What is sharp takes half as many bytes as it would without any loss,
/// and what is soft a tenth: there they differ by more beside hard edges, which nobody sees in a landscape.
enum class Detail { sharp, soft };

/// A transparent image to draw on with cairo, which then becomes a file.
class Canvas {
public:
    Canvas(int width, int height);

    cairo_t* context() const { return _context.get(); }

    Spot whole() const;
    /// What isn't empty, with a pixel around it where there is one: the GPU mixes neighbours.
    Spot drawnPart() const;
    /// How light it is on the whole, from 0, black, to 1, white. There has to be something everywhere.
    double light() const;
    /// Copies a part of another canvas to a spot of this one, and repeats its edge around it: the GPU mixes neighbours
    /// there, too, and what fills its picture would fade out.
    void copy(const Canvas& other, const Spot& part, const Spot& target) const;

    /// Whether nothing is seen through it.
    bool isOpaque() const;

    std::string png() const;
    std::string webp(Detail detail) const;

private:
    std::span<const uint32_t> row(int y) const;

    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> _surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> _context;
};

} // namespace packer
