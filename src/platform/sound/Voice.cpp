/*
 * Plays one sound at a time into the mixer's output from a circle of frames: the whole of a
 * decoded sound, or blocks that a generator keeps refilling. After play, mix reads and moves
 * _position, on the device's thread while that is on, and tend makes more frames and moves
 * _written. Both count from the start of the sound and don't wrap; only their remainder by the
 * circle's size is a place in it. When mix has ended the voice, the next tend lets go of the sound
 * and frees the voice.
 */
#include "platform/sound/Voice.h"

#include <algorithm>

namespace platform {
namespace {

/// Enough to bridge a slow frame of the game. More are not made at once, since that would make one.
constexpr std::size_t blocksReady = 4;
/// Music bridges more than a second.
constexpr std::size_t blocksOfMusic = 20;

/// A new volume is reached within 6 ms, since a jump is heard as a click.
constexpr int gainSteps = 256;

} // namespace

void Voice::play(std::shared_ptr<const Sound> sound, std::int64_t position, std::int64_t begin, SoundFrame gain) {
    if (sound->isDecoded()) {
        _sound = std::move(sound);
        _circle = _sound->frames();
        _written = static_cast<std::int64_t>(_circle.size());
        _isComplete = true;
        position = std::clamp<std::int64_t>(position, 0, _written);
    } else {
        position = std::max<std::int64_t>(position, 0);
        generate(Sound::read(std::move(sound), static_cast<std::size_t>(position)), position, blocksOfMusic);
    }
    start(position, begin, gain);
}

void Voice::play(SoundGenerator generator, std::int64_t begin, SoundFrame gain) {
    generate(std::move(generator), 0, blocksReady);
    start(0, begin, gain);
}

void Voice::generate(SoundGenerator generator, std::int64_t position, std::size_t blocks) {
    _generator = std::move(generator);
    _blocks.resize(blocks * blockSize);
    _circle = _blocks;
    _written = position;
    // Set before refill, which takes the distance to _written as what is still unheard.
    _position = position;
    _isComplete = false;
    refill();
}

void Voice::start(std::int64_t position, std::int64_t begin, SoundFrame gain) {
    _position = position;
    _end = never;
    _begin = begin;
    _hasBegun = false;
    _wantedGain = gain;
    // Last, since mix looks at the state first and leaves the other members alone until the voice
    // plays.
    _state = State::playing;
}

bool Voice::isMusic() const {
    return _blocks.size() == blocksOfMusic * blockSize;
}

void Voice::stop() {
    // Only a playing voice changes, so one that mix has just ended isn't brought back to stopping.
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
    _blocks = {};
    _state = State::free;
}

void Voice::refill() {
    for (std::size_t block = 0; block < blocksReady && !_isComplete; ++block) {
        // A block is made only when a whole one fits, so frames not yet heard aren't overwritten.
        if (_written - _position > static_cast<std::int64_t>(_blocks.size() - blockSize))
            return;
        const std::size_t place = static_cast<std::size_t>(_written) % _blocks.size();
        // A start needn't lie on a block's edge. Music that starts 19.5 blocks in gets half a
        // block up to the end of the circle, then whole ones from place 0.
        const std::size_t wanted = std::min(blockSize, _blocks.size() - place);
        const std::size_t made = _generator({_blocks.data() + place, wanted});
        _written += static_cast<std::int64_t>(made);
        _isComplete = made < wanted;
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
    // Read before _written, while refill sets them the other way round: when this is true, written
    // is the final count.
    const bool isComplete = _isComplete;
    const std::int64_t written = _written;
    // When the generator has fallen behind, the rest of the output stays as it is and _position
    // waits, so no part of the sound is skipped.
    while (!output.empty() && _position < written) {
        const auto frames = ready(written);
        const std::size_t count = std::min(frames.size(), output.size());
        add(frames.first(count), output);
        output = output.subspan(count);
        _position += static_cast<std::int64_t>(count);
    }

    // The mixer's time at which the last frame is over. With an output from 1000 to 2024 filled
    // and 3000 frames left it is 5024; if the sound runs out 24 frames early, it is 2000.
    if (isComplete)
        _end = outputEnd - static_cast<std::int64_t>(output.size()) + written - _position;
    if ((isComplete && _position == written) || (state == State::stopping && _gainSteps == 0))
        _state = State::ended;
}

std::span<const SoundFrame> Voice::ready(std::int64_t written) const {
    // An empty sound doesn't get here, as mix asks only while frames are left, so the size isn't
    // 0.
    const std::size_t place = static_cast<std::size_t>(_position) % _circle.size();
    return _circle.subspan(place, std::min(_circle.size() - place, static_cast<std::size_t>(written - _position)));
}

// The first gain holds at once. A later one is reached from wherever the gain is now, even amid
// another change: from 1 to 0.5 takes 256 steps of -1/512.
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
        // The last step takes the wanted gain itself, so that rounding leaves no remainder.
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
