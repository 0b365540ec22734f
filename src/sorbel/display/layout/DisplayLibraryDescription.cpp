/*
 * Reads the XML of one library into three maps, of fonts, tweens and symbols. The tag of a symbol
 * picks its reader, which gets this half-filled library along with the node. So a reader may use
 * the name, the fonts and the tweens, but must not look for other symbols, as those further down
 * aren't there yet.
 */
#include "sorbel/display/layout/DisplayLibraryDescription.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"

namespace sorbel {
namespace {

using ReadElement = std::shared_ptr<const DisplayElementDescription> (*)(pugi::xml_node,
                                                                         const DisplayLibraryDescription&);

// Gives the constructors of the different symbols one signature, so that their addresses fit into
// one map.
template <class Element>
std::shared_ptr<const DisplayElementDescription> read(pugi::xml_node element,
                                                      const DisplayLibraryDescription& library) {
    return std::make_shared<Element>(element, library);
}

/// None for a tag that isn't known.
ReadElement readerOf(const std::string& tag) {
    static const std::unordered_map<std::string, ReadElement> readers{
        {"container", &read<DisplayElementContainerDescription>},
        {"image", &read<ImageDisplayElementDescription>},
        {"flipbook", &read<FlipbookElementDescription>},
        {"textField", &read<TextFieldDisplayElementDescription>},
        {"particle", &read<ParticleDisplayElementDescription>}};
    return valueIn(readers, tag);
}

} // namespace

DisplayLibraryDescription::DisplayLibraryDescription(pugi::xml_node root) : _name(root.attribute("name").value()) {
    // What the symbols use comes first, wherever it stands.
    for (const pugi::xml_node font : root.children("font"))
        add(_fonts, std::make_shared<const FontElementDescription>(font));
    for (const pugi::xml_node tween : root.children("tween"))
        add(_tweens, std::make_shared<const TweenAnimationDescription>(tween));
    for (const pugi::xml_node element : root) {
        const std::string tag = element.name();
        // Comments and text between the tags find no reader either, but only real elements are
        // worth a warning.
        if (const ReadElement reader = readerOf(tag))
            add(_elements, reader(element, *this));
        else if (element.type() == pugi::node_element && tag != "font" && tag != "tween")
            logWarn("Unknown description type {} in library {}", tag, _name);
    }
}

template <class Item>
void DisplayLibraryDescription::add(Items<Item>& items, std::shared_ptr<const Item> item) {
    // The later of two items with one name wins. Since fonts and tweens are added before the
    // symbols are read, symbols see only the winner.
    auto& place = items[item->name];
    if (place)
        logWarn("Multiple descriptions with name {} in {} library", item->name, _name);
    place = std::move(item);
}

} // namespace sorbel
