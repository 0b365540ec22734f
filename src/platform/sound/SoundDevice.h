#pragma once

#include "platform/sound/Sound.h"

#include <cstdint>
#include <functional>

namespace platform {

/// The loudspeaker. Asks for what it plays on a thread of its own, from its construction to its end.
class SoundDevice {
public:
    explicit SoundDevice(std::function<void(std::span<SoundFrame>)> fill);
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    /// False when the machine has no loudspeaker, or doesn't let us have it.
    bool isOpen() const { return _id != 0; }

private:
    const std::function<void(std::span<SoundFrame>)> _fill;
    std::uint32_t _id = 0;
};

} // namespace platform
