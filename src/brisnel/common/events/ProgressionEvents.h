#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// From the level after the former one up to the other.
struct GainedLevels {
    std::uint32_t formerLevel = 0;
    std::uint32_t level = 0;
    /// Whether a bonus game is about to begin, which nobody leaves for a new machine.
    bool isBonusPending = false;

    bool contain(std::uint32_t gained) const { return gained > formerLevel && gained <= level; }
};

// The way of a player from level to level, in the order in which it is told.

/// The player has earned experience; none has the level checked for what came in another way.
struct XpEarned {
    static constexpr const char* TYPE = "ProgressionEvent_XPEarned";
    double points = 0;
    bool isBonusPending = false;

    void read(const Record& data) {
        points = data.get("points").number();
        isBonusPending = data.get("bonusPending").boolean();
    }
};

/// A level was gained, one of several maybe.
struct LevelGained {
    static constexpr const char* TYPE = "ProgressionEvent_SendLevelUpChange";
    std::uint32_t level = 0;
    /// What is left of the experience.
    double points = 0;
    double coinsAwarded = 0;
};

/// The player has arrived at a level, and maybe left several behind at once.
struct LeveledUp : GainedLevels {
    static constexpr const char* TYPE = "ProgressionEvent_LeveledUp";
};

/// Shows the player the new level, with all that the levels since the former one have brought.
struct ShowLevelUp : GainedLevels {
    static constexpr const char* TYPE = "ProgressionEvent_ShowLevelUpDialog";
};

/// Shows the player each machine that these levels have unlocked.
struct ShowNewMachines : GainedLevels {
    static constexpr const char* TYPE = "ProgressionEvent_ShowNewSlotDialog";
};

/// The player goes on to the machine that has just been unlocked.
struct PlayNewMachine : Named<"LevelUpNewSlotDialogEvents_PLAY_PRESSED"> {};

/// The player may have reached the level of a machine that the save doesn't have yet.
struct CheckForUnlocks : Named<"SlotEvents_CheckForUnlocks"> {};

/// A machine, or a suite, belongs to the player from now on.
struct UnlockMachine {
    static constexpr const char* TYPE = "SlotEvents_SlotUnlock";
    std::string slotId;
};
struct UnlockSuite {
    static constexpr const char* TYPE = "SlotEvents_SuiteUnlock";
    std::string suiteId;
};

} // namespace brisnel
