/*
 * Turns the XML of containers and flipbooks into descriptions that keep references to other
 * symbols as names. A container reads its children and then its display states; a flipbook reads
 * sequences of frames, where a frame is a child with a duration. The references aren't resolved
 * here, since the library is still being read and one may lead to a symbol further down or in
 * another pack.
 */
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

#include "platform/core/Find.h"
#include "sorbel/core/XmlUtils.h"
#include "sorbel/display/layout/DisplayLibraryDescription.h"

#include <algorithm>

namespace sorbel {
namespace {

// The type attribute decides how the value is read. An unknown type, or a string without a value
// attribute, gives an empty Value, while a string whose value is empty stays a string.
Value parseParam(pugi::xml_node param) {
    const std::string_view type = param.attribute("type").value();
    if (type == "number")
        return parseNumberAttribute(param, "value");
    if (type == "int")
        return parseIntAttribute(param, "value");
    if (type == "boolean")
        return parseBooleanAttribute(param, "value");
    if (type == "string" && param.attribute("value"))
        return param.attribute("value").value();
    return {};
}

} // namespace

InstanceParamsGroup::InstanceParamsGroup(pugi::xml_node element)
    : paramsType(element.attribute("type").value()), mutex(element.attribute("mutex").value()) {
    const auto read = record();
    for (const pugi::xml_node param : element)
        read->set(param.attribute("name").value(), parseParam(param));
    params = read;
}

DisplayElementChildDescription::DisplayElementChildDescription(pugi::xml_node element,
                                                               const DisplayLibraryDescription& library)
    : name(element.attribute("name").value()), reference(element.attribute("reference").value()),
      library(element.attribute("library").value()),
      isVisible(parseBooleanAttribute(element.child("visible"), "value", true)),
      mask(element.attribute("mask").value()) {
    // A child without a library attribute refers to a symbol of its own library.
    if (this->library.empty())
        this->library = library.name();
    if (const pugi::xml_node matrix = element.child("transform"))
        placement = Placement::of({parseWholeNumberAttribute(matrix, "a"), parseWholeNumberAttribute(matrix, "b"),
                                   parseWholeNumberAttribute(matrix, "c"), parseWholeNumberAttribute(matrix, "d"),
                                   parseWholeNumberAttribute(matrix, "x"), parseWholeNumberAttribute(matrix, "y")});
    // This must follow the transform, because Placement::of gives a whole new placement whose
    // alpha is 1.
    placement.alpha = parseNumberAttribute(element.child("color"), "alpha", 1);
    for (const pugi::xml_node params : element.children("params")) {
        InstanceParamsGroup group(params);
        // The blend mode becomes a field and isn't kept as a group. Of other groups with the same
        // mutex the first one wins: of two "alignment" groups, the second is dropped.
        if (group.mutex == "blendMode")
            blendMode = BlendMode::standard(group.params->get("blendMode").text());
        else if (!paramsGroup(group.mutex))
            paramsGroups.push_back(std::move(group));
    }
}

const InstanceParamsGroup* DisplayElementChildDescription::paramsGroup(std::string_view mutex) const {
    // The result points into paramsGroups, so it holds only while that vector is unchanged.
    const auto group = std::ranges::find(paramsGroups, mutex, &InstanceParamsGroup::mutex);
    return group == paramsGroups.end() ? nullptr : &*group;
}

DisplayElementContainerDescription::DisplayElementContainerDescription(pugi::xml_node element,
                                                                       const DisplayLibraryDescription& library)
    : DisplayElementDescription(element, library) {
    for (const pugi::xml_node child : element.child("children"))
        children.push_back(std::make_shared<DisplayElementChildDescription>(child, library));
    // The tweens must be in the library by now, since the states look them up. If two states share
    // a name, the later one replaces the earlier.
    for (const pugi::xml_node state : element.child("states").children("state"))
        displayStates[state.attribute("name").value()] = std::make_shared<DisplayStateDescription>(state, library);
}

std::shared_ptr<const DisplayStateDescription>
DisplayElementContainerDescription::displayState(std::string_view name) const {
    return valueIn(displayStates, name);
}

FlipBookFrameDescription::FlipBookFrameDescription(pugi::xml_node element, const DisplayLibraryDescription& library)
    : DisplayElementChildDescription(element, library),
      duration(std::max(parseUintAttribute(element, "duration"), std::uint32_t(1))) {}

// An fps of 0 becomes 1, as frame durations are divided by it when the clip is built.
FlipbookElementDescription::FlipbookElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library)
    : DisplayElementDescription(element, library), fps(std::max(parseUintAttribute(element, "fps"), std::uint32_t(1))) {
    for (const pugi::xml_node sequence : element.child("sequences")) {
        auto& frames =
            sequences.emplace_back(FlipBookSequenceDescription{sequence.attribute("label").value(), {}}).frames;
        for (const pugi::xml_node frame : sequence.children("frame"))
            frames.emplace_back(frame, library);
    }
}

} // namespace sorbel
