#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// The player meets something, maybe for the first time: a machine, or what else firsttime_events.message names.
struct ShowTutorial {
    static constexpr const char* TYPE = "TutorialPopupEvents_GenericTutorial";
    std::string type;
};

/// That is over, and nothing was shown.
struct MarkTutorialSeen {
    static constexpr const char* TYPE = "TutorialPopupEvents_MarkTutorialSeen";
    /// The number of the player's flag.
    std::uint32_t id = 0;
};

/// The player has met something for the first time: what follows for the bar over all screens.
struct FirstTimeOutcome {
    static constexpr const char* TYPE = "TutorialPopupEvents_FtueGeneratedEvent";
    std::string outcome;
};

} // namespace brisnel
