#include "platform/sound/Mixer.h"

#include "platform/runtime/Clock.h"

#include <algorithm>
#include <stdexcept>

namespace platform {
namespace {

Mixer* currentMixer = nullptr;

/// How often finished sounds are looked for, and blocks are made.
constexpr double tendingMs = 20;
/// How long nothing has sounded before the device is turned off. To turn it on again takes a moment, which a player who
/// plays without music would notice.
constexpr double silenceMs = 10'000;
/// How long before its end a sound completes: time for the next tending and for what the device has taken already.
/// Music has to go on even when the game stands still for some frames.
constexpr double leadMs = 60;
constexpr double musicLeadMs = 500;

} // namespace

Mixer::Mixer(Output output)
    : _former(std::exchange(currentMixer, this)), _startTime(Clock::current().sinceStart()),
      _timer(create<Timer>(tendingMs)) {
    _timer->fired.add([this] { tend(); });
    if (output == Output::clock)
        return;
    _device = std::make_unique<SoundDevice>([this](std::span<SoundFrame> frames) { mix(frames); });
    _loudspeaker = create<Wish>([this] { turnOn(); }, 100);
}

Mixer::~Mixer() {
    _device = nullptr;
    for (Place& place : _places)
        if (place.channel)
            release(*place.channel);
    currentMixer = _former;
}

Mixer& Mixer::current() {
    if (!currentMixer)
        throw std::logic_error("There is no mixer");
    return *currentMixer;
}

std::shared_ptr<SoundChannel> Mixer::play(std::shared_ptr<const Sound> sound, double startMs,
                                          SoundTransform transform) {
    Place* place = freePlace();
    if (!place)
        return nullptr;
    place->voice.play(std::move(sound), static_cast<std::int64_t>(startMs * Sound::framesPerMs), _begin,
                      transform.gain());
    return open(*place);
}

std::shared_ptr<SoundChannel> Mixer::play(SoundGenerator generator, SoundTransform transform) {
    Place* place = freePlace();
    if (!place)
        return nullptr;
    place->voice.play(std::move(generator), _begin, transform.gain());
    return open(*place);
}

void Mixer::turnOn() {
    _device->turnOn();
    if (_device->isOn())
        _loudspeaker->granted();
    else
        _loudspeaker->refused();
}

Mixer::Place* Mixer::freePlace() {
    _silence.stop();
    if (_device && !_timer->isRunning())
        _loudspeaker->begin();
    catchUp();
    const auto place = std::find_if(_places.begin(), _places.end(), [](const Place& p) { return p.voice.isFree(); });
    return place == _places.end() ? nullptr : &*place;
}

std::shared_ptr<SoundChannel> Mixer::open(Place& place) {
    auto channel = create<SoundChannel>();
    channel->_mixer = this;
    channel->_voice = &place.voice;
    place.channel = channel.get();
    _timer->start();
    return channel;
}

void Mixer::release(SoundChannel& channel) {
    const auto place =
        std::find_if(_places.begin(), _places.end(), [&](const Place& p) { return p.channel == &channel; });
    place->channel = nullptr;
    channel._voice = nullptr;
}

void Mixer::tend() {
    if (_device && _device->isLost()) {
        _device->turnOff();
        _loudspeaker->begin();
    }
    catchUp();
    for (Place& place : _places) {
        const double lead = (place.voice.isMusic() ? musicLeadMs : leadMs) * Sound::framesPerMs;
        if (place.channel && place.voice.end() <= _time + static_cast<std::int64_t>(lead)) {
            SoundChannel& channel = *place.channel;
            _begin = place.voice.end();
            release(channel);
            channel.completed.dispatch();
            _begin = 0;
        }
        place.voice.tend();
    }
    if (std::any_of(_places.begin(), _places.end(), [](const Place& place) { return !place.voice.isFree(); }))
        return;
    _timer->stop();
    if (_device)
        _silence.set(silenceMs, [this] {
            _loudspeaker->end();
            _device->turnOff();
        });
}

void Mixer::catchUp() {
    if (_device && _device->isOn())
        return;
    // What nobody hears needn't be made for longer than a slow frame takes. After a sleep of the device, all goes on
    // where it was.
    constexpr double longestMs = 1000;
    const double playedUntil = _startTime + static_cast<double>(_time) / Sound::framesPerMs;
    if (!onPlayed)
        _startTime += std::max(0.0, Clock::current().sinceStart() - playedUntil - longestMs);
    const auto now = static_cast<std::int64_t>((Clock::current().sinceStart() - _startTime) * Sound::framesPerMs);
    if (!_timer->isRunning() && !onPlayed)
        _time = now;
    std::array<SoundFrame, 1024> piece;
    while (_time < now) {
        const auto played = std::span(piece).first(std::min<std::size_t>(piece.size(), now - _time));
        mix(played);
        if (onPlayed)
            onPlayed(played);
    }
}

void Mixer::mix(std::span<SoundFrame> output) {
    std::fill(output.begin(), output.end(), SoundFrame{});
    for (Place& place : _places)
        place.voice.mix(_time, output);
    _limiter.apply(output);
    _time += static_cast<std::int64_t>(output.size());
}

} // namespace platform
