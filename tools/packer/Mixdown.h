#pragma once

#include "packer/Loudness.h"

namespace packer {

/// Adds the echoes of a room, which take that many seconds to die away.
void addRoom(Ears& ears, double level, double seconds);

/// Ends a note after that time, within some seconds.
void damp(Ears& ears, double time, double seconds);

/// Lets what sounds beyond the end of a loop sound at its start, where it is heard when the loop comes round.
void fold(Ears& ears, size_t length);

/// Moves what lies beside the middle of a loop outwards, if headphones would hardly tell it from the middle. One
/// speaker that plays for both ears mixes it the same.
void widen(Ears& ears);

/// Lifts the bass of a loop by two decibels.
void warm(Ears& ears);

/// Makes a sound as loud as wanted, or softer if its strokes would have to be rounded off by more than a little.
void level(Ears& ears, double loudness);

/// Multiplies a sound, so that this is its highest sample.
void levelPeak(Ears& ears, double peak);

} // namespace packer
