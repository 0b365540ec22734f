#pragma once

#include "brisnel/common/picker/PickerModel.h"
#include "brisnel/common/result/Result.h"
#include "proto/BonusModeState.h"

#include <span>
#include <variant>

namespace brisnel {

struct PickerModeTypeData {
    /// From 0.
    std::uint32_t pickerLevel = 0;
    std::vector<PickerAward> awards;
    /// Further tries that the player has paid for, also when the game has begun anew since.
    std::uint32_t paidTries = 0;
};

struct FreeSpinModeTypeData {
    std::uint32_t remainingSpins = 0;
    /// 0 when the dice weren't rolled.
    std::uint32_t die1Result = 0;
    std::uint32_t die2Result = 0;
    // What has been so far.
    std::uint32_t playedSpins = 0;
    /// How often a spin has won further ones.
    std::uint32_t retriggersTriggered = 0;
    /// In hundredths.
    double earnedCoins = 0;
};

/// An unfinished bonus game of a slot, from which it goes on when the player comes back.
struct BonusModeStateData {
    std::string modeId;
    /// Those of the machine when the bonus began.
    std::vector<std::uint32_t> reelPositions;
    std::uint32_t betLevel = 0;
    std::variant<std::monostate, PickerModeTypeData, FreeSpinModeTypeData> data;
};

/// Brings bonus games and what is won in them into the form in which they are saved, and back.
namespace BonusStateHelper {

/// Sets a picker game's part of the state; the reel positions are left.
void pickerStateFromModel(const PickerModel& model, BonusModeStateData& state);

proto::BonusModeState toProto(const BonusModeStateData& state);
/// Updates the state. False when the message is incomplete, or of a kind that neither it nor the state knows.
bool fromProto(BonusModeStateData& state, const proto::BonusModeState& message);

/// One award for each name, with the sum.
std::vector<proto::Award> generateProtoAwardsFromPickerAwards(const std::vector<PickerAward>& awards);
std::vector<proto::Award> generateProtoAwardsFromActualAwards(std::span<const ActualAward> awards);

} // namespace BonusStateHelper

} // namespace brisnel
