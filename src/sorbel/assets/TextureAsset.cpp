/*
 * Turns the XML of an atlas into named regions and makes their textures on demand. read() gathers
 * everything in local values, and the function it returns moves them into the asset. texture()
 * then cuts a region out of the companion image and remembers the result until clear().
 */
#include "sorbel/assets/TextureAsset.h"

#include "platform/core/Find.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Error.h"
#include "sorbel/assets/BitmapAsset.h"

#include <cmath>

namespace sorbel {
namespace {

Rect rectOf(pugi::xml_node element, const char* x, const char* y, const char* width, const char* height) {
    const auto read = [&](const char* name) {
        // A missing attribute reads as 0, so a region without frame attributes gets a frame of no
        // width, which texture() takes for none.
        const double value = element.attribute(name).as_double();
        if (!std::isfinite(value))
            throw Error("A region of an atlas has an impossible size");
        return value;
    };
    return {read(x), read(y), read(width), read(height)};
}

// Turns pixels into the units of the texture: at scale 2, a width of 100 becomes 50.
Rect scaled(const Rect& pixels, double scale) {
    return {pixels.x / scale, pixels.y / scale, pixels.width / scale, pixels.height / scale};
}

} // namespace

std::function<void()> TextureAsset::read(std::string bytes) {
    const pugi::xml_document document = parseXml(bytes);
    const pugi::xml_node atlas = document.document_element();
    const std::string file = atlas.attribute("imagePath").value();
    std::unordered_map<std::string, Region> regions;
    for (const pugi::xml_node element : atlas.children("SubTexture"))
        regions[element.attribute("name").value()] = {rectOf(element, "x", "y", "width", "height"),
                                                      rectOf(element, "frameX", "frameY", "frameWidth", "frameHeight"),
                                                      {}};
    // The image goes by its file name without the extension: "ui.png" gives "ui", and a name
    // without a dot stays whole.
    return [this, imageName = file.substr(0, file.rfind('.')), regions = std::move(regions)]() mutable {
        _imageName = std::move(imageName);
        _regions = std::move(regions);
    };
}

void TextureAsset::clear() {
    _regions.clear();
    _framed.clear();
}

std::vector<std::string> TextureAsset::textureNames() const {
    std::vector<std::string> names;
    for (const auto& [name, region] : _regions)
        names.push_back(name);
    return names;
}

std::shared_ptr<Texture> TextureAsset::image() const {
    const auto bitmap = std::dynamic_pointer_cast<BitmapAsset>(companion(_imageName));
    return bitmap ? bitmap->texture() : nullptr;
}

std::shared_ptr<Texture> TextureAsset::texture(const std::string& name) {
    Region* region = findIn(_regions, name);
    if (!region)
        return nullptr;
    if (region->texture)
        return region->texture;
    const auto whole = image();
    // Nothing is remembered here, so a later call tries again once the image is there.
    if (!whole)
        return nullptr;
    const Rect frame = scaled(region->frame, whole->scale());
    const bool hasFrame = frame.width > 0 && frame.height > 0;
    region->texture =
        create<Texture>(whole, scaled(region->box, whole->scale()), hasFrame ? std::optional(frame) : std::nullopt);
    return region->texture;
}

std::shared_ptr<Texture> TextureAsset::texture(const std::string& name, const std::string& id, Rect frame) {
    auto& framed = _framed[id];
    // For a known id, the name and frame of this call are ignored.
    if (framed)
        return framed;
    const auto whole = texture(name);
    if (!whole)
        return nullptr;
    // The given frame is relative to the region's own: with an own x of -5, an x of 10 becomes 5.
    if (const auto& own = whole->frame()) {
        frame.x += own->x;
        frame.y += own->y;
    }
    framed = create<Texture>(whole, std::nullopt, frame);
    return framed;
}

} // namespace sorbel
