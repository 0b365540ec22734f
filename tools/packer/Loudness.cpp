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

/// The power that the ears take in during each 0.4 seconds, which begin every 0.1.
std::vector<double> momentsOf(const Ears& ears) {
    constexpr auto step = static_cast<size_t>(0.1 * sampleRate);
    constexpr size_t stepsOfMoment = 4;
    std::vector<double> powers(ears[0].size() / step + stepsOfMoment);
    for (Samples samples : ears) {
        for (const Filter& filter : earFilters())
            filter.apply(samples);
        for (size_t index = 0; index < samples.size(); ++index)
            for (size_t moment = 0; moment < stepsOfMoment; ++moment)
                powers[index / step + moment] += samples[index] * samples[index] / (step * stepsOfMoment);
    }
    return powers;
}

double toDecibels(double power) {
    return 10 * std::log10(power) - 0.691;
}

} // namespace

double loudnessOf(const Ears& ears) {
    const std::vector<double> powers = momentsOf(ears);
    const auto meanAbove = [&](double least) {
        double sum = 0;
        int count = 0;
        for (const double power : powers)
            if (power > least) {
                sum += power;
                ++count;
            }
        return count > 0 ? sum / count : 0;
    };
    return toDecibels(meanAbove(meanAbove(1e-7) / 10));
}

double loudestMomentOf(const Ears& ears) {
    return toDecibels(std::ranges::max(momentsOf(ears)));
}

} // namespace packer
