#pragma once

#include "platform/context/MediatorMap.h"
#include "platform/core/Log.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// The mediator of a view of the class V. One that needs shared objects takes them in its constructor, after the view.
template <class V>
class ViewMediator : public platform::Described<ViewMediator<V>, platform::Mediator> {
public:
    explicit ViewMediator(std::shared_ptr<V> view) : _view(std::move(view)) {}

protected:
    V& view() const { return *_view; }

    /// Has every event of that type, from the view or below it, go to the application's bus, too.
    void passOn(platform::EventType type) {
        _view->bindEvent(
            type, platform::bound(this, [this](IDataEvent& event) {
                if (!this->bus().hasEventListener(event.type()))
                    platform::Logger("ViewMediator").warn("Nobody hears {} on the bus", event.type().text());
                this->bus().dispatchEvent(TarnelDataEvent(event.type(), event.data()));
            }));
    }

private:
    std::shared_ptr<V> _view;
};

} // namespace sorbel
