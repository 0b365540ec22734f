#pragma once

#include "platform/core/Value.h"
#include "sorbel/display/layout/DisplayStateDescription.h"

#include <map>

namespace sorbel {

/// Settings that the layout gives a child of a container.
struct InstanceParamsGroup {
    explicit InstanceParamsGroup(pugi::xml_node element);

    /// The key of what the settings are for, such as the class of a view.
    std::string paramsType;
    /// What the group is about. A child has one group for each.
    std::string mutex;
    std::shared_ptr<const Record> params;
};

/// What groups of settings are about.
struct ViewComponentMutexes {
    /// The class of the child's own view, and the settings of that view.
    static constexpr const char* CLASS = "class";
    static constexpr const char* ALIGNMENT = "alignment";
    static constexpr const char* SIZE_ALLOCATION = "sizeAllocation";
};

/// How a container, or a frame of a flipbook, places a symbol in itself.
struct DisplayElementChildDescription : Blueprint {
    DisplayElementChildDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    /// None when the layout has no such group.
    const InstanceParamsGroup* paramsGroup(std::string_view mutex) const;

    /// The name in the container, which views and display states find the child by. May be empty.
    std::string name;
    /// The symbol that is placed, and the library that has it.
    std::string reference;
    std::string library;
    Placement placement;
    bool isVisible;
    BlendMode blendMode;
    /// The name of the child whose pixels mask this one; empty when none do.
    std::string mask;
    /// In the order of the layout.
    std::vector<InstanceParamsGroup> paramsGroups;

    /// What the reference stands for. The repository fills it in when it is first asked.
    mutable std::weak_ptr<const DisplayElementDescription> symbol;
};

/// Holds other symbols, from the back to the front, and has display states that move them.
struct DisplayElementContainerDescription : DisplayElementDescription {
    DisplayElementContainerDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    /// None when the layout has no state of that name.
    std::shared_ptr<const DisplayStateDescription> displayState(std::string_view name) const;

    std::vector<std::shared_ptr<const DisplayElementChildDescription>> children;
    std::map<std::string, std::shared_ptr<const DisplayStateDescription>, std::less<>> displayStates;
};

struct FlipBookFrameDescription : DisplayElementChildDescription {
    FlipBookFrameDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    /// For how many frames the picture stays.
    std::uint32_t duration;
};

struct FlipBookSequenceDescription {
    std::string label;
    std::vector<FlipBookFrameDescription> frames;
};

/// Plays pictures one after the other, in sequences that have labels.
struct FlipbookElementDescription : DisplayElementDescription {
    FlipbookElementDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    std::uint32_t fps;
    std::vector<FlipBookSequenceDescription> sequences;
};

} // namespace sorbel
