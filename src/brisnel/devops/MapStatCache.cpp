/*
 * Keeps a stack of map ids and the latest status of each map, and dispatches a signal when either
 * is changed.
 */
#include "brisnel/devops/MapStatCache.h"

#include "platform/core/Find.h"

namespace brisnel {

void MapStatCache::pushMap(const std::string& mapId) {
    const std::string former = topMap();
    if (mapId == former)
        return;
    _stack.push_back(mapId);
    topMapUpdated.dispatch(former, mapId);
}

std::string MapStatCache::popMap() {
    const std::string former = topMap();
    if (!_stack.empty()) {
        _stack.pop_back();
        topMapUpdated.dispatch(former, topMap());
    }
    return former;
}

void MapStatCache::clearMapStack() {
    // Pops one at a time, so that listeners hear of every step down.
    while (!_stack.empty())
        popMap();
}

void MapStatCache::setMapStatus(MapStat status) {
    if (status.mapState == MapStat::STATE_NEW)
        status.mapState = MapStat::STATE_NEWLY_UNLOCKED;
    // Stored before it is dispatched, so a listener that calls getMapStatus() finds the new
    // status.
    mapStatUpdate.dispatch(_stats[status.mapId] = status);
}

const MapStat* MapStatCache::getMapStatus(const std::string& mapId) const {
    return findIn(_stats, mapId);
}

} // namespace brisnel
