#pragma once

#include "platform/display/Node.h"
#include "sorbel/display/layout/NineSliceData.h"

#include <pugixml.hpp>

#include <optional>
#include <vector>

namespace sorbel {

class DisplayLibraryDescription;

/// A symbol of a layout library: something to be drawn, in any number of places. This and all that is derived from it
/// is read once, and never changes.
struct DisplayElementDescription : Blueprint {
    DisplayElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    std::string name;
    /// The name of the library that has the symbol, and of the pack that has its textures.
    std::string library;
    /// What the symbol takes up, in its own space.
    Rect box;
};

struct ImageDisplayElementDescription : DisplayElementDescription {
    /// Throws when the image names no texture.
    ImageDisplayElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    std::string texture;
    /// How the image is stretched; none when that goes for all of it alike.
    std::optional<NineSliceData> nineSliceData;
};

/// Emits pictures that fly about.
struct ParticleDisplayElementDescription : DisplayElementDescription {
    ParticleDisplayElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    std::vector<std::string> textures;
    /// The asset that tells how they fly.
    std::string particleDescriptor;
};

struct FontElementDescription {
    explicit FontElementDescription(pugi::xml_node element);

    std::string name;
    /// The id that each language has its own font for.
    std::string fontName;
    double size;
};

struct TextFieldDisplayElementDescription : DisplayElementDescription {
    TextFieldDisplayElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    /// None when the library has no font of that name.
    std::shared_ptr<const FontElementDescription> font;
    /// As 0xRRGGBB.
    std::uint32_t color;
    /// What the field shows at first: the key of a localised text, or a number.
    std::string text;
    std::string hAlignment;
};

} // namespace sorbel
