#pragma once

#include "brisnel/common/result/Result.h"
#include "brisnel/slots/evaluator/MachineModeEvaluator.h"
#include "proto/Reels.h"
#include "proto/ResultActions.h"

namespace brisnel {

/// The machine mode that is being played. There is one model for the whole run: the loader of each machine fills it,
/// and empties it when the machine is left.
class MachineModeModel : public Described<MachineModeModel, Object> {
public:
    explicit MachineModeModel(std::shared_ptr<MachineModeEvaluator> evaluator = Shared<MachineModeEvaluator>())
        : _evaluator(std::move(evaluator)) {}

    /// Computes the spins. It has the bet level, the experience level, the rides and the last result.
    MachineModeEvaluator& evaluator() const { return *_evaluator; }
    /// The math model; none between two machines.
    const proto::MachineModeDescription* description() const { return _evaluator->model(); }

    /// None between two machines.
    std::shared_ptr<const proto::ReelConfigs> reelConfigs;
    std::shared_ptr<const proto::ResultActions> resultActions;

    /// Takes the place of the bet for the experience that symbols pay.
    std::uint32_t getXPSymbolBetLevel() const {
        const proto::MachineModeDescription* const mode = description();
        const std::uint32_t level = _evaluator->betLevel();
        return mode && level < mode->betMultipliers.size() ? mode->betMultipliers[level].baseXpFromSymbols : 0;
    }
    /// What the last spin paid.
    const AwardSummary& getAwardSummary() {
        if (_awardSummary.result() != _evaluator->lastResult())
            _awardSummary.setResult(_evaluator->lastResult());
        return _awardSummary;
    }

private:
    std::shared_ptr<MachineModeEvaluator> _evaluator;
    AwardSummary _awardSummary;
};

} // namespace brisnel
