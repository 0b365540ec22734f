#pragma once

#include "platform/context/MediatorMap.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// The mediator of a view of the class V. One that needs shared objects takes them in its constructor, after the view.
template <class V>
class ViewMediator : public platform::Described<ViewMediator<V>, platform::Mediator> {
public:
    explicit ViewMediator(std::shared_ptr<V> view) : _view(std::move(view)) {}

protected:
    V& view() const { return *_view; }

private:
    std::shared_ptr<V> _view;
};

} // namespace sorbel
