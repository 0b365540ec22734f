#pragma once

#include "platform/runtime/Alarm.h"
#include "sorbel/audio/AudioChannel.h"
#include "sorbel/audio/AudioParameters.h"
#include "sorbel/audio/IAudioInstance.h"

namespace sorbel {

struct AudioDescription;

/// One use of a sound: waits, plays, loops and repeats as its parameters say, until it ends or is stopped. The engine
/// holds it meanwhile, so nobody else has to.
class AudioInstance : public Described<AudioInstance, Object, IAudioInstance> {
public:
    /// The trigger is what the log calls the cause of the sound.
    AudioInstance(AudioEngine& engine, const AudioDescription& description, const AudioParameters& parameters,
                  std::string_view trigger)
        : _engine(&engine), _description(&description), _parameters(parameters), _trigger(trigger) {}

    /// Nothing plays when too many instances of the sound do so already. While the instance plays, another call only
    /// gives the data for its next loops.
    bool play(const AudioPlaybackData& data = {}) override;
    void setPlaybackData(const AudioPlaybackData& data) override;
    /// Fades out when the sound has a fade-out.
    void stop() override;

    /// Keeps the place in the sound. Does nothing while the instance waits to play.
    void pause();
    void resume();
    void refreshMixer();

    const AudioDescription& description() const { return *_description; }
    /// Above 0, the music steps back under it.
    int priority() const { return _isDyingAway ? 0 : _parameters.priority(); }
    /// Whether the instance plays or waits to play; not while it is paused.
    bool isUnderWay() const { return _isUnderWay; }

private:
    bool begin();
    void startCycle();
    void startSound();
    /// False when too many sounds play already.
    bool openChannel(std::uint32_t fadeInMs);
    void onChannelCompleted();
    bool isLastPlay() const;
    void dieAway();
    void end();
    void logPlayed() const;
    void logNotPlayed(std::string_view reason) const;

    AudioEngine* _engine;
    const AudioDescription* _description;
    AudioParameters _parameters;
    std::string _trigger;
    AudioPlaybackData _playbackData;

    std::shared_ptr<const Sound> _sound;
    std::shared_ptr<AudioChannel> _channel;
    Alarm _alarm;
    double _startMs = 0;
    int _plays = 0;
    bool _isUnderWay = false;
    bool _isPaused = false;
    bool _isFadingOut = false;
    bool _isDyingAway = false;
};

} // namespace sorbel
