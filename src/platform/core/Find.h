#pragma once

#include "platform/core/Layers.h"

#include <algorithm>
#include <functional>
#include <ranges>

namespace platform {

/// The first element that has the value, as a whole or in that member; in a map, what it has for the key. None when
/// there is none:
///
///     if (const Prize* const prize = findIn(prizes, rank, &Prize::rank))
template <std::ranges::range All, class Value, class Member = std::identity>
auto* findIn(All&& all, const Value& value, Member member = {}) {
    if constexpr (requires { typename std::remove_cvref_t<All>::mapped_type; }) {
        const auto found = all.find(value);
        return found == all.end() ? nullptr : &found->second;
    } else {
        const auto found = std::ranges::find(all, value, member);
        return found == std::ranges::end(all) ? nullptr : &*found;
    }
}

/// What a map has for the key; for one that it lacks, an empty value, such as a null pointer.
template <class Map, class Key>
typename Map::mapped_type valueIn(const Map& map, const Key& key) {
    const auto* const value = findIn(map, key);
    return value ? *value : typename Map::mapped_type();
}

} // namespace platform
