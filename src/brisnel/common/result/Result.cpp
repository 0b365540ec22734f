/*
 * Looks up windows and wins by id, and adds up what the wins of a spin paid for each award.
 * setResult() empties both lists and passes each award of each win to add(), which keeps its sum
 * and its maximum at the same index.
 */
#include "brisnel/common/result/Result.h"

#include "platform/core/Find.h"

namespace brisnel {

const WindowValue* Result::window(std::string_view windowId) const {
    return findIn(windows, windowId, &WindowValue::windowId);
}

const WinningCombination* Result::win(std::string_view patternId) const {
    return findIn(wins, patternId, [](const WinningCombination& win) -> std::string_view { return win.pattern->id; });
}

void AwardSummary::setResult(std::shared_ptr<const Result> result) {
    _sums.clear();
    _maxima.clear();
    _result = std::move(result);
    if (!_result)
        return;
    for (const WinningCombination& win : _result->wins)
        for (const ActualAward& award : win.awards)
            add(award);
}

const ActualAward* AwardSummary::getAwardSum(std::string_view awardId) const {
    return findIn(_sums, awardId, &ActualAward::awardId);
}

const ActualAward* AwardSummary::getAwardMax(std::string_view awardId) const {
    return findIn(_maxima, awardId, &ActualAward::awardId);
}

void AwardSummary::add(const ActualAward& award) {
    const ActualAward* const known = getAwardSum(award.awardId);
    if (!known) {
        _sums.push_back(award);
        _maxima.push_back(award);
        return;
    }
    // known points into _sums, so the difference is its index. It fits _maxima too, as both lists
    // only grow together.
    const std::size_t index = known - _sums.data();
    // Amounts of 5 and then 3 with multipliers 2 and 4 give a sum of 8 and a maximum of 5, both
    // with multiplier 4.
    _sums[index].delta += award.delta;
    _maxima[index].delta = std::max(_maxima[index].delta, award.delta);
    _sums[index].multiplier = _maxima[index].multiplier = std::max(_sums[index].multiplier, award.multiplier);
}

} // namespace brisnel
