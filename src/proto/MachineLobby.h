#pragma once

#include "proto/runtime/Message.h"

// The lobbies of the suites.

namespace proto {

/// How the boards of all suites move. The game reads the two factors alone.
struct MachineLobbyConfig : Message<MachineLobbyConfig> {
    REPEATED(string, locationIds, 1);
    REQUIRED(uint32, preloadCount, 2);
    REQUIRED(float, fullShiftDuration, 3);
    REQUIRED(float, lobbyScrollingFactor, 4);
    /// How far a layer behind the board goes when the board moves by 1, seen from the board: 0 keeps it on the board,
    /// and -1 still on the screen.
    REQUIRED(float, middlegroundScrollingFactor, 5);
    REQUIRED(float, backgroundScrollingFactor, 6);
};

} // namespace proto
