#pragma once

#include "brisnel/common/result/MachineModeDescriptionModel.h"

#include <span>

namespace brisnel {

/// What a window shows.
struct WindowValue {
    std::string_view windowId;
    const proto::SymbolDescription* symbol;
    /// Drawn for a mystery wild, or taken over from the one that expanded over the window.
    std::uint32_t multiplier = 1;
    /// True when a wild elsewhere on the reel expanded over the window.
    bool overlayApplied = false;
};

/// An award as it is paid. The multiplier is that of the mystery wilds alone, and is already in the amount.
struct ActualAward {
    std::string_view awardId;
    std::uint64_t multiplier;
    double delta;
};

/// A combination that won on a pattern, with the windows that its symbols are in.
struct WinningCombination {
    const proto::PatternDescription* pattern;
    const proto::SymbolCombinationDescription* symbolCombination;
    std::span<const std::string_view> windowIds;
    std::span<const ActualAward> awards;
};

/// The outcome of one spin. It keeps the math model alive that all its names and descriptions are from.
struct Result {
    Result() = default;
    Result(const Result&) = delete;
    Result& operator=(const Result&) = delete;

    /// None for a window that the machine doesn't have.
    const WindowValue* window(std::string_view windowId) const;
    /// The win on a pattern, if there is one.
    const WinningCombination* win(std::string_view patternId) const;

    std::shared_ptr<const MachineModeDescriptionModel> model;
    /// The strip position that each reel stops at.
    std::vector<std::uint32_t> reelPositions;
    /// Reel by reel, from the top.
    std::vector<WindowValue> windows;
    /// One a pattern at most, in the order in which the patterns were first won.
    std::vector<WinningCombination> wins;

    // What the wins point to.
    std::vector<std::string_view> matchedWindows;
    std::vector<ActualAward> awards;
};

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
