#pragma once

#include "platform/sound/Sound.h"

namespace sorbel {

/// Plays a sound faster and higher, or slower and lower, from its first frame on.
class AudioPitchShifter {
public:
    AudioPitchShifter(std::shared_ptr<const Sound> sound, double pitch)
        : _sound(Sound::read(std::move(sound))), _pitch(pitch) {}

    double pitch() const { return _pitch; }
    /// 2 plays twice as fast. Holds from the next block on.
    void setPitch(double pitch) { _pitch = pitch; }

    /// A generator, as the mixer plays it.
    std::size_t fill(std::span<SoundFrame> block);

private:
    /// Goes on by a frame. False behind the last one.
    bool advance();

    SoundGenerator _sound;
    double _pitch;
    std::vector<SoundFrame> _piece;
    std::size_t _taken = 0;
    bool _isOver = false;
    /// What is played next lies between these two, or beyond: at first there is none of them yet.
    SoundFrame _frame;
    SoundFrame _next;
    double _progress = 2;
};

} // namespace sorbel
