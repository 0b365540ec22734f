#pragma once

#include "sorbel/display/view/View.h"

#include <functional>
#include <unordered_map>

namespace sorbel {

/// Makes views of what a layout gives settings to, and puts them where the view tree follows the display tree. A key,
/// written below the child in the layout, says of which class the view is, or what a component does to it.
class ViewComponentBuilderDirector : public Described<ViewComponentBuilderDirector, Object> {
public:
    /// A layout can ask for views of that class, which its constructor makes from an element alone.
    template <class ViewClass>
    void mapKeyToClass(const std::string& key) {
        _viewClasses[key] = &classOf<ViewClass>();
    }
    /// A layout can ask for that component, which is made from a view and the settings of the layout.
    template <class Component>
    void mapKeyToComponent(const std::string& key) {
        _components[key] = {&classOf<Component>(), [](View& view, const Record& params) -> std::shared_ptr<IComponent> {
                                return create<Component>(view, params);
                            }};
    }

    /// Gives views to what is in an element of the root view. Those that the root view has already get their place.
    void bindElementChildren(const IDisplayElement& element, View& rootView);

private:
    struct ComponentKey {
        const Class* componentClass;
        std::shared_ptr<IComponent> (*make)(View&, const Record&);
    };

    using Views = std::vector<std::shared_ptr<View>>;

    /// The known views are those that an element below may have already.
    void bind(const IDisplayElement& element, View& parentView, const Views& known);
    std::shared_ptr<View> buildView(const DisplayElementChildDescription& child,
                                    const std::shared_ptr<IDisplayElement>& element) const;
    void addComponents(View& view, const DisplayElementChildDescription& child) const;

    std::unordered_map<std::string, const Class*> _viewClasses;
    std::unordered_map<std::string, ComponentKey> _components;
};

} // namespace sorbel
