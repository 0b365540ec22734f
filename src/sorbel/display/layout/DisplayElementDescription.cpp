/*
 * Reads the name, library and box that symbols have in common, and what images, particles and text
 * fields add to them; fonts are read on their own. The base part is filled first, so the derived
 * parts can use the name and the box. Textures and particle descriptors stay names, while the font
 * of a text field is looked up at once in the library being read.
 */
#include "sorbel/display/layout/DisplayElementDescription.h"

#include "platform/runtime/Error.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/XmlUtils.h"
#include "sorbel/display/layout/DisplayLibraryDescription.h"

#include <fmt/format.h>

namespace sorbel {
namespace {

/// "#" or "0x" and six hexadecimal digits, or a decimal number.
std::uint32_t parseColor(std::string text) {
    // "#FF8000" becomes "0xFF8000", which is read as 16744448. Text without the mark goes to
    // parseNumber as it is.
    if (const std::size_t mark = text.find('#'); mark != std::string::npos)
        text.replace(mark, 1, "0x");
    return toUint32(parseNumber(text));
}

} // namespace

DisplayElementDescription::DisplayElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library)
    : name(element.attribute("name").value()), library(library.name()),
      box{parseWholeNumberAttribute(element, "left"), parseWholeNumberAttribute(element, "top"),
          parseWholeNumberAttribute(element, "width"), parseWholeNumberAttribute(element, "height")} {}

ImageDisplayElementDescription::ImageDisplayElementDescription(pugi::xml_node element,
                                                               const DisplayLibraryDescription& library)
    : DisplayElementDescription(element, library), texture(element.child("texture").attribute("name").value()) {
    if (!element.child("texture"))
        throw Error(fmt::format("The image {} in library {} names no texture", name, library.name()));
    // The outer bounds start at 0, 0 and not at the box's corner, because the regions are measured
    // within the picture. The offset of the box is applied when the image is built.
    if (const pugi::xml_node middle = element.child("nineSlice"))
        nineSliceData = {{0, 0, box.width, box.height},
                         {parseNumberAttribute(middle, "left"), parseNumberAttribute(middle, "top"),
                          parseNumberAttribute(middle, "width"), parseNumberAttribute(middle, "height")}};
}

ParticleDisplayElementDescription::ParticleDisplayElementDescription(pugi::xml_node element,
                                                                     const DisplayLibraryDescription& library)
    : DisplayElementDescription(element, library), particleDescriptor(element.attribute("descriptor").value()) {
    for (const pugi::xml_node texture : element.children("texture"))
        textures.emplace_back(texture.attribute("name").value());
}

FontElementDescription::FontElementDescription(pugi::xml_node element)
    : name(element.attribute("name").value()), fontName(element.attribute("fontName").value()),
      size(parseWholeNumberAttribute(element, "size")) {}

// The font must be in the library already. A name that it doesn't know leaves the font empty,
// which becomes an error only when the field is built.
TextFieldDisplayElementDescription::TextFieldDisplayElementDescription(pugi::xml_node element,
                                                                       const DisplayLibraryDescription& library)
    : DisplayElementDescription(element, library), font(library.font(element.attribute("font").value())),
      color(parseColor(element.attribute("color").value())), text(element.attribute("textString").value()),
      hAlignment(element.attribute("hAlignment").value()) {}

} // namespace sorbel
