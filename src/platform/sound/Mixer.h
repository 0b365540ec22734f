#pragma once

#include "platform/runtime/Alarm.h"
#include "platform/runtime/Wish.h"
#include "platform/sound/Limiter.h"
#include "platform/sound/SoundChannel.h"
#include "platform/sound/SoundDevice.h"
#include "platform/sound/Voice.h"

#include <array>

namespace platform {

/// Plays sounds. Without a loudspeaker they still begin and end on time, by the clock, which may be a stepped one.
///
/// It stands beside the loop for the whole run, and outlives every other user of sound but the channels.
class Mixer {
public:
    static constexpr int mostChannels = 64;

    enum class Output { loudspeaker, clock };

    explicit Mixer(Output output = Output::loudspeaker);
    ~Mixer();

    /// The mixer that the game plays on.
    static Mixer& current();

    /// Plays a sound once from that position on. None when too many play already.
    std::shared_ptr<SoundChannel> play(std::shared_ptr<const Sound> sound, double startMs = 0,
                                       SoundTransform transform = {});
    /// Plays a sound that is made block by block, each a little before it is heard.
    std::shared_ptr<SoundChannel> play(SoundGenerator generator, SoundTransform transform = {});

    /// Hears all that is played, silence included, when sound goes by the clock: for a file, or a test.
    std::function<void(std::span<const SoundFrame>)> onPlayed;
    /// Plays up to the present moment, when sound goes by the clock.
    void catchUp();

private:
    friend class SoundChannel;

    /// A voice with the channel that steers it, until the channel has stopped or completed.
    struct Place {
        Voice voice;
        SoundChannel* channel = nullptr;
    };

    void turnOn();
    Place* freePlace();
    std::shared_ptr<SoundChannel> open(Place& place);
    void release(SoundChannel& channel);
    void tend();
    void mix(std::span<SoundFrame> output);

    Mixer* _former;
    std::array<Place, mostChannels> _places;
    Limiter _limiter;
    /// Frames played since the start.
    std::atomic<std::int64_t> _time = 0;
    /// When a sound begins that is played now: at once, or right after the one that is completing.
    std::int64_t _begin = 0;
    double _startTime;
    std::shared_ptr<Timer> _timer;
    /// None when nobody is to hear anything. While it is off, sound goes by the clock.
    std::unique_ptr<SoundDevice> _device;
    /// Others may have it when a sound begins, or take it from us.
    std::shared_ptr<Wish> _loudspeaker;
    /// Turns the device off when nothing has sounded for a while, as in the background.
    Alarm _silence;
};

} // namespace platform
