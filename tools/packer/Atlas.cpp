/*
 * Draws pictures, packs them onto sheets and returns for each sheet a table and an image. Pictures
 * that look the same are drawn once and share a place under several names. Sharp and soft pictures
 * go to separate sheets, because an image is compressed with one level of detail; both kinds are
 * numbered in one row.
 */
#include "packer/Atlas.h"

#include "packer/Canvas.h"
#include "packer/Sheet.h"
#include "packer/Xml.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <span>

namespace packer {

namespace {

/// A picture by itself, with the part of it that goes to the atlas.
struct Drawn {
    Canvas canvas;
    Spot part;
    Detail detail;
    /// More than one when several pictures look the same.
    std::vector<std::string> names;
};

Drawn draw(const AtlasPicture& source, double scale) {
    const Picture& picture = *source.picture;
    // Fractions of a pixel are cut off: 33 units at a scale of 0.5 become 16 pixels.
    Canvas canvas(int(picture.box.width * scale), int(picture.box.height * scale));
    picture.draw(canvas.context(), scale);
    const Spot part = source.margins == Margins::kept ? canvas.whole() : canvas.drawnPart();
    if (const int side = std::max(part.width, part.height); side > largestSide)
        throw SourceError(picture.place, fmt::format("a picture can be {} units wide or high, not {}",
                                                     largestSide / scale, side / scale));
    constexpr double smallestLandscape = 400;
    // The width is compared in units, not pixels, so the limit is the same at each scale.
    const Detail detail = picture.box.width >= smallestLandscape && canvas.isOpaque() ? Detail::soft : Detail::sharp;
    return {std::move(canvas), part, detail, {}};
}

/// An animation often goes back the way it came: what looks the same is drawn once.
std::vector<Drawn> drawEach(const std::vector<AtlasPicture>& pictures, double scale) {
    std::vector<Drawn> drawn;
    // The keys view the text of the pictures, which must stay in place meanwhile. Margins belong
    // to the key, since the same drawing takes up another part when it is trimmed.
    std::map<std::pair<std::string_view, Margins>, size_t> known;
    for (const AtlasPicture& each : pictures) {
        // The size before the push is the index that a new picture is about to get.
        const auto [place, isNew] = known.try_emplace({each.picture->svg, each.margins}, drawn.size());
        if (isNew)
            drawn.push_back(draw(each, scale));
        drawn[place->second].names.push_back(each.picture->name);
    }
    return drawn;
}

void describe(const Drawn& picture, const Spot& spot, pugi::xml_node atlas) {
    const Spot whole = picture.canvas.whole();
    for (const std::string& name : picture.names) {
        pugi::xml_node texture = atlas.append_child("SubTexture");
        set(texture, "name", name);
        set(texture, "x", spot.x);
        set(texture, "y", spot.y);
        set(texture, "width", spot.width);
        set(texture, "height", spot.height);
        // A picture that fills its canvas needs no frame. For a trimmed one the frame starts at a
        // negative offset: with 3 empty pixels at the left, frameX is -3.
        if (picture.part == whole)
            continue;
        set(texture, "frameX", -picture.part.x);
        set(texture, "frameY", -picture.part.y);
        set(texture, "frameWidth", whole.width);
        set(texture, "frameHeight", whole.height);
    }
}

void addSheets(std::span<const Drawn> drawn, Detail detail, std::vector<ZipEntry>& files) {
    std::vector<Spot> spots;
    std::ranges::transform(drawn, std::back_inserter(spots), &Drawn::part);
    // Also writes into spots where each part goes, which the loop below reads by the same index as
    // drawn.
    for (const Sheet& sheet : arrange(spots)) {
        // Each sheet adds two files, so after four of them comes number 3. Adding another kind of
        // file here would break the numbers.
        const size_t number = files.size() / 2 + 1;
        const std::string image = fmt::format("atlasImage{}.webp", number);
        const Canvas canvas(sheet.width, sheet.height);
        // Nobody sees what lies between landscapes. If it were transparent, the game couldn't read the file.
        if (detail == Detail::soft)
            cairo_paint(canvas.context());
        pugi::xml_document document;
        pugi::xml_node atlas = document.append_child("TextureAtlas");
        set(atlas, "imagePath", image);
        for (const size_t index : sheet.spots) {
            canvas.copy(drawn[index].canvas, drawn[index].part, spots[index]);
            describe(drawn[index], spots[index], atlas);
        }
        files.push_back({fmt::format("atlas{}.xatlas", number), toText(document)});
        files.push_back({image, canvas.webp(detail)});
    }
}

} // namespace

std::vector<ZipEntry> drawAtlases(const std::vector<AtlasPicture>& pictures, double scale) {
    std::vector<Drawn> drawn = drawEach(pictures, scale);
    // Moves the sharp pictures to the front, each kind in its old order, and returns the soft
    // rest. Its beginning is also the end of the sharp ones.
    const auto soft =
        std::ranges::stable_partition(drawn, [](const Drawn& each) { return each.detail == Detail::sharp; });
    std::vector<ZipEntry> files;
    addSheets({drawn.begin(), soft.begin()}, Detail::sharp, files);
    addSheets(soft, Detail::soft, files);
    return files;
}

// Contains the whole drawings, not just their names, so that a changed picture changes the recipe.
// Whatever else comes to influence the atlas has to be added here.
std::string atlasRecipe(const std::vector<AtlasPicture>& pictures, double scale) {
    std::string recipe = fmt::format("atlas at {}\n", scale);
    for (const auto& [picture, margins] : pictures)
        recipe += fmt::format("{} {} {}\n", picture->name, margins == Margins::kept, picture->svg);
    return recipe;
}

} // namespace packer
