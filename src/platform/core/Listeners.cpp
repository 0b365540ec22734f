#include "platform/core/Listeners.h"

#include <algorithm>

namespace platform {

void ListenerList::add(AnyCallback listener, int priority, bool isOnce) {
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

void ListenerList::remove(const AnyCallback& listener) {
    if (const auto entry = find(listener); entry != _entries.end())
        remove(*entry);
    if (_runs == 0)
        tidy();
}

void ListenerList::removeAll() {
    for (Entry& entry : _entries)
        remove(entry);
    if (_runs == 0)
        tidy();
}

bool ListenerList::isEmpty() const {
    return std::ranges::none_of(_entries, &Entry::isHeard);
}

std::vector<ListenerList::Entry>::iterator ListenerList::find(const AnyCallback& listener) {
    return std::ranges::find_if(_entries,
                                [&](const Entry& entry) { return entry.isHeard() && entry.listener == listener; });
}

void ListenerList::tidy() {
    // Dropping a listener can drop an object's last owner, whose destructor must not find the list half changed.
    const Dispatch dispatch;
    _isUntidy = false;
    std::erase_if(_entries, [](const Entry& entry) { return !entry.isHeard(); });
    std::ranges::stable_sort(_entries, std::greater(), &Entry::priority);
}

} // namespace platform
