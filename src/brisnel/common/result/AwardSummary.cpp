/*
 * Condenses the awards of all wins of a result into one sum and one maximum for each award id,
 * kept in two lists that grow together.
 */
#include "brisnel/common/result/AwardSummary.h"

#include <algorithm>

namespace brisnel {
namespace {

const ActualAward* find(const std::vector<ActualAward>& awards, std::string_view awardId) {
    const auto found = std::ranges::find(awards, awardId, &ActualAward::awardId);
    return found == awards.end() ? nullptr : &*found;
}

} // namespace

// Starts from empty lists each time, so nothing of the previous result is left, even when the new
// one is null.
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
    return find(_sums, awardId);
}

const ActualAward* AwardSummary::getAwardMax(std::string_view awardId) const {
    return find(_maxima, awardId);
}

void AwardSummary::add(const ActualAward& award) {
    const ActualAward* const known = getAwardSum(award.awardId);
    if (!known) {
        _sums.push_back(award);
        _maxima.push_back(award);
        return;
    }
    // One index serves both lists, since new ids are added to both at once. Wins of 50 and 30 with
    // multipliers 2 and 3 give the sum 80, the maximum 50 and the multiplier 3 in both.
    const std::size_t index = known - _sums.data();
    _sums[index].delta += award.delta;
    _maxima[index].delta = std::max(_maxima[index].delta, award.delta);
    _sums[index].multiplier = _maxima[index].multiplier = std::max(_sums[index].multiplier, award.multiplier);
}

} // namespace brisnel
