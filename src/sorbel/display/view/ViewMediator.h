#pragma once

#include "platform/context/MediatorMap.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// The mediator of a view of the class V.
template <class V>
class ViewMediator : public Described<ViewMediator<V>, Mediator> {
protected:
    V& view() const { return *_view; }

private:
    Shared<V> _view;
};

} // namespace sorbel
