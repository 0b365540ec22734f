#pragma once

#include "packer/Picture.h"
#include "packer/Zip.h"

namespace packer {

/// Whether an atlas leaves out the empty margins of a picture, which the game then adds again.
enum class Margins { trimmed, kept };

/// A picture of an atlas.
struct AtlasPicture {
    const Picture* picture;
    Margins margins;
};

/// Draws the pictures at that many pixels a unit, on as few images as it takes: "atlasImage1.webp" and so on, each with
/// a table of what lies where on it, "atlas1.xatlas".
std::vector<ZipEntry> drawAtlases(const std::vector<AtlasPicture>& pictures, double scale);

/// All that these depend on.
std::string atlasRecipe(const std::vector<AtlasPicture>& pictures, double scale);

} // namespace packer
