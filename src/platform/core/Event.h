#pragma once

#include "platform/core/Class.h"
#include "platform/core/EventType.h"

namespace platform {

/// Something that happened, on its way through its listeners.
class Event : public Described<Event, Object> {
public:
    explicit Event(EventType type, bool bubbles = false) : _type(type), _bubbles(bubbles) {}

    const EventType& type() const { return _type; }
    /// Whether the event goes on to the ancestors of the node that raised it.
    bool bubbles() const { return _bubbles; }

    /// No further node hears the event; the other listeners of this one do.
    void stopPropagation() { _isStopped = true; }
    /// No further listener hears the event.
    void stopImmediatePropagation() { _isStopped = _isStoppedAtOnce = true; }

    /// Keeps the platform from what it does by itself after the event.
    void preventDefault() { _isDefaultPrevented = true; }
    bool isDefaultPrevented() const { return _isDefaultPrevented; }

    /// What is delivered in place of an event that is dispatched a second time.
    virtual std::shared_ptr<Event> clone() const { return create<Event>(_type, _bubbles); }

private:
    friend class EventDispatcher;

    EventType _type;
    bool _bubbles;
    bool _isStopped = false;
    bool _isStoppedAtOnce = false;
    bool _isDefaultPrevented = false;
    bool _isDispatched = false;
};

} // namespace platform
