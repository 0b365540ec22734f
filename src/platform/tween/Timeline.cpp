#include "platform/tween/Timeline.h"

#include <algorithm>

namespace platform {

void Timeline::insert(std::shared_ptr<Playable> child, double time) {
    child->placeAt(time);
    _duration = std::max(_duration, child->_startTime + child->duration() / child->_timeScale);
    if (isPlaying())
        child->rewind();
    _children.push_back(std::move(child));
}

void Timeline::clear() {
    _duration = 0;
    std::exchange(_children, {}).clear();
}

void Timeline::show(double time) {
    for (std::size_t index = 0; index < _children.size(); ++index)
        _children[index]->advanceTo(time);
}

void Timeline::rewind() {
    Playable::rewind();
    for (const auto& child : _children)
        child->rewind();
}

} // namespace platform
