#include "platform/core/EventDispatcher.h"

#include <algorithm>

namespace platform {

inline EventDispatcher::TypeListeners* EventDispatcher::find(EventType type) const {
    if (_slots.empty())
        return nullptr;
    const std::size_t mask = _slots.size() - 1;
    std::size_t index = type.id() & mask;
    while (_slots[index].typeId != type.id() && _slots[index].listeners)
        index = (index + 1) & mask;
    return _slots[index].listeners.get();
}

void EventDispatcher::addEventListener(EventType type, Listener listener, int priority) {
    listenersOf(type).add(std::move(listener), priority);
}

void EventDispatcher::addOnce(EventType type, Listener listener, int priority) {
    listenersOf(type).add(std::move(listener), priority, true);
}

void EventDispatcher::removeEventListener(EventType type, const Listener& listener) {
    if (TypeListeners* listeners = find(type))
        listeners->remove(listener);
}

void EventDispatcher::removeEventListeners(EventType type) {
    if (TypeListeners* listeners = find(type))
        listeners->removeAll();
}

void EventDispatcher::removeEventListeners() {
    for (Slot& slot : _slots)
        if (slot.listeners)
            slot.listeners->removeAll();
}

bool EventDispatcher::hasEventListener(EventType type) const {
    const TypeListeners* listeners = find(type);
    return listeners && !listeners->isEmpty();
}

inline void EventDispatcher::deliver(Event& event) {
    if (TypeListeners* listeners = find(event._type))
        listeners->callWhile([&] { return !event._isStoppedAtOnce; }, reportCaught, event);
}

bool EventDispatcher::dispatchEvent(Event& event) {
    if (std::exchange(event._isDispatched, true))
        return dispatchEvent(*event.clone());
    if (event._bubbles && eventParent())
        deliverUpwards(event);
    else
        deliver(event);
    return !event.isDefaultPrevented();
}

void EventDispatcher::deliverUpwards(Event& event) {
    const Dispatch dispatch;
    std::vector<EventDispatcher*, PoolAllocator<EventDispatcher*>> path;
    path.reserve(16);
    for (EventDispatcher* node = this; node; node = node->eventParent())
        if (node->find(event._type))
            path.push_back(node);
    for (EventDispatcher* node : path) {
        node->deliver(event);
        if (event._isStopped)
            break;
    }
}

EventDispatcher::TypeListeners& EventDispatcher::listenersOf(EventType type) {
    if (TypeListeners* known = find(type))
        return *known;

    if (_slots.size() < 2 * (_used + 1)) {
        std::vector<Slot> old(std::max<std::size_t>(4, 2 * _slots.size()));
        old.swap(_slots);
        for (Slot& slot : old)
            if (slot.listeners)
                place(std::move(slot));
    }
    ++_used;
    return *place({type.id(), std::make_unique<TypeListeners>()}).listeners;
}

EventDispatcher::Slot& EventDispatcher::place(Slot slot) {
    const std::size_t mask = _slots.size() - 1;
    std::size_t index = slot.typeId & mask;
    while (_slots[index].listeners)
        index = (index + 1) & mask;
    return _slots[index] = std::move(slot);
}

} // namespace platform
