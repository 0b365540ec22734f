#include "sorbel/audio/AudioPitchShifter.h"

#include <algorithm>
#include <cmath>

namespace sorbel {
namespace {

using platform::SoundFrame;

/// The sound at a moment between two of its frames. The last one stands for what would follow it.
SoundFrame frameAt(std::span<const SoundFrame> frames, double position) {
    const auto index = static_cast<std::size_t>(position);
    const auto fraction = static_cast<float>(position - std::floor(position));
    const SoundFrame from = frames[index];
    const SoundFrame to = frames[std::min(index + 1, frames.size() - 1)];
    return {from.left + fraction * (to.left - from.left), from.right + fraction * (to.right - from.right)};
}

} // namespace

bool AudioPitchShifter::fill(std::span<SoundFrame> block) {
    const auto frames = _sound->frames();
    const auto end = static_cast<double>(frames.size());
    if (_position >= end)
        return false;
    // A pitch that can't be played gives silence for as long as the sound lasts.
    const bool isAudible = std::isfinite(_pitch) && _pitch > 0;
    const double step = isAudible ? _pitch : 1;
    for (std::size_t index = 0; index < block.size(); ++index) {
        const double position = _position + static_cast<double>(index) * step;
        block[index] = isAudible && position < end ? frameAt(frames, position) : SoundFrame{};
    }
    _position += static_cast<double>(block.size()) * step;
    return true;
}

} // namespace sorbel
