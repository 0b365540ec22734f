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

/// What a sound is like to those who hear it, in decibels where nothing else is said.
struct Impression {
    double seconds;
    double loudness;
    /// What it gains on a phone, whose own speaker plays nothing that is low: mostly less than 0.
    double onPhone;
    /// The same where one speaker plays for both ears.
    double onOneSpeaker;
    /// How loud is what is above 5,000 Hz, against the whole: it makes a sound bright, and tires first.
    double high;
    /// Any three seconds against the whole.
    double quietest;
    double loudest;
    /// The highest sample.
    double peak;
    /// How suddenly the end of a loop meets its start. Above 1, it ticks.
    double seam;
};
Impression impressionOf(const Ears& ears);

} // namespace packer
