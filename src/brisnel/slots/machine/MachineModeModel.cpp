/*
 * Looks up the experience that symbols pay at the current bet level, 0 without a model or beyond
 * its table, and renews the award summary when the last result is another one.
 */
#include "brisnel/slots/machine/MachineModeModel.h"

namespace brisnel {

std::uint32_t MachineModeModel::getXPSymbolBetLevel() const {
    const proto::MachineModeDescription* const mode = description();
    const std::uint32_t level = _evaluator->betLevel();
    return mode && level < mode->betMultipliers.size() ? mode->betMultipliers[level].baseXpFromSymbols : 0;
}

const AwardSummary& MachineModeModel::getAwardSummary() {
    if (_awardSummary.result() != _evaluator->lastResult())
        _awardSummary.setResult(_evaluator->lastResult());
    return _awardSummary;
}

} // namespace brisnel
