#pragma once

#include "platform/sound/Sound.h"

#include <span>

namespace platform {

/// Turns the sound down where many together would be too loud, and up again within a moment. What is quieter than that
/// stays as it is.
class Limiter {
public:
    void apply(std::span<SoundFrame> frames);

private:
    float _gain = 1;
};

} // namespace platform
