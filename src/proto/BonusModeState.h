#pragma once

#include "proto/Award.h"

// An unfinished bonus game, from which the slot goes on when the player comes back.

namespace proto {

/// One stop for each reel.
struct ReelPositions : Message<ReelPositions> {
    REPEATED(uint32, positions, 1);
};

/// The machine as it was when the bonus began.
struct SlotMachineState : Message<SlotMachineState> {
    REQUIRED(uint32, betLevel, 1);
    REQUIRED(ReelPositions, reelPositions, 2);
};

/// The level that the player is on, from 0, and what was won so far.
struct PickerState : Message<PickerState> {
    REQUIRED(uint32, pickerLevel, 1);
    REPEATED(Award, awards, 2);
    /// The further tries that the player has paid for. A game that begins anew has them, too.
    OPTIONAL(uint32, paidTries, 3);
};

/// The dice are there if they were rolled for the number of spins.
struct FreeSpinState : Message<FreeSpinState> {
    REQUIRED(uint32, spinsRemaining, 1);
    OPTIONAL(uint32, die1Result, 2);
    OPTIONAL(uint32, die2Result, 3);
    // What has been so far.
    OPTIONAL(uint32, spinsPlayed, 4);
    /// How often a spin has won further ones.
    OPTIONAL(uint32, retriggers, 5);
    OPTIONAL(int64, coinsWon, 6);
};

struct BonusModeState : Message<BonusModeState> {
    enum BonusModeType : int32 { PICKER = 0, FREE_SPIN = 1 };

    REQUIRED(string, modeId, 1);
    /// Says which of the last two fields there is.
    REQUIRED(BonusModeType, modeType, 2);
    OPTIONAL(SlotMachineState, slotMachineState, 3);
    OPTIONAL(PickerState, pickerState, 4);
    OPTIONAL(FreeSpinState, freeSpinState, 5);
};

} // namespace proto
