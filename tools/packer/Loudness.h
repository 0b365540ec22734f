#pragma once

#include "platform/sound/Sound.h"

#include <array>
#include <vector>

namespace packer {

/// Samples for a second.
constexpr double sampleRate = platform::Sound::rate;

/// One ear's part of a sound.
using Samples = std::vector<float>;
using Ears = std::array<Samples, 2>;

/// How loud a sound is to the ear, in decibels below the loudest that there can be. Its quiet parts don't count.
double loudnessOf(const Ears& ears);

/// The same for its loudest moment.
double loudestMomentOf(const Ears& ears);

} // namespace packer
