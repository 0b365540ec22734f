#pragma once

#include <map>
#include <memory>
#include <string>

namespace sorbel {

/// What a layout library says of one of its display items.
class DisplayElementDescription {
public:
    virtual ~DisplayElementDescription() = default;
};

/// How a layout container places one of its children.
class DisplayElementChildDescription {
public:
    virtual ~DisplayElementChildDescription() = default;
};

/// One named display state of a container.
class DisplayStateDescription {};

class DisplayElementContainerDescription : public DisplayElementDescription {
public:
    /// None when the layout defines no state of that name.
    std::shared_ptr<const DisplayStateDescription> getDisplayStateDescriptionByName(const std::string& name) const {
        const auto state = states.find(name);
        return state == states.end() ? nullptr : state->second;
    }

    std::map<std::string, std::shared_ptr<const DisplayStateDescription>> states;
};

class TextFieldDisplayElementDescription : public DisplayElementDescription {
public:
    /// What the field shows at first: the key of a localised text, or a number.
    std::string text;
};

} // namespace sorbel
