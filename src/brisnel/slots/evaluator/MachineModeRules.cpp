/*
 * Holds the arithmetic and lookups for strips, symbols and bets as plain functions that keep no
 * state.
 */
#include "brisnel/slots/evaluator/MachineModeRules.h"

#include "platform/core/Find.h"

namespace brisnel {

std::uint32_t MachineModeRules::computeStartIndex(std::uint32_t position, std::uint32_t height,
                                                  std::uint32_t stripLength) {
    // With heights 3 and 4 one window lies above, so position 0 on a strip of 20 starts at 19. The
    // inner remainder keeps the unsigned sum from dropping below 0 when the windows outnumber the
    // strip. The strip length must not be 0.
    const std::uint32_t above = height ? (height - 1) / 2 : 0;
    return (stripLength + position - above % stripLength) % stripLength;
}

bool MachineModeRules::isExpandingWild(const proto::SymbolDescription& symbol) {
    return symbol.expandingUpRange > 0 || symbol.expandingDownRange > 0;
}

bool MachineModeRules::matchSymbol(std::string_view wantedId, const proto::SymbolDescription& symbol) {
    return symbol.id == wantedId || findIn(symbol.substitutions, wantedId);
}

std::int64_t getBetAmountAtLevel(const proto::MachineModeDescription& mode, std::uint32_t betLevel) {
    if (betLevel >= mode.betMultipliers.size())
        return 0;
    return std::int64_t(mode.betMultipliers[betLevel].bet) * mode.costToCover.delta;
}

} // namespace brisnel
