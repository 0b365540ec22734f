#pragma once

#include "platform/core/Find.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

#include <unordered_map>

namespace sorbel {

/// The layouts of one asset pack: symbols by their names, with the fonts and tweens that they use.
class DisplayLibraryDescription {
public:
    /// Reads a whole library. Throws when a symbol can't be read.
    explicit DisplayLibraryDescription(pugi::xml_node root);

    const std::string& name() const { return _name; }

    /// Each is none when the library has nothing of that name and kind.
    std::shared_ptr<const DisplayElementDescription> element(const std::string& name) const {
        return valueIn(_elements, name);
    }
    std::shared_ptr<const FontElementDescription> font(const std::string& name) const { return valueIn(_fonts, name); }
    std::shared_ptr<const TweenAnimationDescription> tween(const std::string& name) const {
        return valueIn(_tweens, name);
    }

private:
    template <class Item>
    using Items = std::unordered_map<std::string, std::shared_ptr<const Item>>;

    template <class Item>
    void add(Items<Item>& items, std::shared_ptr<const Item> item);

    std::string _name;
    Items<DisplayElementDescription> _elements;
    Items<FontElementDescription> _fonts;
    Items<TweenAnimationDescription> _tweens;
};

} // namespace sorbel
