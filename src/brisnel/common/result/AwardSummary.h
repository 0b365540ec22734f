#pragma once

#include "brisnel/common/result/Result.h"

namespace brisnel {

/// What a spin paid, by award id.
class AwardSummary {
public:
    const std::shared_ptr<const Result>& result() const { return _result; }
    /// Sums the awards of a result up. Without one nothing was paid.
    void setResult(std::shared_ptr<const Result> result);

    /// The sum for each award id, with its highest multiplier, in the order in which the ids were first paid.
    const std::vector<ActualAward>& awardSums() const { return _sums; }
    /// None when the result has no such award.
    const ActualAward* getAwardSum(std::string_view awardId) const;
    /// The largest amount of that award in a single win, with the highest multiplier that any of them had.
    const ActualAward* getAwardMax(std::string_view awardId) const;

private:
    void add(const ActualAward& award);

    std::shared_ptr<const Result> _result;
    std::vector<ActualAward> _sums;
    /// Each beside its sum.
    std::vector<ActualAward> _maxima;
};

} // namespace brisnel
