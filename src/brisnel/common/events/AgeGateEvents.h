#pragma once

#include "sorbel/core/EventOf.h"

namespace brisnel {

/// Asks for the player's age and consent, if that is due.
struct ShowAgeGate {
    static constexpr const char* TYPE = "AgeGateEvents_ShowAgeGate";
};

} // namespace brisnel
