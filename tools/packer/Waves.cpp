/*
 * Renders a note by adding up sines and bands of noise, as listed in the instrument's parts. Both
 * generators have a next() that gives one sample per call and keep their state in between, so
 * play() makes new ones for each note and hands them to add() by value. There they are scaled by
 * level, decay and the note's envelope. With a spread, waves are rendered once more, slightly off,
 * into a second buffer that the ears get with opposite signs.
 */
#include "packer/Waves.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <random>

namespace packer {
namespace {

/// A point that goes round gives the sine, since a real one of each sample would take most of the time.
class Wave {
public:
    Wave(double frequency, const Bend& bend, double phase = 0)
        : _step(2 * std::numbers::pi * frequency / sampleRate), _bend(bend), _point(std::polar(1.0, phase)) {}

    double next() {
        // The bend is looked up once in 16 samples, as exp2 and polar cost far more than turning
        // the point. The first call has _count at 0, so _turn is set before its first use. A bend
        // of 12 doubles the frequency.
        constexpr int samplesOfPitch = 16;
        if (_count % samplesOfPitch == 0)
            _turn = std::polar(1.0, _step * std::exp2(_bend.at(_count / sampleRate) / 12));
        ++_count;
        const double value = _point.imag();
        _point *= _turn;
        return value;
    }

private:
    double _step;
    Bend _bend;
    int _count = 0;
    std::complex<double> _point;
    std::complex<double> _turn;
};

class NoiseBand {
public:
    // The cap keeps the step at about 0.96 at most (2 * sin(0.16 * pi)), where the feedback in
    // next() stays stable.
    explicit NoiseBand(double frequency)
        : _step(2 * std::sin(std::numbers::pi * std::min(frequency / sampleRate, 0.16))) {}

    double next() {
        _low += _step * _band;
        _band += _step * (_chance(_random) - _low - _band);
        return _band;
    }

private:
    double _step;
    double _low = 0;
    double _band = 0;
    // Starts from the default seed, so a note gets the same noise each time it is rendered.
    std::minstd_rand _random;
    std::uniform_real_distribution<double> _chance{-1, 1};
};

} // namespace

Waves::Waves(Words& words, const std::vector<Line>& parts)
    : _attack(words.positive("attack", 0.002)), _release(words.positive("release", 0.05)),
      _spread(words.number("spread", 0)) {
    for (const Line& part : parts) {
        Words partial(part);
        const std::string kind = partial.next("wave or noise");
        if (kind != "wave" && kind != "noise")
            throw SourceError(part.place, fmt::format("expected wave or noise, not \"{}\"", kind));
        const double frequency = toNumber(partial.next("a frequency"), part.place);
        _partials.push_back({kind == "wave" ? Partial::Kind::wave : Partial::Kind::noise, frequency,
                             partial.number("level", 1), partial.number("decay", 0)});
        partial.end();
    }
}

Ears Waves::play(const Tone& tone) {
    // What both ears share is the whole note, so one speaker for both plays it evenly. The ears differ by waves that
    // are slightly off, which each hears the other way round.
    constexpr double wideness = 0.4;
    // The buffer goes on after the note for the time of the release, or the fade would be cut off.
    Samples shared(static_cast<size_t>((tone.seconds + _release) * sampleRate)), difference(shared.size());
    // Twelve keys double the frequency: key 69 gives 440, key 81 gives 880.
    const double frequency = 440 * std::exp2((tone.key - 69) / 12);
    for (const Partial& partial : _partials) {
        if (partial.kind == Partial::Kind::noise) {
            add(shared, partial, tone, NoiseBand(partial.frequency));
            continue;
        }
        add(shared, partial, tone, Wave(frequency * partial.frequency, tone.bend));
        if (_spread != 0)
            add(difference, partial, tone,
                Wave(frequency * partial.frequency * std::exp2(_spread / 1200), tone.bend, std::numbers::pi / 2));
    }
    Ears ears{shared, shared};
    for (size_t index = 0; index < shared.size(); ++index) {
        ears[0][index] += wideness * difference[index];
        ears[1][index] -= wideness * difference[index];
    }
    return ears;
}

template <class Source>
void Waves::add(Samples& samples, const Partial& partial, const Tone& tone, Source source) const {
    // The factor for one sample that leaves a thousandth after the decay: multiplied decay *
    // sampleRate times, it gives 0.001.
    const double left = partial.decay > 0 ? std::pow(0.001, 1 / (partial.decay * sampleRate)) : 1;
    double loudness = partial.level * std::pow(double(tone.strength) / usualStrength, 2);
    // At level 1 and the usual strength, loudness gets down to 1e-6 after twice the decay, and the
    // rest of the buffer needs no work.
    for (size_t index = 0; index < samples.size() && loudness > 1e-6; ++index) {
        samples[index] += source.next() * loudness * envelope(double(index) / sampleRate, tone.seconds);
        loudness *= left;
    }
}

/// Loudness over the time of a note: rises, holds, and fades in the end.
double Waves::envelope(double time, double length) const {
    const double rise = std::min(1.0, time / _attack);
    // Stays at 1 while the note is held. Halfway through the release it is 0.5, which the square
    // makes 0.25.
    const double left = std::clamp(1 - (time - length) / _release, 0.0, 1.0);
    return rise * left * left;
}

} // namespace packer
