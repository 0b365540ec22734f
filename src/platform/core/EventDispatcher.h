#pragma once

#include "platform/core/Event.h"
#include "platform/core/Listeners.h"

#include <memory>
#include <vector>

namespace platform {

/// Delivers events by their type, at once, to the listeners of that type.
///
/// A listener may take a class derived from Event; it then hears only events of that class. What a listener throws is
/// reported: the others hear the event all the same, and whoever sent it goes on.
class EventDispatcher : public Described<EventDispatcher, Object> {
public:
    using Listener = Callback<void(Event&)>;

    /// Higher priorities hear the event first, equal ones in the order of adding.
    void addEventListener(EventType type, Listener listener, int priority = 0);
    /// The listener is removed right before its only call.
    void addOnce(EventType type, Listener listener, int priority = 0);
    void removeEventListener(EventType type, const Listener& listener);
    void removeEventListeners(EventType type);
    void removeEventListeners();
    bool hasEventListener(EventType type) const;

    /// Delivers the event to the listeners here and, when it bubbles, to those of each ancestor, as the ancestors were
    /// when it began. False when a listener prevented what the platform does by itself.
    bool dispatchEvent(Event& event);
    bool dispatchEvent(Event&& event) { return dispatchEvent(event); }

protected:
    /// Where a bubbling event goes next.
    virtual EventDispatcher* eventParent() const { return nullptr; }

private:
    using TypeListeners = Listeners<Event&>;

    TypeListeners* find(EventType type) const;
    TypeListeners& listenersOf(EventType type);
    void deliver(Event& event);
    void deliverUpwards(Event& event);

    /// The listeners by type, in an open hash table whose size is a power of two. Most dispatchers never have any.
    struct Slot {
        std::uint32_t typeId;
        std::unique_ptr<TypeListeners> listeners;
    };
    Slot& place(Slot slot);

    std::vector<Slot> _slots;
    std::size_t _used = 0;
};

} // namespace platform
