#pragma once

#include "platform/tween/Playable.h"

#include <vector>

namespace platform {

/// Plays tweens and other timelines, one after another or side by side. Everything in it plays again when it does.
class Timeline : public Described<Timeline, Playable> {
public:
    using Described::Described;

    /// Adds one that starts when all the others have ended.
    void append(std::shared_ptr<Playable> child) { insert(std::move(child), duration()); }
    void insert(std::shared_ptr<Playable> child, double time = 0);
    void clear() { std::exchange(_children, {}).clear(); }

protected:
    double duration() const override;
    void show(double time) override;
    void rewind() override;

private:
    struct Child {
        std::shared_ptr<Playable> playable;
        double time;
    };

    std::vector<Child> _children;
};

} // namespace platform
