#include "packer/Loudness.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace packer {
namespace {

/// Two poles and two zeros.
struct Filter {
    std::array<double, 3> fromInput;
    std::array<double, 2> fromOutput;

    void apply(Samples& samples) const {
        std::array<double, 2> held{};
        for (float& sample : samples) {
            const double output = fromInput[0] * sample + held[0];
            held[0] = fromInput[1] * sample - fromOutput[0] * output + held[1];
            held[1] = fromInput[2] * sample - fromOutput[1] * output;
            sample = output;
        }
    }
};

/// The ear hardly hears what is very low, and what is high more than the rest. The filters are those that broadcasters
/// measure with, from their corner frequencies and widths.
std::array<Filter, 2> earFilters() {
    const auto tangent = [](double frequency) { return std::tan(std::numbers::pi * frequency / sampleRate); };
    const double high = tangent(1681.97), highWidth = high / 0.7072, gain = 1.5849, middleGain = 1.2587;
    const double highScale = 1 + highWidth + high * high;
    const double low = tangent(38.135), lowWidth = low / 0.5003, lowScale = 1 + lowWidth + low * low;
    return {Filter{{(gain + middleGain * highWidth + high * high) / highScale, 2 * (high * high - gain) / highScale,
                    (gain - middleGain * highWidth + high * high) / highScale},
                   {2 * (high * high - 1) / highScale, (1 - highWidth + high * high) / highScale}},
            Filter{{1, -2, 1}, {2 * (low * low - 1) / lowScale, (1 - lowWidth + low * low) / lowScale}}};
}

/// Lets pass what is above a frequency: the steps of a filter that is flat there, and falls by 24 dB an octave below.
std::array<Filter, 2> highPass(double frequency) {
    const auto filter = [&](double quality) {
        const double turn = 2 * std::numbers::pi * frequency / sampleRate;
        const double cosine = std::cos(turn), width = std::sin(turn) / (2 * quality), scale = 1 + width;
        return Filter{{(1 + cosine) / 2 / scale, -(1 + cosine) / scale, (1 + cosine) / 2 / scale},
                      {-2 * cosine / scale, (1 - width) / scale}};
    };
    return {filter(0.54), filter(1.31)};
}

Samples filtered(Samples samples, const std::array<Filter, 2>& filters) {
    for (const Filter& filter : filters)
        filter.apply(samples);
    return samples;
}

/// The power that the ears take in during each tenth of a second.
std::vector<double> tenthsOf(const Ears& ears) {
    constexpr auto tenth = static_cast<size_t>(0.1 * sampleRate);
    std::vector<double> powers(ears[0].size() / tenth + 1);
    for (const Samples& samples : ears) {
        const Samples heard = filtered(samples, earFilters());
        for (size_t index = 0; index < heard.size(); ++index)
            powers[index / tenth] += heard[index] * heard[index] / tenth;
    }
    return powers;
}

/// The mean power of as many tenths in a row, wherever they begin.
std::vector<double> momentsOf(const std::vector<double>& tenths, size_t count) {
    std::vector<double> moments(tenths.size() + count - 1);
    for (size_t index = 0; index < tenths.size(); ++index)
        for (size_t moment = 0; moment < count; ++moment)
            moments[index + moment] += tenths[index] / double(count);
    return moments;
}

/// How long a moment is, in tenths of a second.
constexpr size_t momentLength = 4;

double toDecibels(double power) {
    return 10 * std::log10(std::max(power, 1e-12));
}

double powerToLoudness(double power) {
    return toDecibels(power) - 0.691;
}

double loudnessOf(const std::vector<double>& tenths) {
    const std::vector<double> moments = momentsOf(tenths, momentLength);
    const auto meanAbove = [&](double least) {
        double sum = 0;
        int count = 0;
        for (const double power : moments)
            if (power > least) {
                sum += power;
                ++count;
            }
        return count > 0 ? sum / count : 0;
    };
    return powerToLoudness(meanAbove(meanAbove(1e-7) / 10));
}

double powerOf(const Samples& samples) {
    double power = 0;
    for (const float sample : samples)
        power += sample * sample;
    return power;
}

/// How suddenly the end of a loop meets its start, compared with the most sudden thousandth of all that is in it.
double seamOf(const Samples& samples) {
    const size_t size = samples.size();
    const auto bendAt = [&](size_t index) {
        return std::abs(samples[(index + size - 1) % size] - 2 * samples[index % size] + samples[(index + 1) % size]);
    };
    Samples bends(size);
    for (size_t index = 0; index < size; ++index)
        bends[index] = bendAt(index);
    const float seam = std::max(bends.front(), bends.back());
    const auto thousandth = bends.begin() + ptrdiff_t(size * 999 / 1000);
    std::ranges::nth_element(bends, thousandth);
    return seam / std::max(*thousandth, 1e-6F);
}

} // namespace

double loudnessOf(const Ears& ears) {
    return loudnessOf(tenthsOf(ears));
}

double loudestMomentOf(const Ears& ears) {
    return powerToLoudness(std::ranges::max(momentsOf(tenthsOf(ears), momentLength)));
}

Impression impressionOf(const Ears& ears) {
    constexpr double lowestOfPhone = 250, high = 5000;
    constexpr size_t whileLength = 30;
    const std::vector<double> tenths = tenthsOf(ears);
    const double loudness = loudnessOf(tenths);
    const Ears onPhone{filtered(ears[0], highPass(lowestOfPhone)), filtered(ears[1], highPass(lowestOfPhone))};
    Samples both(ears[0].size());
    double peak = 0;
    for (size_t index = 0; index < both.size(); ++index) {
        both[index] = (ears[0][index] + ears[1][index]) / 2;
        peak = std::max<double>({peak, std::abs(ears[0][index]), std::abs(ears[1][index])});
    }
    const double power = powerOf(both);
    std::vector<double> whiles = momentsOf(tenths, whileLength);
    // Those at both ends aren't whole. A short sound has none but these.
    whiles = whiles.size() > 2 * whileLength ? std::vector(whiles.begin() + whileLength, whiles.end() - whileLength)
                                             : std::vector{std::pow(10, (loudness + 0.691) / 10)};
    return {.seconds = double(both.size()) / sampleRate,
            .loudness = loudness,
            .onPhone = loudnessOf(onPhone) - loudness,
            .onOneSpeaker = toDecibels(power / (powerOf(ears[0]) / 2 + powerOf(ears[1]) / 2)),
            .high = toDecibels(powerOf(filtered(both, highPass(high))) / power),
            .quietest = powerToLoudness(std::ranges::min(whiles)) - loudness,
            .loudest = powerToLoudness(std::ranges::max(whiles)) - loudness,
            .peak = 2 * toDecibels(peak),
            .seam = seamOf(both)};
}

} // namespace packer
