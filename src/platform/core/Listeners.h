#pragma once

#include "platform/core/Callback.h"

#include <cstdint>
#include <exception>
#include <vector>

namespace platform {

/// Hands what was just caught to whoever reports the errors of callbacks.
void reportCaught();

/// The list behind Listeners, which is the same whatever they take.
class ListenerList {
public:
    void removeAll();
    bool isEmpty() const;

protected:
    struct Entry {
        AnyCallback listener;
        std::int64_t priority; ///< Wide, so that the entry's size is a power of two and counting takes no division.
        bool isOnce;
        bool isRemoved;

        bool isHeard() const { return !isRemoved && listener.isAlive(); }
    };

    /// While the list is being called, its entries keep their places.
    struct Run {
        explicit Run(ListenerList& all) : listeners(all) { ++listeners._runs; }
        ~Run() {
            if (--listeners._runs == 0 && listeners._isUntidy)
                listeners.tidy();
        }
        Dispatch dispatch;
        ListenerList& listeners;
    };

    void add(AnyCallback listener, int priority, bool isOnce);
    void remove(const AnyCallback& listener);
    void remove(Entry& entry) {
        entry.isRemoved = true;
        _isUntidy = true;
    }

    std::vector<Entry> _entries;

private:
    std::vector<Entry>::iterator find(const AnyCallback& listener);
    void tidy();

    /// How many calls are under way, one inside the other.
    int _runs = 0;
    bool _isUntidy = false;
};

/// The listeners of one signal or one event type, called by priority and then in the order of adding.
///
/// The list may change while it is being called: a listener added then hears the next call, one removed then hears
/// nothing more. What a listener throws keeps no other from hearing the call.
template <class... Arguments>
class Listeners : public ListenerList {
public:
    using Listener = Callback<void(Arguments...)>;

    /// A listener is held once, however often it is added.
    void add(Listener listener, int priority = 0, bool isOnce = false) {
        ListenerList::add(std::move(listener), priority, isOnce);
    }
    void remove(const Listener& listener) { ListenerList::remove(listener); }

    /// The first error that a listener throws goes on in the end, and all others are reported.
    void call(Arguments... arguments) {
        std::exception_ptr first;
        const auto keepFirst = [&] {
            if (first)
                reportCaught();
            else
                first = std::current_exception();
        };
        callWhile([] { return true; }, keepFirst, static_cast<Arguments>(arguments)...);
        if (first)
            std::rethrow_exception(first);
    }

    /// Calls the listeners for as long as the condition holds, and onError() where the error of one was caught.
    template <class Condition, class OnError>
    void callWhile(Condition condition, OnError onError, Arguments... arguments) {
        const Run run(*this);
        const std::size_t count = _entries.size();
        for (std::size_t index = 0; index < count && condition(); ++index) {
            Entry& entry = _entries[index];
            if (!entry.isHeard()) {
                ListenerList::remove(entry);
                continue;
            }
            if (entry.isOnce)
                ListenerList::remove(entry);
            try {
                entry.listener.template call<Arguments...>(arguments...);
            } catch (...) {
                onError();
            }
        }
    }
};

} // namespace platform
