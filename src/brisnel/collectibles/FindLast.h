#pragma once

#include <algorithm>
#include <vector>

namespace brisnel {

/// The last of the entries whose member has that value, since a later entry of a configuration replaces an earlier one;
/// none when there is none.
template <class T, class Member, class Value>
const T* findLast(const std::vector<T>& entries, Member member, const Value& value) {
    const auto found =
        std::find_if(entries.rbegin(), entries.rend(), [&](const T& entry) { return *(entry.*member) == value; });
    return found == entries.rend() ? nullptr : &*found;
}

} // namespace brisnel
