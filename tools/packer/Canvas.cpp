#include "packer/Canvas.h"

#include <stdexcept>

namespace packer {

Canvas::Canvas(int width, int height)
    : _surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy),
      _context(cairo_create(_surface.get()), cairo_destroy) {}

std::string Canvas::png() const {
    std::string file;
    const auto append = [](void* target, const unsigned char* data, unsigned length) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    const cairo_status_t status = cairo_surface_write_to_png_stream(_surface.get(), append, &file);
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(cairo_status_to_string(status));
    return file;
}

} // namespace packer
