#pragma once

#include "platform/runtime/Timer.h"
#include "platform/sound/SoundChannel.h"
#include "sorbel/audio/AudioCategory.h"
#include "sorbel/audio/AudioPitchShifter.h"

namespace sorbel {

class AudioEngine;

/// One playing of a sound, with a volume and a pan of its own, beside those of the engine and the category.
class AudioChannel : public Described<AudioChannel, Object> {
public:
    AudioChannel(const AudioEngine& engine, std::optional<AudioCategory> category)
        : _engine(&engine), _category(category) {}

    /// Starts a sound, silent until its volume is set. False when no more sounds can play.
    bool play(std::shared_ptr<const Sound> sound, double startMs);
    /// The same at another pitch, and always from the start.
    bool playPitched(std::shared_ptr<const Sound> sound, double pitch);
    /// Without a word.
    void stop();

    double volume() const { return _volume; }
    /// Below 0 counts as 0; there is no upper bound.
    void setVolume(double volume);
    double pan() const { return _pan; }
    void setPan(double pan);
    /// 1 when the sound doesn't play pitched; setting it then does nothing.
    double pitch() const { return _shifter ? _shifter->pitch() : 1; }
    void setPitch(double pitch);
    double position() const { return _channel ? _channel->position() : 0; }

    void fadeIn(double volume, double ms);
    /// The channel completes when the fade has ended.
    void fadeOutAndStop(double ms) { fadeTo(0, ms, bound<&AudioChannel::complete>(this)); }
    /// Takes over the volume of the engine and the category.
    void refreshMixer();

    Signal<> completed;

private:
    void fadeTo(double volume, double ms, Callback<void()> ended);
    void stopFade();
    void complete();

    const AudioEngine* _engine;
    std::optional<AudioCategory> _category;
    std::shared_ptr<SoundChannel> _channel;
    std::shared_ptr<AudioPitchShifter> _shifter;
    std::shared_ptr<Timer> _fade;
    double _volume = 1;
    double _pan = 0;
};

} // namespace sorbel
