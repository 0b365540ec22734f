#pragma once

#include "platform/core/Named.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace brisnel {

/// Which bonus game of a machine is to begin, and how.
struct BonusRequest {
    /// The machine that the player is in, and the bonus mode, which a gamble doesn't have.
    std::string srcModeId;
    std::string destModeId;
    std::string suiteId;
    std::uint32_t betLevel = 0;
    std::vector<std::uint32_t> reelPositions;

    /// For free spins: which dialog announces them. How many there are stands in the machine's state.
    std::string alternatePopup;
    /// For a picker game: which one. It is drawn when none is named.
    std::optional<std::uint32_t> pickerType;
    /// For a gamble: what is at stake, in hundredths of a coin.
    double winAmount = 0;
};

struct BeginFreeSpins : BonusRequest {
    static constexpr const char* TYPE = "BonusModeTransitionEvent_TriggerFreeSpin";
};
struct BeginRainingMoney : BonusRequest {
    static constexpr const char* TYPE = "BonusModeTransitionEvent_TriggerRainMoney";
};
struct BeginATWPicker : BonusRequest {
    static constexpr const char* TYPE = "BonusModeTransitionEvent_TriggerATWPicker";
};
struct BeginGamble : BonusRequest {
    static constexpr const char* TYPE = "BonusModeTransitionEvent_TriggerGamble";
};

/// The game has ended after the last free spin, before the player saw what they have won together.
struct ShowFreeSpinResults {
    static constexpr const char* TYPE = "BonusModeTransitionEvent_ShowFreeSpinResults";
    std::string panelsPack;
    /// In hundredths of a coin. They are in the wallet.
    double coins = 0;
    std::uint32_t spins = 0;
};

/// A bonus game can't begin, so that the machine goes on.
struct BonusGameFailed : Named<"BonusModeTransitionEvent_Failed"> {};

} // namespace brisnel
