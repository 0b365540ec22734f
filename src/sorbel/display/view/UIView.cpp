/*
 * Keeps a list of the UI views that are in a parent, and finds a view by searching that list for
 * its name.
 */
#include "sorbel/display/view/UIView.h"

#include <algorithm>

namespace sorbel {
namespace {

/// In the order of coming.
std::vector<UIView*> registeredViews;

} // namespace

UIView::~UIView() {
    // A parent's destructor clears the child's pointer without calling onRemovedFromView(), so a
    // view can still be listed here.
    std::erase(registeredViews, this);
}

std::shared_ptr<UIView> UIView::getByName(std::string_view name) {
    const auto found = std::find_if(registeredViews.begin(), registeredViews.end(),
                                    [&](const UIView* view) { return view->isNamed() && view->name() == name; });
    return found == registeredViews.end() ? nullptr : sharedFrom(*found);
}

void UIView::onAddedToView(View& parent) {
    registeredViews.push_back(this);
    View::onAddedToView(parent);
}

void UIView::onRemovedFromView(View& parent) {
    std::erase(registeredViews, this);
    View::onRemovedFromView(parent);
}

} // namespace sorbel
