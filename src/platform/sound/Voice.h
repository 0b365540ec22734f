#pragma once

#include "platform/sound/Sound.h"

#include <atomic>
#include <cstdint>
#include <limits>

namespace platform {

/// One sound on its way to the loudspeaker. The game starts, steers and feeds it, the sound thread mixes it, and
/// neither ever waits for the other. What a voice plays is let go by the game alone, once the sound thread is done.
///
/// Times are in frames of the output since its start.
class Voice {
public:
    /// Frames that a generator is asked for at once, at the most.
    static constexpr std::size_t blockSize = 3072;
    static constexpr std::int64_t never = std::numeric_limits<std::int64_t>::max();

    bool isFree() const { return _state == State::free; }
    /// Plays from that frame on, not before the given time.
    void play(std::shared_ptr<const Sound> sound, std::int64_t start, std::int64_t begin, SoundFrame gain);
    void play(SoundGenerator generator, std::int64_t begin, SoundFrame gain);
    void setGain(SoundFrame gain) { _wantedGain = gain; }
    void stop();
    /// Keeps blocks of a generated sound ready, and lets go of a sound that has ended.
    void tend();

    /// Whether it is long, and decoded while it plays.
    bool isMusic() const;
    /// The frame that plays next.
    std::int64_t position() const { return _position; }
    /// When the last frame will have been played, as soon as that is known.
    std::int64_t end() const { return _end; }

    /// The sound thread's part: adds what is played from now on to the output.
    void mix(std::int64_t now, std::span<SoundFrame> output);

private:
    enum class State { free, playing, stopping, ended };

    /// Keeps that many blocks ready.
    void generate(SoundGenerator generator, std::int64_t position, std::size_t blocks);
    void start(std::int64_t position, std::int64_t begin, SoundFrame gain);
    void refill();
    std::span<const SoundFrame> ready(std::int64_t written) const;
    void steerTo(SoundFrame gain);
    void add(std::span<const SoundFrame> frames, std::span<SoundFrame> output);

    std::atomic<State> _state = State::free;
    std::atomic<SoundFrame> _wantedGain;
    std::atomic<std::int64_t> _position = 0;
    std::atomic<std::int64_t> _end = never;

    /// What is played is read in a circle. A decoded sound fills it once; blocks of a generated one follow each other.
    std::span<const SoundFrame> _circle;
    std::atomic<std::int64_t> _written = 0;
    std::atomic<bool> _isComplete = false;
    std::shared_ptr<const Sound> _sound;
    SoundGenerator _generator;
    std::vector<SoundFrame> _blocks;

    /// The sound thread's while the voice plays.
    std::int64_t _begin = 0;
    bool _hasBegun = false;
    SoundFrame _gain;
    SoundFrame _nextGain;
    SoundFrame _gainStep;
    int _gainSteps = 0;
};

static_assert(std::atomic<SoundFrame>::is_always_lock_free && std::atomic<std::int64_t>::is_always_lock_free);

} // namespace platform
