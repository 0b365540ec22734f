#pragma once

#include "packer/Loudness.h"

namespace packer {

/// Adds the echoes of a room, which take that many seconds to die away.
void addRoom(Ears& ears, double level, double seconds);

/// Ends a note after that time, within some seconds.
void damp(Ears& ears, double time, double seconds);

/// Lets what sounds beyond the end of a loop sound at its start, where it is heard when the loop comes round.
void fold(Ears& ears, size_t length);

/// Makes a sound as loud as wanted, or softer if its strokes would have to be rounded off by more than a little.
void level(Ears& ears, double loudness);

/// Multiplies a sound, so that this is its highest sample.
void levelPeak(Ears& ears, double peak);

} // namespace packer
