#include "platform/sound/Voice.h"

#include <algorithm>

namespace platform {
namespace {

/// Enough to bridge a slow frame of the game.
constexpr std::size_t blocksReady = 4;

/// A new volume is reached within 6 ms, since a jump is heard as a click.
constexpr int gainSteps = 256;

} // namespace

void Voice::play(std::shared_ptr<const Sound> sound, std::int64_t position, std::int64_t begin, SoundFrame gain) {
    _sound = std::move(sound);
    _circle = _sound->frames();
    _written = static_cast<std::int64_t>(_circle.size());
    _isComplete = true;
    start(std::clamp<std::int64_t>(position, 0, _written), begin, gain);
}

void Voice::play(SoundGenerator generator, std::int64_t begin, SoundFrame gain) {
    _generator = std::move(generator);
    _blocks.resize(blocksReady * blockSize);
    _circle = _blocks;
    _written = 0;
    _isComplete = false;
    _position = 0;
    refill();
    start(0, begin, gain);
}

void Voice::start(std::int64_t position, std::int64_t begin, SoundFrame gain) {
    _position = position;
    _end = never;
    _begin = begin;
    _hasBegun = false;
    _wantedGain = gain;
    _state = State::playing;
}

void Voice::stop() {
    State playing = State::playing;
    _state.compare_exchange_strong(playing, State::stopping);
}

void Voice::tend() {
    if (_state == State::playing && !_isComplete)
        refill();
    if (_state != State::ended)
        return;
    _sound = nullptr;
    _generator = nullptr;
    _state = State::free;
}

void Voice::refill() {
    while (!_isComplete && _written - _position <= static_cast<std::int64_t>(_blocks.size() - blockSize)) {
        const std::size_t place = static_cast<std::size_t>(_written) % _blocks.size();
        if (_generator({_blocks.data() + place, blockSize}))
            _written += blockSize;
        else
            _isComplete = true;
    }
}

void Voice::mix(std::int64_t now, std::span<SoundFrame> output) {
    const State state = _state;
    if (state != State::playing && state != State::stopping)
        return;
    const std::int64_t outputEnd = now + static_cast<std::int64_t>(output.size());
    if (_begin >= outputEnd)
        return;
    if (_begin > now)
        output = output.subspan(static_cast<std::size_t>(_begin - now));

    steerTo(state == State::stopping ? SoundFrame{} : _wantedGain.load());
    const bool isComplete = _isComplete;
    const std::int64_t written = _written;
    while (!output.empty() && _position < written) {
        const auto frames = ready(written);
        const std::size_t count = std::min(frames.size(), output.size());
        add(frames.first(count), output);
        output = output.subspan(count);
        _position += static_cast<std::int64_t>(count);
    }

    if (isComplete)
        _end = outputEnd - static_cast<std::int64_t>(output.size()) + written - _position;
    if ((isComplete && _position == written) || (state == State::stopping && _gainSteps == 0))
        _state = State::ended;
}

std::span<const SoundFrame> Voice::ready(std::int64_t written) const {
    const std::size_t place = static_cast<std::size_t>(_position) % _circle.size();
    return _circle.subspan(place, std::min(_circle.size() - place, static_cast<std::size_t>(written - _position)));
}

void Voice::steerTo(SoundFrame gain) {
    if (!_hasBegun) {
        _hasBegun = true;
        _gain = _nextGain = gain;
        _gainSteps = 0;
    } else if (gain != _nextGain) {
        _nextGain = gain;
        _gainSteps = gainSteps;
        _gainStep = {(gain.left - _gain.left) / gainSteps, (gain.right - _gain.right) / gainSteps};
    }
}

void Voice::add(std::span<const SoundFrame> frames, std::span<SoundFrame> output) {
    std::size_t index = 0;
    for (; index < frames.size() && _gainSteps > 0; ++index) {
        --_gainSteps;
        _gain = _gainSteps == 0 ? _nextGain : SoundFrame{_gain.left + _gainStep.left, _gain.right + _gainStep.right};
        output[index].left += frames[index].left * _gain.left;
        output[index].right += frames[index].right * _gain.right;
    }
    const SoundFrame gain = _gain;
    for (; index < frames.size(); ++index) {
        output[index].left += frames[index].left * gain.left;
        output[index].right += frames[index].right * gain.right;
    }
}

} // namespace platform
