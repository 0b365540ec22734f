/*
 * Turns a designer's line into one optional range per kind, and reads values from it. A kind that
 * isn't named stays empty, which lets the overrides tell it from one set to its default. Reading
 * gives the value drawn last; only randomizing draws another.
 */
#include "sorbel/audio/AudioParameters.h"

#include "platform/core/Log.h"
#include "platform/runtime/Random.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace sorbel {
namespace {

double finiteNumber(std::string_view text) {
    const double number = parseNumber(text);
    return std::isfinite(number) ? number : 0;
}

template <class Integer>
Integer limitedTo(double value) {
    // Casting a double that doesn't fit is undefined, hence the clamp: as unsigned, -5 becomes 0.
    // Fractions are cut off.
    return static_cast<Integer>(
        std::clamp<double>(value, std::numeric_limits<Integer>::min(), std::numeric_limits<Integer>::max()));
}

} // namespace

ValueRange ValueRange::parse(std::string_view text) {
    const auto bounds = split(text, ':');
    const double min = finiteNumber(bounds.front());
    return {min, bounds.size() > 1 ? finiteNumber(bounds[1]) : min};
}

void ValueRange::randomize() {
    // Reversed bounds work too: for 3:1, a draw of 0.25 gives 3 + 0.25 * -2 = 2.5.
    _value = _min == _max ? _min : _min + Random::next() * (_max - _min);
}

AudioParameters AudioParameters::parse(std::string_view paramsLine) {
    AudioParameters parameters;
    if (paramsLine.empty())
        return parameters;
    // A key given twice keeps its last value, and a key without "=" counts as 0, not as its
    // default.
    for (const std::string& pair : split(paramsLine)) {
        const auto parts = split(pair, '=');
        // The position in kinds is also the index into _ranges and the number of the Kind, so all
        // three must keep the same order.
        const auto kind =
            std::find_if(kinds.begin(), kinds.end(), [&](const KindInfo& info) { return info.key == parts.front(); });
        if (kind == kinds.end())
            logWarn("Invalid parameter name: {}", parts.front());
        else
            parameters._ranges[static_cast<std::size_t>(kind - kinds.begin())] =
                ValueRange::parse(parts.size() > 1 ? parts[1] : "");
    }
    return parameters;
}

void AudioParameters::overrideWith(const AudioParameters& other) {
    for (std::size_t index = 0; index < kinds.size(); ++index)
        if (other._ranges[index])
            _ranges[index] = other._ranges[index];
}

void AudioParameters::overrideButMultiplyVolume(const AudioParameters& other) {
    // A copy, because overrideWith() replaces the range. 0.5 and 0.8:1.2 give 0.4:0.6; if just one
    // side names a volume, that one stands.
    const auto volume = at(Kind::volume);
    overrideWith(other);
    if (volume && other.at(Kind::volume))
        _ranges[static_cast<std::size_t>(Kind::volume)] = *volume * *other.at(Kind::volume);
}

void AudioParameters::randomizeValues() {
    for (auto& range : _ranges)
        if (range)
            range->randomize();
}

double AudioParameters::value(Kind kind) const {
    return at(kind) ? at(kind)->value() : kinds[static_cast<std::size_t>(kind)].initial;
}

std::uint32_t AudioParameters::milliseconds(Kind kind) const {
    return limitedTo<std::uint32_t>(value(kind));
}

int AudioParameters::rounded(Kind kind) const {
    // Halves go up: 2.5 becomes 3, and -1 stays -1, as floor(-0.5) is -1.
    return limitedTo<int>(std::floor(value(kind) + 0.5));
}

std::string AudioParameters::toText() const {
    std::string text;
    for (std::size_t index = 0; index < kinds.size(); ++index)
        text += fmt::format("{}{}={}", index == 0 ? "" : ", ", kinds[index].key, value(static_cast<Kind>(index)));
    return text;
}

} // namespace sorbel
