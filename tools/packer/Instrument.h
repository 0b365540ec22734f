#pragma once

#include "packer/Loudness.h"

#include <compare>

namespace packer {

/// How the pitch of a note moves, in semitones.
struct Bend {
    /// How much higher the note begins, and the seconds in which it comes down.
    double fall = 0;
    double seconds = 1;
    /// How far it swings around its pitch once it has settled.
    double vibrato = 0;

    double at(double time) const;
    auto operator<=>(const Bend&) const = default;
};

/// A note as it is to be played.
struct Tone {
    /// The key of a piano, where 69 is A4.
    double key;
    /// Up to 127.
    int strength;
    double seconds;
    /// How many keys are struck together with it.
    int keys;
    Bend bend;

    auto operator<=>(const Tone&) const = default;
};

/// The strength of a note that nobody stresses.
constexpr int usualStrength = 96;

class Instrument {
public:
    virtual ~Instrument() = default;

    /// What both ears hear of a note.
    virtual Ears play(const Tone& tone) = 0;
    /// Whether its keys are drums, which have words for notes.
    virtual bool hasDrums() const { return false; }
};

} // namespace packer
