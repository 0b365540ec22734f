/*
 * Passes its own time on to its children, which start and last within that time, and rewinds them
 * all when it starts over.
 */
#include "platform/tween/Timeline.h"

#include <algorithm>

namespace platform {

void Timeline::insert(std::shared_ptr<Playable> child, double time) {
    child->placeAt(time);
    if (isPlaying())
        child->rewind();
    _children.push_back({std::move(child), time});
}

double Timeline::duration() const {
    double end = 0;
    // The start includes the delay: placed at 1 with a delay of 0.5, a child of length 2 at scale
    // 2 ends at 2.5.
    for (const auto& [child, time] : _children)
        end = std::max(end, child->_startTime + child->duration() / child->_timeScale);
    return end;
}

void Timeline::show(double time) {
    for (std::size_t index = 0; index < _children.size(); ++index)
        _children[index].playable->advanceTo(time);
}

void Timeline::rewind() {
    Playable::rewind();
    for (const auto& [child, time] : _children) {
        child->placeAt(time);
        child->rewind();
    }
}

} // namespace platform
