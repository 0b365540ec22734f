#pragma once

#include "proto/Gamble.h"

namespace brisnel {

/// The player has opened a chest of the gamble.
struct GambleRound {
    static constexpr const char* TYPE = "SendGambleChangeCommand";
    proto::GambleResult result;
    /// What is at stake now, in hundredths of a coin.
    double visualWin = 0;
};

} // namespace brisnel
