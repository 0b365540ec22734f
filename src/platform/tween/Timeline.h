#pragma once

#include "platform/tween/Playable.h"

#include <vector>

namespace platform {

/// Plays tweens and other timelines, one after another or side by side. Everything in it plays again when it does.
class Timeline : public Described<Timeline, Playable> {
public:
    using Described::Described;

    /// Adds one that starts when all the others have ended.
    void append(std::shared_ptr<Playable> child) { insert(std::move(child), _duration); }
    void insert(std::shared_ptr<Playable> child, double time = 0);
    void clear();

protected:
    double duration() const override { return _duration; }
    void show(double time) override;
    void rewind() override;

private:
    double _duration = 0;
    std::vector<std::shared_ptr<Playable>> _children;
};

} // namespace platform
