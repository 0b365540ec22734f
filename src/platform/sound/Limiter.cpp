#include "platform/sound/Limiter.h"

#include <algorithm>
#include <cmath>

namespace platform {

void Limiter::apply(std::span<SoundFrame> frames) {
    // A decibel below the most that there is, since what is heard between two samples can be louder than both.
    constexpr float loudest = 0.89f;
    // A fifth of a second from silence to the full volume.
    constexpr float recovery = 5.0f / Sound::rate;
    for (SoundFrame& frame : frames) {
        const float peak = std::max(std::abs(frame.left), std::abs(frame.right));
        _gain = std::min(1.0f, _gain + recovery);
        if (peak * _gain > loudest)
            _gain = loudest / peak;
        frame = {std::clamp(frame.left * _gain, -loudest, loudest), std::clamp(frame.right * _gain, -loudest, loudest)};
    }
}

} // namespace platform
