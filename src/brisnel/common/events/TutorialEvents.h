#pragma once

#include "sorbel/core/EventOf.h"

namespace brisnel {

/// The player has met something for the first time: what follows for the bar over all screens.
struct FirstTimeOutcome {
    static constexpr const char* TYPE = "TutorialPopupEvents_FtueGeneratedEvent";
    std::string outcome;
};

} // namespace brisnel
