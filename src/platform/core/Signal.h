#pragma once

#include "platform/core/Listeners.h"

namespace platform {

/// A typed event with one source. Calls its listeners at once, in the order of adding.
template <class... Arguments>
class Signal {
public:
    using Listener = Callback<void(Arguments...)>;

    void add(Listener listener) { _listeners.add(std::move(listener)); }
    /// The listener is removed right before its only call.
    void addOnce(Listener listener) { _listeners.add(std::move(listener), 0, true); }
    void remove(const Listener& listener) { _listeners.remove(listener); }
    void removeAll() { _listeners.removeAll(); }
    bool hasListeners() const { return !_listeners.isEmpty(); }

    void dispatch(Arguments... arguments) { _listeners.call(static_cast<Arguments>(arguments)...); }

private:
    Listeners<Arguments...> _listeners;
};

} // namespace platform
