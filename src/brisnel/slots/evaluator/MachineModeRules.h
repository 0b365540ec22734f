#pragma once

#include "proto/MachineMode.h"

namespace brisnel {

/// How strips lie behind windows and how symbols stand in for others. The evaluator and the reels go by the same rules.
namespace MachineModeRules {

/// The position in the first window of a reel that stops at a position: that one shows in the middle window, or in the
/// upper one of two.
std::uint32_t computeStartIndex(std::uint32_t position, std::uint32_t height, std::uint32_t stripLength);

bool isExpandingWild(const proto::SymbolDescription& symbol);
/// Whether a symbol counts as the one that a combination asks for.
bool matchSymbol(std::string_view wantedId, const proto::SymbolDescription& symbol);

} // namespace MachineModeRules

/// What a spin costs at a bet level; 0 when the mode has no such level.
std::int64_t getBetAmountAtLevel(const proto::MachineModeDescription& mode, std::uint32_t betLevel);

} // namespace brisnel
