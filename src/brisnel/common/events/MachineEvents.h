#pragma once

#include "brisnel/common/result/Result.h"
#include "platform/core/Named.h"

namespace sorbel {
class AnchorView;
}

namespace brisnel {

// What happens on a machine, one after the other, for all features to go by. Whatever comes between two spins waits in
// the DialogQueue until the machine has presented the last one.

/// Where it happens. The free spins of a machine are a mode of their own on the same slot.
struct MachineMode {
    std::string slotId;
    std::string modeId;

    bool isFreeSpins() const { return modeId != slotId; }
};

/// What a spin costs, and the experience that it gives in any case. A later change of the bet doesn't change it.
struct SpinCost {
    /// What the bet is paid with; empty for a free spin, which is played at a bet all the same.
    std::string awardId;
    std::int64_t bet = 0;
    std::uint32_t xp = 0;
};

struct MachineEntered {
    static constexpr const char* TYPE = "MachineEvents_Entered";
    MachineMode machine;
    /// A place beside the reels where a feature can show how the player is doing.
    std::shared_ptr<AnchorView> anchor;
};

/// The spin is paid, and the reels turn. What it will win is certain, but nobody must show it yet.
struct SpinStarted {
    static constexpr const char* TYPE = "MachineEvents_SpinStarted";
    MachineMode machine;
    SpinCost cost;
    AwardSummary awards;
    /// False for a spin that follows the last one by itself.
    bool isByHand = true;
};

/// The player doesn't want to wait for the reels.
struct SpinStopped {
    static constexpr const char* TYPE = "MachineEvents_SpinStopped";
    MachineMode machine;
};

/// The reels show what the spin has won. It is saved, and will be presented now.
struct SpinEnded {
    static constexpr const char* TYPE = "MachineEvents_SpinEnded";
    MachineMode machine;
    SpinCost cost;
    AwardSummary awards;
    /// A bonus game is about to begin.
    bool isBonusPending = false;
    /// The next spin will follow by itself, unless somebody has auto-spin cancelled.
    bool isAutoSpinOn = false;
};

/// The spin has been presented, so that it is the others' turn.
struct SpinSequenceEnded {
    static constexpr const char* TYPE = "MachineEvents_SpinSequenceEnded";
    MachineMode machine;
    AwardSummary awards;
    /// The next spin will follow by itself, unless somebody has auto-spin cancelled.
    bool isAutoSpinOn = false;
};

/// A bonus game is over, with all that it has won.
struct BonusGameEnded {
    static constexpr const char* TYPE = "MachineEvents_BonusGameEnded";
    double coinsEarned = 0;
};

struct MachineLeft {
    static constexpr const char* TYPE = "MachineEvents_Left";
    MachineMode machine;
};

/// Auto-spin has to stop, since something else wants the player.
struct CancelAutoSpin : Named<"CancelAutoSpinEvent_cancel"> {};

/// The same, passed on to the machine.
struct AutoSpinCancelled : Named<"CancelAutoSpinEvent_cancel_redispatch"> {};

} // namespace brisnel
