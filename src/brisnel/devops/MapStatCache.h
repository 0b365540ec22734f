#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

#include <map>
#include <string>
#include <vector>

namespace brisnel {

/// How far a player is with a map.
struct MapStat {
    enum State : std::int32_t { STATE_NEWLY_UNLOCKED = -2, STATE_LOCKED = 0, STATE_ACTIVE = 1, STATE_NEW = 2 };

    std::string mapId;
    std::int32_t mapState;
};

/// The maps that are open on top of each other, and how far the player is with each.
class MapStatCache : public Described<MapStatCache, Object> {
public:
    /// The former top and the new one; empty for none.
    Signal<const std::string&, const std::string&> topMapUpdated;
    Signal<const MapStat&> mapStatUpdate;

    std::string topMap() const { return _stack.empty() ? "" : _stack.back(); }
    /// Does nothing for the map that is on top already.
    void pushMap(const std::string& mapId);
    /// Gives the map that was on top.
    std::string popMap();
    void clearMapStack();

    /// A map that is new has been unlocked since it was last looked at.
    void setMapStatus(MapStat status);
    const MapStat* getMapStatus(const std::string& mapId) const;
    void clearMapStatus() { _stats.clear(); }

private:
    std::vector<std::string> _stack;
    std::map<std::string, MapStat> _stats;
};

} // namespace brisnel
