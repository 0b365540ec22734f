#pragma once

#include "brisnel/driver/Driver.h"
#include "play/Session.h"

/// Goes to a machine and then home, and opens everything there that a player can open. Returns what there is to read in
/// each place, or why it can't be opened.
nlohmann::json tour(Session& game, brisnel::Driver& driver);
