#pragma once

#include "proto/SaveChange.h"

namespace brisnel {

// What a bonus game tells of how it goes on, so that it is saved. Whoever does that adds the machine.

/// It has begun, as the machine's SlotModel::bonusModeState says.
struct BonusEntry {
    static constexpr const char* TYPE = "SendEnterBonusModeChangeCommand";
    std::string modeId;
};

/// The dice were thrown once more, for diamonds.
struct BonusDiceRoll : proto::FreeSpinDiceRollChange {
    static constexpr const char* TYPE = "SendFreeSpinDiceRollChangeCommand";
};

/// A free spin has ended, with all that it has won.
struct BonusSpin : proto::FreeSpinBonusChange {
    static constexpr const char* TYPE = "SendFreeSpinBonusSpinChangeCommand";
};

/// Something was picked in a picker game.
struct BonusPick : proto::PickerBonusPickChange {
    static constexpr const char* TYPE = "SendPickerBonusPickChangeCommand";
};

/// The player has paid for another try at a level.
struct BonusRetry : proto::PickerBonusRetryChange {
    static constexpr const char* TYPE = "SendPickerBonusRetryChangeCommand";
};

/// It has ended, and is saved at once.
struct BonusExit : proto::ExitBonusModeChange {
    static constexpr const char* TYPE = "SendExitBonusModeChangeCommand";
};

/// The machine forgets it. Nothing is saved.
struct BonusClear {
    static constexpr const char* TYPE = "ClearBonusModeStateCommand";
    std::string modeId;
};

} // namespace brisnel
