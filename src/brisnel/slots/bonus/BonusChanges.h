#pragma once

#include "brisnel/common/picker/PickerModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/core/Value.h"

namespace brisnel {

// What a bonus game tells of how it goes on, so that it is saved.

/// It has begun, as the machine's SlotModel::bonusModeState says.
struct BonusEntry {
    static constexpr const char* TYPE = "SendEnterBonusModeChangeCommand";
    std::string bonusModeId;
};

/// The dice were thrown once more, for diamonds.
struct BonusDiceRoll {
    static constexpr const char* TYPE = "SendFreeSpinDiceRollChangeCommand";
    std::string bonusModeId;
    std::uint32_t die1 = 0;
    std::uint32_t die2 = 0;
    std::uint32_t diamondCost = 0;
};

/// A free spin has ended, with all that it has won.
struct BonusSpin {
    static constexpr const char* TYPE = "SendFreeSpinBonusSpinChangeCommand";
    std::string bonusModeId;
    std::vector<proto::Award> awards;
    /// The free spins that it has won, if any can be added.
    std::uint32_t retrigger = 0;
};

/// Something was picked in a picker game: a choice of one row of a level.
struct BonusPick {
    static constexpr const char* TYPE = "SendPickerBonusPickChangeCommand";
    std::string bonusModeId;
    std::uint32_t level = 0;
    std::uint32_t index = 0;
    std::uint32_t choice = 0;
    bool advance = false;
    std::vector<PickerAward> awards;
};

/// It has ended, and is saved at once.
struct BonusExit {
    static constexpr const char* TYPE = "SendExitBonusModeChangeCommand";
    std::string bonusModeId;
    std::vector<proto::Award> awards;
    /// Whether the awards are paid now. Those of free spins were, spin by spin.
    bool commitAward = false;
    /// Which one of the pick-a-prize games it was.
    std::string modeSubtype = {};
};

/// The machine forgets it. Nothing is saved.
struct BonusClear {
    static constexpr const char* TYPE = "ClearBonusModeStateCommand";
    std::string bonusModeId;
};

} // namespace brisnel
