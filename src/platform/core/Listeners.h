#pragma once

#include "platform/core/Callback.h"

#include <algorithm>
#include <cstdint>
#include <exception>
#include <vector>

namespace platform {

/// Hands what was just caught to whoever reports the errors of callbacks.
void reportCaught();

/// The listeners of one signal or one event type, called by priority and then in the order of adding.
///
/// The list may change while it is being called: a listener added then hears the next call, one removed then hears
/// nothing more. What a listener throws keeps no other from hearing the call.
template <class... Arguments>
class Listeners {
public:
    using Listener = Callback<void(Arguments...)>;

    /// A listener is held once, however often it is added.
    void add(Listener listener, int priority = 0, bool isOnce = false) {
        if (find(listener) != _entries.end())
            return;
        if (_runs == 0 && !_entries.empty() && _entries.back().priority < priority)
            _isUntidy = true;
        _entries.push_back({std::move(listener), priority, isOnce, false});
        if (_runs > 0)
            _isUntidy = true;
        else if (_isUntidy)
            tidy();
    }

    void remove(const Listener& listener) {
        if (auto entry = find(listener); entry != _entries.end())
            remove(*entry);
        if (_runs == 0)
            tidy();
    }

    void removeAll() {
        for (Entry& entry : _entries)
            remove(entry);
        if (_runs == 0)
            tidy();
    }

    bool isEmpty() const {
        return std::none_of(_entries.begin(), _entries.end(), [](const Entry& entry) { return entry.isHeard(); });
    }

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
                remove(entry);
                continue;
            }
            if (entry.isOnce)
                remove(entry);
            try {
                entry.listener(arguments...);
            } catch (...) {
                onError();
            }
        }
    }

private:
    struct Entry {
        Listener listener;
        std::int64_t priority; ///< Wide, so that the entry's size is a power of two and counting takes no division.
        bool isOnce;
        bool isRemoved;

        bool isHeard() const { return !isRemoved && listener.isAlive(); }
    };

    /// While the list is being called, its entries keep their places.
    struct Run {
        explicit Run(Listeners& all) : listeners(all) { ++listeners._runs; }
        ~Run() {
            if (--listeners._runs == 0 && listeners._isUntidy)
                listeners.tidy();
        }
        Dispatch dispatch;
        Listeners& listeners;
    };

    auto find(const Listener& listener) {
        return std::find_if(_entries.begin(), _entries.end(),
                            [&](const Entry& entry) { return entry.isHeard() && entry.listener == listener; });
    }

    void remove(Entry& entry) {
        entry.isRemoved = true;
        _isUntidy = true;
    }

    void tidy() {
        // Dropping a listener can drop an object's last owner, whose destructor must not find the list half changed.
        const Dispatch dispatch;
        _isUntidy = false;
        std::erase_if(_entries, [](const Entry& entry) { return !entry.isHeard(); });
        std::stable_sort(_entries.begin(), _entries.end(),
                         [](const Entry& a, const Entry& b) { return a.priority > b.priority; });
    }

    std::vector<Entry> _entries;
    /// How many calls are under way, one inside the other.
    int _runs = 0;
    bool _isUntidy = false;
};

} // namespace platform
