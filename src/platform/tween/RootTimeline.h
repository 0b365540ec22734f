#pragma once

#include "platform/tween/Playable.h"

#include <vector>

namespace platform {

/// What everything that plays is on in the end. There is one root that counts seconds and one that counts frames; they
/// move only when they are told to.
class RootTimeline {
public:
    static RootTimeline& of(TimeUnit unit);

    /// Drops everything that plays, and starts from 0.
    void reset();
    /// Plays everything up to that time.
    void advanceTo(double time);
    double time() const { return _time; }

private:
    friend class Playable;

    void add(Playable& playable);

    double _time = 0;
    std::vector<std::shared_ptr<Playable>> _playing;
};

} // namespace platform
