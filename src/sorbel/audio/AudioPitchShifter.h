#pragma once

#include "platform/sound/Sound.h"

namespace sorbel {

/// Plays a sound faster and higher, or slower and lower, from its first frame on.
class AudioPitchShifter {
public:
    AudioPitchShifter(std::shared_ptr<const platform::Sound> sound, double pitch)
        : _sound(std::move(sound)), _pitch(pitch) {}

    double pitch() const { return _pitch; }
    /// 2 plays twice as fast. Holds from the next block on.
    void setPitch(double pitch) { _pitch = pitch; }

    /// Fills the block with what comes next, and with silence after the end. False when the end had been reached.
    bool fill(std::span<platform::SoundFrame> block);

private:
    std::shared_ptr<const platform::Sound> _sound;
    double _pitch;
    /// The next frame of the sound, with the fraction that has passed of it.
    double _position = 0;
};

} // namespace sorbel
