#include "Measure.h"
#include "platform/runtime/Loop.h"
#include "platform/sound/Mixer.h"

using namespace platform;

namespace {

/// The part of one core that all channels take while they play, each with a volume and a pan of its own.
double shareOfACore() {
    SteppedClock clock;
    const Clock::Replacement replacement(clock);
    Loop loop(&clock);
    Mixer mixer(Mixer::Output::clock);
    const auto sound = std::make_shared<Sound>(std::vector<SoundFrame>(60 * Sound::rate, {0.01f, 0.01f}));
    std::vector<std::shared_ptr<SoundChannel>> channels;
    for (int index = 0; index < Mixer::mostChannels; ++index)
        channels.push_back(mixer.play(sound, index * 100, {.volume = 0.5 + index / 100.0, .pan = index / 64.0}));
    constexpr double played = 20;
    return 100 * bench::seconds([&] {
               clock.advance(played * 1000);
               mixer.catchUp();
           }) /
           played;
}

const bool registered = bench::add({"sound_64_channels", "%", 2, shareOfACore});

} // namespace
