#pragma once

#include "brisnel/driver/Driver.h"

namespace brisnel {

/// Adds the commands that bring the player straight to where something can be tried out: with as many coins, on a
/// level, on a day.
void addPlayerSettings(Driver& driver);

} // namespace brisnel
