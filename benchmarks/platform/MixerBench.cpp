#include "Measure.h"
#include "platform/runtime/Loop.h"
#include "platform/sound/Mixer.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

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

/// How often the sound device's thread has waited for something, and gone on; 0 when there is none.
int soundWakeups() {
    int count = 0;
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
        std::string name;
        std::ifstream(thread.path() / "comm") >> name;
        std::ifstream status(thread.path() / "status");
        for (std::string word; name.starts_with("SDLAudio") && status >> word;)
            if (word == "voluntary_ctxt_switches:")
                status >> count;
    }
    return count;
}

/// A second, some seconds after the last sound, as in the background.
double wakeupsInSilence() {
    constexpr double untilSilentMs = 12'000, secondMs = 1000;
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Loop loop;
    Mixer mixer;
    const auto sound = mixer.play(std::make_shared<Sound>(std::vector<SoundFrame>(Sound::rate / 2)));
    loop.advance(secondMs / 4);
    if (soundWakeups() == 0)
        throw std::runtime_error("The sound device doesn't play");
    loop.advance(untilSilentMs);
    const int before = soundWakeups(), seconds = bench::runs(4);
    loop.advance(seconds * secondMs);
    return static_cast<double>(soundWakeups() - before) / seconds;
}

const bool isMixerRegistered = bench::add({"sound_64_channels", "%", 2, shareOfACore}) &&
                               bench::add({"silent_sound_wakeups", "/s", 1, wakeupsInSilence});

} // namespace
