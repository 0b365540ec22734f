#pragma once

#include "platform/runtime/Timer.h"

#include <optional>

namespace platform {

/// What becomes of something that the player does at a simulated network.
struct Course {
    bool fails = false;
    /// None for what nothing comes of.
    std::optional<double> delayMs = 0;

    void follow(Callback<void()> end) const {
        if (delayMs == 0)
            end();
        else if (delayMs)
            after(*delayMs, std::move(end));
    }
};

} // namespace platform
