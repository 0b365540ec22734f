#include "brisnel/slots/evaluator/WinFinder.h"

#include "brisnel/slots/evaluator/MachineModeRules.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace brisnel {
namespace {

constexpr std::size_t wordSize = 64;

} // namespace

WinFinder::WinFinder(const MachineModeDescriptionModel& mode, std::span<const std::string_view> windowIds)
    : _symbolCount(mode.description().symbolSet.size() + 1) {
    addCandidates(mode.description());
    addPatterns(mode, windowIds);
}

void WinFinder::addCandidates(const proto::MachineModeDescription& mode) {
    for (const proto::SymbolCombinationDescription& combination : mode.symbolCombos) {
        for (const proto::EvaluationStrategy& strategy : combination.evaluation) {
            Candidate candidate{.combination = &combination, .strategy = &strategy};
            candidate.order = static_cast<std::uint32_t>(_candidates.size() + 1) << 16;
            for (const std::string& wanted : combination.symbols) {
                std::vector<bool>& accepted = candidate.accepted.emplace_back();
                for (const proto::SymbolDescription& symbol : mode.symbolSet)
                    accepted.push_back(MachineModeRules::matchSymbol(wanted, symbol));
                accepted.push_back(false);
            }
            for (std::size_t symbol = 0; symbol < _symbolCount && !candidate.accepted.empty(); ++symbol)
                candidate.firstSymbols |= Bits(candidate.accepted[0][symbol]) << symbol % wordSize;
            _candidates.push_back(std::move(candidate));
        }
    }
    std::ranges::stable_sort(_candidates, std::greater(),
                             [](const Candidate& candidate) { return *candidate.combination->priority; });
    _wordCount = (_candidates.size() + wordSize - 1) / wordSize;
}

void WinFinder::addPatterns(const MachineModeDescriptionModel& mode, std::span<const std::string_view> windowIds) {
    std::size_t rowCount = 0;
    for (const proto::PatternDescription& description : mode.description().patterns) {
        if (description.windowIds.empty() || mode.pattern(description.id) != &description)
            continue;
        Pattern pattern{.description = &description, .firstRow = rowCount};
        for (const std::string& windowId : description.windowIds)
            pattern.windows.push_back(std::ranges::find(windowIds, windowId) - windowIds.begin());
        rowCount += pattern.windows.size();
        _possible.resize(cell(rowCount, 0));

        for (Index index = 0; index < _candidates.size(); ++index) {
            const Candidate& candidate = _candidates[index];
            const std::vector<std::string>& ids = candidate.strategy->patterns;
            const auto place = std::ranges::find(ids, description.id);
            const bool canWin = place != ids.end() && !candidate.accepted.empty() &&
                                candidate.accepted.size() <= pattern.windows.size();
            pattern.orders.push_back(canWin ? candidate.order + (place - ids.begin()) : 0);
            if (canWin && candidate.strategy->dir == proto::EvaluationStrategy::DONT_CARE)
                pattern.scattered.push_back(index);
            else if (canWin)
                addToTable(pattern, index);
        }
        _patterns.push_back(std::move(pattern));
    }
}

void WinFinder::addToTable(const Pattern& pattern, Index index) {
    const Candidate& candidate = _candidates[index];
    const auto direction = candidate.strategy->dir;
    if (direction != proto::EvaluationStrategy::LEFT_TO_RIGHT && direction != proto::EvaluationStrategy::RIGHT_TO_LEFT)
        return;
    const std::size_t first = firstWindow(candidate, pattern);
    for (std::size_t window = 0; window < pattern.windows.size(); ++window) {
        const bool isFree = window < first || window >= first + candidate.accepted.size();
        for (Index symbol = 0; symbol < _symbolCount; ++symbol)
            if (isFree || candidate.accepted[window - first][symbol])
                _possible[cell(pattern.firstRow + window, symbol) + index / wordSize] |= Bits(1) << index % wordSize;
    }
}

std::size_t WinFinder::firstWindow(const Candidate& candidate, const Pattern& pattern) {
    const bool isFromRight = candidate.strategy->dir == proto::EvaluationStrategy::RIGHT_TO_LEFT;
    return isFromRight ? pattern.windows.size() - candidate.accepted.size() : 0;
}

bool WinFinder::takeWindows(const Candidate& candidate, const Pattern& pattern, std::span<const Index> symbols,
                            std::vector<Index>& matches) {
    const auto first = matches.size();
    for (const std::vector<bool>& accepted : candidate.accepted) {
        const auto window = std::ranges::find_if(pattern.windows, [&](Index place) {
            return accepted[symbols[place]] &&
                   std::find(matches.begin() + first, matches.end(), place) == matches.end();
        });
        if (window == pattern.windows.end()) {
            matches.resize(first);
            return false;
        }
        matches.push_back(*window);
    }
    return true;
}

void WinFinder::find(std::span<const Index> symbols, std::vector<Win>& wins, std::vector<Index>& matches) const {
    wins.clear();
    matches.clear();
    Bits shown = 0;
    for (const Index symbol : symbols)
        shown |= Bits(1) << symbol % wordSize;

    for (const Pattern& pattern : _patterns) {
        constexpr Index none = std::numeric_limits<Index>::max();
        Index best = none;
        std::uint32_t order = std::numeric_limits<std::uint32_t>::max();
        const auto add = [&](std::size_t candidate) {
            best = std::min(best, static_cast<Index>(candidate));
            order = std::min(order, pattern.orders[candidate]);
        };
        const std::size_t firstMatch = matches.size();
        for (std::size_t word = 0; word < _wordCount; ++word) {
            Bits left = ~Bits(0);
            for (std::size_t i = 0; i < pattern.windows.size() && left; ++i)
                left &= _possible[cell(pattern.firstRow + i, symbols[pattern.windows[i]]) + word];
            for (; left; left &= left - 1)
                add(word * wordSize + std::countr_zero(left));
        }
        for (const Index candidate : pattern.scattered) {
            if (_candidates[candidate].firstSymbols & shown &&
                takeWindows(_candidates[candidate], pattern, symbols, matches)) {
                add(candidate);
                matches.resize(firstMatch);
            }
        }
        if (best == none)
            continue;
        const Candidate& winner = _candidates[best];
        wins.push_back({pattern.description, winner.combination, firstMatch, order});
        if (winner.strategy->dir == proto::EvaluationStrategy::DONT_CARE) {
            takeWindows(winner, pattern, symbols, matches);
        } else {
            const auto first = pattern.windows.begin() + firstWindow(winner, pattern);
            matches.insert(matches.end(), first, first + winner.accepted.size());
        }
    }
    std::ranges::sort(wins, {}, &Win::order);
}

} // namespace brisnel
