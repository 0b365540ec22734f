#pragma once

#include "packer/Source.h"

#include <cairo.h>

namespace packer {

/// A rectangle in layout units, relative to the origin of what it belongs to.
struct Box {
    double left = 0, top = 0, width = 0, height = 0;

    double right() const { return left + width; }
    double bottom() const { return top + height; }

    /// The smallest box around both; an empty one adds nothing.
    Box operator|(const Box& other) const;
};

/// One picture of the art, as it is drawn into an atlas.
struct Picture {
    Place place;
    std::string name;
    /// Whole units. The picture's own coordinates give the origin, around which layouts place it.
    Box box;
    /// The part that stretches, measured from the top left corner; none for a picture that is scaled as a whole.
    std::optional<Box> middle;
    /// A complete drawing of this picture alone.
    std::string svg;

    /// Draws it with its top left corner at the context's origin, "scale" pixels a unit.
    void draw(cairo_t* context, double scale) const;
};

/// The pictures of an SVG file: every <svg id="…"> in it, or the whole file, which is then called like it. An animated
/// one gives a picture a frame, called "name.1" and so on.
std::vector<Picture> readPictures(const std::filesystem::path& file);

/// One picture of several that have their origins in common, from the back to the front.
Picture join(const std::vector<Picture>& parts, const std::string& name);

} // namespace packer
