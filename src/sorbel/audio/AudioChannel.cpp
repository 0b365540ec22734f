/*
 * Plays one sound through the platform's mixer and keeps its volume in step with the engine and
 * the category. A sound starts silent; from then on refreshMixer() sends the volume and pan. A
 * fade is a timer that calls setVolume() in steps. The end of the sound and that of a fade-out
 * both go through complete(), which stops everything before it tells the listeners.
 */
#include "sorbel/audio/AudioChannel.h"

#include "platform/runtime/Clock.h"
#include "platform/sound/Mixer.h"
#include "sorbel/audio/AudioEngine.h"

namespace sorbel {
namespace {

constexpr SoundTransform silent{.volume = 0};

constexpr double fadeStepMs = 100;

} // namespace

bool AudioChannel::play(std::shared_ptr<const Sound> sound, double startMs) {
    _channel = Mixer::current().play(std::move(sound), startMs, silent);
    if (_channel)
        _channel->completed.add(bound<&AudioChannel::complete>(this));
    return _channel != nullptr;
}

bool AudioChannel::playPitched(std::shared_ptr<const Sound> sound, double pitch) {
    _shifter = std::make_shared<AudioPitchShifter>(std::move(sound), pitch);
    // The mixer's callback shares ownership of the shifter, which therefore lasts as long as the
    // callback, while setPitch() reaches the same object.
    _channel = Mixer::current().play([shifter = _shifter](auto block) { return shifter->fill(block); }, silent);
    if (_channel)
        _channel->completed.add(bound<&AudioChannel::complete>(this));
    return _channel != nullptr;
}

void AudioChannel::stop() {
    stopFade();
    if (_channel)
        std::exchange(_channel, nullptr)->stop();
}

void AudioChannel::setVolume(double volume) {
    _volume = std::max(volume, 0.0);
    refreshMixer();
}

void AudioChannel::setPan(double pan) {
    _pan = pan;
    refreshMixer();
}

void AudioChannel::setPitch(double pitch) {
    if (_shifter)
        _shifter->setPitch(pitch);
}

void AudioChannel::refreshMixer() {
    // At volume 0.5, with a category at 0.35 and a global volume of 1, the mixer gets 0.175.
    if (_channel)
        _channel->setTransform({_volume * _engine->categoryVolume(_category) * _engine->globalVolume(), _pan});
}

void AudioChannel::fadeIn(double volume, double ms) {
    setVolume(0);
    fadeTo(volume, ms, {});
}

void AudioChannel::fadeTo(double target, double ms, Callback<void()> ended) {
    stopFade();
    const double start = Clock::current().sinceStart();
    _fade = every(fadeStepMs, bound(this, [this, target, ms, ended, start, from = _volume] {
                      const double passed = Clock::current().sinceStart() - start;
                      const bool isOver = passed >= ms;
                      // From 0.8 to 0 in 400 ms, the step at 100 ms sets 0.6. With a length of 0
                      // the first step is already over, so nothing is divided by 0.
                      setVolume(isOver ? target : from + (target - from) * passed / ms);
                      if (!isOver)
                          return;
                      stopFade();
                      ended();
                  }));
}

void AudioChannel::stopFade() {
    if (_fade)
        std::exchange(_fade, nullptr)->stop();
}

void AudioChannel::complete() {
    stop();
    completed.dispatch();
}

} // namespace sorbel
