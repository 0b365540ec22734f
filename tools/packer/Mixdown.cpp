/*
 * Shapes a sound in place: echoes, fades, loops, width, bass and loudness. The order of calls is
 * heard, since each step works on the samples as it finds them: addRoom lengthens a sound, and
 * fold can bring such a tail back into a loop. Where both ears are handled together, the length of
 * the first counts for both.
 */
#include "packer/Mixdown.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace packer {
namespace {

/// What the loudest sample may be, since encoding makes it a little louder.
constexpr double highest = 0.84;

double peakOf(const Ears& ears) {
    float peak = 0;
    for (const Samples& samples : ears)
        for (const float sample : samples)
            peak = std::max(peak, std::abs(sample));
    return peak;
}

void multiply(Ears& ears, double level) {
    for (Samples& samples : ears)
        for (float& sample : samples)
            sample *= level;
}

/// Steps back around each stroke that is too high, so softly that nobody hears it.
void roundOff(Ears& ears) {
    constexpr int reach = int(0.004 * sampleRate);
    const auto count = int(ears[0].size());
    // One curve serves both ears, so that a stroke on one side doesn't move the sound to the
    // other.
    Samples levels(count, 1);
    for (int index = 0; index < count; ++index) {
        const double peak = std::max(std::abs(ears[0][index]), std::abs(ears[1][index]));
        if (peak <= highest)
            continue;
        for (int other = std::max(0, index - reach); other < std::min(count, index + reach); ++other) {
            // This falls along a cosine from 1 at the stroke to 0 at the reach. A peak of 1.05
            // needs a level of 0.8 to land at 0.84; half the reach away, the level is 0.9.
            const double nearness = 0.5 + 0.5 * std::cos(std::numbers::pi * (other - index) / reach);
            levels[other] = std::min<float>(levels[other], 1 - (1 - highest / peak) * nearness);
        }
    }
    for (Samples& samples : ears)
        for (int index = 0; index < count; ++index)
            samples[index] *= levels[index];
}

} // namespace

/// Eight echoes of uneven lengths, each of which comes back in all others, ever duller.
void addRoom(Ears& ears, double level, double seconds) {
    // They are primes, so their repetitions seldom fall together and ring as one tone.
    constexpr std::array lengths{389, 467, 557, 653, 769, 887, 1013, 1151};
    constexpr size_t count = lengths.size();
    std::array<Samples, count> lines;
    std::array<size_t, count> places{};
    std::array<double, count> left, dull{};
    for (size_t line = 0; line < count; ++line) {
        lines[line].resize(lengths[line]);
        // What one trip through the line leaves, so that after the wanted seconds a thousandth
        // remains, 60 decibels less, however long the line is.
        left[line] = std::pow(0.001, lengths[line] / sampleRate / seconds);
    }
    const size_t size = ears[0].size() + static_cast<size_t>(seconds * sampleRate);
    for (Samples& samples : ears)
        samples.resize(size);
    for (size_t index = 0; index < size; ++index) {
        double all = 0;
        std::array<double, 2> echoes{};
        for (size_t line = 0; line < count; ++line) {
            const double echo = lines[line][places[line]];
            // A low-pass filter within the loop: high tones lose more on each trip than low ones.
            dull[line] += 0.75 * (echo * left[line] - dull[line]);
            all += dull[line];
            echoes[0] += line % 4 < 2 ? echo : -echo;
            echoes[1] += line % 4 == 1 || line % 4 == 2 ? echo : -echo;
        }
        for (size_t line = 0; line < count; ++line) {
            // Taking a quarter of the sum from each line spreads the echoes without adding power.
            // If one line alone holds 1, it gets 0.75 and the others -0.25, whose squares again
            // add up to 1. This needs the finished sum, hence the second loop.
            lines[line][places[line]] = ears[line % 2][index] + dull[line] - all * 2 / count;
            places[line] = places[line] + 1 == lines[line].size() ? 0 : places[line] + 1;
        }
        for (const int ear : {0, 1})
            ears[ear][index] += level * 0.14 * echoes[ear];
    }
}

void damp(Ears& ears, double time, double seconds) {
    const auto start = static_cast<size_t>(time * sampleRate), length = static_cast<size_t>(seconds * sampleRate);
    for (Samples& samples : ears) {
        samples.resize(std::min(samples.size(), start + length));
        for (size_t index = start; index < samples.size(); ++index)
            samples[index] *= std::pow(1 - double(index - start) / double(length), 2);
    }
}

void fold(Ears& ears, size_t length) {
    for (Samples& samples : ears) {
        // A tail longer than the loop wraps more than once: with a length of 100, sample 250 lands
        // on 50. The length must not be 0.
        for (size_t index = length; index < samples.size(); ++index)
            samples[index % length] += samples[index];
        samples.resize(length);
    }
}

void widen(Ears& ears) {
    // More at the sides would be missed where one speaker plays for both ears, and more width would move the lead.
    constexpr double wantedShare = 0.1, mostWidth = 2;
    double middles = 0, sides = 0;
    for (size_t index = 0; index < ears[0].size(); ++index) {
        middles += std::pow(ears[0][index] + ears[1][index], 2);
        sides += std::pow(ears[0][index] - ears[1][index], 2);
    }
    // Nothing lies beside the middle, and silence would make 0 / 0 below, which would spoil every
    // sample.
    if (sides == 0)
        return;
    // Brings the sides to a tenth of the power. If the middle has 27 times their power, the width
    // is the root of 27 / 9, about 1.7; at 9 times or less, nothing changes.
    const double width = std::clamp(std::sqrt(middles / sides * wantedShare / (1 - wantedShare)), 1.0, mostWidth);
    for (size_t index = 0; index < ears[0].size(); ++index) {
        const double outwards = (width - 1) * (ears[0][index] - ears[1][index]) / 2;
        ears[0][index] += outwards;
        ears[1][index] -= outwards;
    }
}

void warm(Ears& ears) {
    constexpr double share = 0.3, highestHertz = 150;
    const double speed = 1 - std::exp(-2 * std::numbers::pi * highestHertz / sampleRate);
    for (Samples& samples : ears) {
        double low = 0;
        // What is low at the end of a loop goes on at its start.
        for (const float sample : samples)
            low += speed * (sample - low);
        for (float& sample : samples) {
            low += speed * (sample - low);
            sample += share * low;
        }
    }
}

void level(Ears& ears, double loudness) {
    double roundedMost = 1.6;
    // Rounding off takes some of the loudness, which the second time brings back.
    for (int time = 0; time < 2; ++time) {
        const double peak = peakOf(ears);
        if (peak == 0)
            return;
        const double wanted = std::pow(10, (loudness - loudnessOf(ears)) / 20);
        const double level = std::min(wanted, roundedMost * highest / peak);
        multiply(ears, level);
        if (level * peak <= highest)
            return;
        // What this round rounds off is no longer there for the next. If the peak went to 1.26,
        // that is 1.5 times the highest, and 1.6 / 1.5 leaves about 1.07.
        roundedMost /= level * peak / highest;
        roundOff(ears);
    }
}

void levelPeak(Ears& ears, double peak) {
    if (const double now = peakOf(ears); now > 0)
        multiply(ears, peak / now);
}

} // namespace packer
