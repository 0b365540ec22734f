/*
 * Passes what a channel's holder asks on to its voice, once the mixer has caught up, so that it
 * applies to the present moment; without a voice, a request does nothing or answers 0.
 */
#include "platform/sound/SoundChannel.h"

#include "platform/sound/Mixer.h"

#include <algorithm>

namespace platform {

SoundFrame SoundTransform::gain() const {
    // A pan of 0.5 halves the left ear and leaves the right one whole, as 1.5 is clamped to 1.
    return {static_cast<float>(volume * std::clamp(1 - pan, 0.0, 1.0)),
            static_cast<float>(volume * std::clamp(1 + pan, 0.0, 1.0))};
}

double SoundChannel::position() const {
    if (!_voice)
        return 0;
    _mixer->catchUp();
    return static_cast<double>(_voice->position()) / Sound::framesPerMs;
}

void SoundChannel::setTransform(SoundTransform transform) {
    if (!_voice)
        return;
    _mixer->catchUp();
    _voice->setGain(transform.gain());
}

void SoundChannel::stop() {
    if (!_voice)
        return;
    _mixer->catchUp();
    _voice->stop();
    // This clears _voice, so that stopping again, as the destructor does, has no effect.
    _mixer->release(*this);
}

} // namespace platform
