#pragma once

#include <cairo.h>

#include <memory>
#include <string>

namespace packer {

/// A transparent image to draw on with cairo, which then becomes a PNG file.
class Canvas {
public:
    Canvas(int width, int height);

    cairo_t* context() const { return _context.get(); }

    std::string png() const;

private:
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> _surface;
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> _context;
};

} // namespace packer
