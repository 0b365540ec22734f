/*
 * Walks down the children of a display element and finds or makes a view for those that the layout
 * gives settings. Each view goes under the nearest view above it and then gets the components of
 * its remaining settings groups. A child that ends up without a view hands its parent view on to
 * its own children, so the view tree can skip levels of the display tree. Keys have to be mapped
 * before the binding that meets them.
 */
#include "sorbel/display/view/ViewComponentBuilderDirector.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

#include <algorithm>

namespace sorbel {
namespace {

/// The view and its children.
std::vector<std::shared_ptr<View>> nearestViews(View& view) {
    // A copy, so child views that are added during the walk neither disturb the search nor turn up
    // in it.
    std::vector<std::shared_ptr<View>> views{sharedFrom(&view)};
    views.insert(views.end(), view.childViews().begin(), view.childViews().end());
    return views;
}

} // namespace

void ViewComponentBuilderDirector::bindElementChildren(const IDisplayElement& element, View& rootView) {
    bind(element, rootView, nearestViews(rootView));
}

void ViewComponentBuilderDirector::bind(const IDisplayElement& element, View& parentView, const Views& known) {
    const auto* container = dynamic_cast<const IDisplayElementContainer*>(&element);
    if (!container)
        return;
    for (const auto& child : container->getChildrenElementsByClass<IDisplayElement>()) {
        const auto placed = child->instanceDescription();
        if (!placed)
            continue;
        const auto found =
            std::ranges::find_if(known, [&](const auto& view) { return view->element()->equals(*child); });
        const bool isKnown = found != known.end();
        const auto view = isKnown ? *found : buildView(*placed, child);
        // It couldn't be made whole, and has taken its element with it.
        if (view && view->isDisposed())
            continue;
        // The known views include the one that the walk started from, which must not become its
        // own child.
        if (view && view.get() != &parentView) {
            if (view->parentView() != &parentView)
                parentView.addChildView(view);
            addComponents(*view, *placed);
        }
        // Below a found view the search goes on among that view and its children. Otherwise the
        // same list still holds: if V is a child view of the root and a new view A is made for an
        // element around V's element, V is found one level further down and put under A.
        bind(*child, view ? *view : parentView, isKnown ? nearestViews(*view) : known);
    }
}

/// None for a child that the layout gives no settings, or that is no fit for them. One whose word no feature has
/// brought is hidden.
std::shared_ptr<View> ViewComponentBuilderDirector::buildView(const DisplayElementChildDescription& child,
                                                              const std::shared_ptr<IDisplayElement>& element) const {
    if (child.paramsGroups.empty())
        return nullptr;
    const Class* viewClass = &classOf<View>();
    if (const InstanceParamsGroup* group = child.paramsGroup(ViewComponentMutexes::CLASS)) {
        // Without a group for the class, the child gets a plain View.
        viewClass = valueIn(_viewClasses, group->paramsType);
        if (!viewClass) {
            element->setVisible(false);
            return nullptr;
        }
    }
    const Value value(element);
    // An AnchorView, for one, is made around an IDisplayElementContainer, so an element that is no
    // container gets the error and no view.
    if (viewClass->madeAround()->isInstance(*value.object()))
        return std::dynamic_pointer_cast<View>(viewClass->make({&value, 1}));
    logError("\nFailed to create a {} named {} because it's not an {} object type.\nPlease make sure that the symbol "
             "has the {} properties setup correctly.",
             viewClass->name(), element->name(), viewClass->madeAround()->name(), viewClass->name());
    return nullptr;
}

void ViewComponentBuilderDirector::addComponents(View& view, const DisplayElementChildDescription& child) const {
    for (const InstanceParamsGroup& group : child.paramsGroups) {
        if (group.mutex == ViewComponentMutexes::CLASS)
            continue;
        // A view holds one component of a class at most from here, so binding the same view again
        // adds nothing twice.
        const auto* key = findIn(_components, group.paramsType);
        if (!key)
            logWarn("Unknown key {}", group.paramsType);
        else if (!view.components().hasComponentOfType(*key->componentClass))
            view.components().addComponent(key->make(view, *group.params));
    }
}

} // namespace sorbel
