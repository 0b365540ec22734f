#pragma once

#include "platform/sound/Sound.h"

#include <cstdint>
#include <functional>

namespace platform {

/// The loudspeaker. While it is on, it asks for what it plays on a thread of its own, also when that is silence.
class SoundDevice {
public:
    explicit SoundDevice(std::function<void(std::span<SoundFrame>)> fill) : _fill(std::move(fill)) {}
    /// Returns when the thread has ended.
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    /// It stays off when the machine has no loudspeaker, or doesn't let us have it now, as during a call.
    void turnOn();
    bool isOn() const { return _id != 0; }
    /// Whether it has gone while it was on, as with a headset that is pulled.
    bool isLost() const;
    /// Asks for nothing more. The thread ends a moment later, which the game doesn't wait for.
    void turnOff();

private:
    const std::function<void(std::span<SoundFrame>)> _fill;
    /// 0 while it is off.
    std::uint32_t _id = 0;
};

} // namespace platform
