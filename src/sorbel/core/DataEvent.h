#pragma once

#include "platform/core/EventDispatcher.h"
#include "platform/core/Value.h"

#include <memory>
#include <string_view>

namespace sorbel {

/// An event that carries data, mostly a Record. The data is shared by the sender, every listener and every copy.
class IDataEvent : public Described<IDataEvent, Event> {
public:
    explicit IDataEvent(EventType type, std::shared_ptr<Object> data = nullptr, bool bubbles = false)
        : Described(type, bubbles), _data(std::move(data)) {}

    const std::shared_ptr<Object>& data() const { return _data; }
    /// The data as the class T; none when it isn't one.
    template <class T>
    std::shared_ptr<T> data() const {
        return std::dynamic_pointer_cast<T>(_data);
    }

    /// A field of the data by its name: event.get("message").text()
    const Value& get(std::string_view name) const;
    /// An object in the data by its name: event.get<View>("targetView")
    template <class T>
    std::shared_ptr<T> get(std::string_view name) const {
        return get(name).template object<T>();
    }

    /// A copy with the same data object. A derived event that has to keep its class overrides this.
    virtual std::shared_ptr<IDataEvent> cloneAsDataEvent() const = 0;
    std::shared_ptr<Event> clone() const final { return cloneAsDataEvent(); }

private:
    std::shared_ptr<Object> _data;
};

/// An event of the application's bus.
class TarnelDataEvent : public Described<TarnelDataEvent, IDataEvent> {
public:
    using Described::Described;

    std::shared_ptr<IDataEvent> cloneAsDataEvent() const override;
};

/// An event of the display tree.
class VitrelDataEvent : public Described<VitrelDataEvent, IDataEvent> {
public:
    using Described::Described;

    std::shared_ptr<IDataEvent> cloneAsDataEvent() const override;
};

/// How views hear and raise the events of their display element.
class IEventHandler {
public:
    using Listener = EventDispatcher::Listener;

    virtual ~IEventHandler() = default;

    virtual void addEventListener(EventType type, Listener listener) = 0;
    virtual void removeEventListener(EventType type, const Listener& listener) = 0;
    virtual void removeEventListeners(EventType type) = 0;
    virtual void removeEventListeners() = 0;
    virtual bool hasEventListener(EventType type) const = 0;
    /// Raises a new data event of the element's display list.
    virtual void dispatchEventWith(EventType type, std::shared_ptr<Object> data = nullptr, bool bubbles = false) = 0;
};

} // namespace sorbel
