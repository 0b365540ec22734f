#pragma once

#include "brisnel/driver/Driver.h"

namespace brisnel {

/// Adds the commands that bring the player straight to where something can be tried out: with as many coins, on a
/// level, on a day.
void addPlayerSettings(Driver& driver);

/// Has a driven player know the game: the questions and explanations that a new player gets don't come. They have
/// their own scripts, which start the game with --newcomer.
void introducePlayer();

} // namespace brisnel
