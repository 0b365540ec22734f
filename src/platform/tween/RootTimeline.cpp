/*
 * Keeps two clocks, one for each time unit, and passes every new time on to what plays on them.
 * add() lists a playable once however often it is restarted, and advanceTo() takes it off when it
 * has ended.
 */
#include "platform/tween/RootTimeline.h"

#include "platform/runtime/Loop.h"

#include <algorithm>

namespace platform {

RootTimeline& RootTimeline::of(TimeUnit unit) {
    static RootTimeline roots[2];
    return roots[static_cast<int>(unit)];
}

void RootTimeline::reset() {
    _time = 0;
    for (const auto& playable : std::exchange(_playing, {}))
        playable->_isOnRoot = false;
}

void RootTimeline::add(Playable& playable) {
    if (!std::exchange(playable._isOnRoot, true))
        _playing.push_back(sharedFrom(&playable));
}

void RootTimeline::advanceTo(double time) {
    const Dispatch dispatch;
    _time = time;
    // What starts meanwhile waits for the next time; a reset leaves nothing to go on with.
    const std::size_t count = _playing.size();
    for (std::size_t index = 0; index < std::min(count, _playing.size()); ++index)
        Loop::current().guard([time, &playable = *_playing[index]] { playable.advanceTo(time); });
    // Done after the loop, so that the indexes hold. One that ended and was restarted meanwhile
    // keeps its one place.
    std::erase_if(_playing, [](const auto& playable) {
        playable->_isOnRoot = playable->isPlaying();
        return !playable->_isOnRoot;
    });
}

} // namespace platform
