#pragma once

#include "platform/core/Layers.h"

namespace platform {

/// Where a map has the value of a key; none when it has no such key.
template <class Map, class Key>
auto* findIn(Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

/// The value of a key; an empty one when the map has no such key.
template <class Map, class Key>
typename Map::mapped_type valueIn(const Map& map, const Key& key) {
    const auto* value = findIn(map, key);
    return value ? *value : typename Map::mapped_type();
}

} // namespace platform
