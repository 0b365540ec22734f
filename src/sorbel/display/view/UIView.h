#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// A view that can be found by its name from anywhere while it is in a parent.
class UIView : public Described<UIView, View> {
public:
    using Described::Described;
    ~UIView() override;

    /// The first that came of those with that name; none for a name that the display list made up.
    static std::shared_ptr<UIView> getByName(std::string_view name);

protected:
    void onAddedToView(View& parent) override;
    void onRemovedFromView(View& parent) override;
};

/// A user interface view that holds others, in its own container if it isn't given an element. Its children hear of
/// every resize.
class UIContainerView : public Described<UIContainerView, UIView> {
public:
    explicit UIContainerView(std::shared_ptr<IDisplayElement> element = nullptr, std::string name = {})
        : Described(std::move(element), std::move(name)) {
        makeContainer();
        passEveryResize();
    }
};

} // namespace sorbel
