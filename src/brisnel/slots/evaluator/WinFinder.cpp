/*
 * Turns a mode's patterns and combinations into a numbered list of chances once, then tests each
 * spin's symbols against it. The constructor lists the chances pattern by pattern, the preferred
 * ones first, and only then gives them bits, so a lower bit within a pattern means a better
 * chance. A spin first narrows the chances in a row, then adds the scattered ones that can be
 * placed, and last reads the bits from low to high. The working sets are members that each call to
 * find overwrites, so calls on one finder must not overlap.
 */
#include "brisnel/slots/evaluator/WinFinder.h"

#include "brisnel/slots/evaluator/MachineModeRules.h"

#include <algorithm>
#include <bit>

namespace brisnel {
namespace {

using proto::EvaluationStrategy;

constexpr std::size_t wordSize = 64;

// The remainder is taken before the shift, so index 70 gives bit 6, which belongs to word 1.
constexpr std::uint64_t bit(std::size_t index) {
    return std::uint64_t(1) << index % wordSize;
}

/// For each wanted symbol, which symbols count as it. The last one stands for windows that no reel has, and never does.
std::vector<std::vector<char>> acceptedBy(const std::vector<std::string>& wanted,
                                          const std::vector<proto::SymbolDescription>& symbols) {
    std::vector<std::vector<char>> accepted(wanted.size(), std::vector<char>(symbols.size() + 1));
    for (std::size_t i = 0; i < wanted.size(); ++i)
        for (std::size_t symbol = 0; symbol < symbols.size(); ++symbol)
            accepted[i][symbol] = MachineModeRules::matchSymbol(wanted[i], symbols[symbol]);
    return accepted;
}

} // namespace

// The count has one more than the symbols of the mode, for the index that stands for no symbol.
WinFinder::WinFinder(const MachineModeDescriptionModel& mode, std::span<const std::string_view> windowIds)
    : _symbolCount(mode.description().symbolSet.size() + 1) {
    for (const proto::PatternDescription& pattern : mode.description().patterns) {
        // Where patterns share an id, only the one that the lookup by id returns gets chances.
        if (mode.pattern(pattern.id) != &pattern)
            continue;
        std::vector<Index> windows;
        // An id that isn't found becomes windowIds.size(), the extra window that the table has one
        // more row for.
        for (const std::string& windowId : pattern.windowIds)
            windows.push_back(std::ranges::find(windowIds, windowId) - windowIds.begin());
        addChances(mode.description(), pattern, windows);
    }
    fillTable(windowIds.size() + 1);
}

void WinFinder::addChances(const proto::MachineModeDescription& mode, const proto::PatternDescription& pattern,
                           const std::vector<Index>& windows) {
    const std::size_t first = _chances.size();
    // Runs on over all strategies of all combinations, also those skipped below, so that the
    // numbers tell the order in which the mode lists them.
    std::uint32_t order = 0;
    for (const proto::SymbolCombinationDescription& combination : mode.symbolCombos) {
        const std::size_t length = combination.symbols.size();
        const bool fits = length > 0 && length <= windows.size();
        for (const EvaluationStrategy& strategy : combination.evaluation) {
            // A pattern that isn't listed gets the place behind the list. With order 5 and three
            // patterns, place 1 gives 6, which is below the new order 8, while a missing one gives
            // 8 and fails the test.
            const auto place = std::ranges::find(strategy.patterns, pattern.id) - strategy.patterns.begin();
            const std::uint32_t placeInOrder = order + static_cast<std::uint32_t>(place);
            order += static_cast<std::uint32_t>(strategy.patterns.size());
            const bool isListed = placeInOrder < order;
            const bool isDirection =
                strategy.dir >= EvaluationStrategy::LEFT_TO_RIGHT && strategy.dir <= EvaluationStrategy::DONT_CARE;
            if (!fits || !isListed || !isDirection)
                continue;
            _chances.push_back({&pattern,
                                &combination,
                                placeInOrder,
                                strategy.dir == EvaluationStrategy::DONT_CARE,
                                windows,
                                acceptedBy(combination.symbols, mode.symbolSet),
                                {},
                                std::ranges::count(combination.symbols, combination.symbols[0])});
            // Only the windows move to the end of the pattern, not the order of the symbols: three
            // symbols on five windows lie on windows 2, 3 and 4, the first symbol on 2.
            if (strategy.dir == EvaluationStrategy::RIGHT_TO_LEFT)
                _chances.back().windows.assign(windows.end() - length, windows.end());
        }
    }
    // Sorts just this pattern's chances, the highest priority first. Being stable, it leaves equal
    // priorities in the mode's order. It has to come before fillTable, as the bits are places in
    // this list.
    std::stable_sort(_chances.begin() + first, _chances.end(), [](const Chance& one, const Chance& other) {
        return *one.combination->priority > *other.combination->priority;
    });
}

void WinFinder::fillTable(std::size_t windowCount) {
    // Rounds up to whole words: 64 chances take one word, 65 take two.
    _laid.resize((_chances.size() + wordSize - 1) / wordSize);
    // Starts with every chance allowed everywhere, so a window that a chance doesn't use never
    // rules it out. Bits of scattered chances stay set too, but do nothing, since _laid lacks
    // them.
    _table.assign(windowCount * _symbolCount * _laid.size(), ~Bits(0));
    for (std::size_t index = 0; index < _chances.size(); ++index) {
        Chance& chance = _chances[index];
        if (chance.isScattered) {
            _scattered.push_back(index);
            for (Index symbol = 0; symbol < _symbolCount; ++symbol)
                if (chance.accepted[0][symbol])
                    chance.firstSymbols.push_back(symbol);
            continue;
        }
        _laid[index / wordSize] |= bit(index);
        for (std::size_t i = 0; i < chance.accepted.size(); ++i)
            for (Index symbol = 0; symbol < _symbolCount; ++symbol)
                if (!chance.accepted[i][symbol])
                    chancesLeft(chance.windows[i], symbol)[index / wordSize] &= ~bit(index);
    }
}

// Counts over all windows of the spin, also those outside the pattern, so true means only that a
// closer look is worthwhile. For symbols b01, b01, b02 at least two windows must show something
// that counts as b01.
bool WinFinder::isShown(const Chance& chance) const {
    std::ptrdiff_t count = 0;
    for (const Index symbol : chance.firstSymbols)
        count += _counts[symbol];
    return count >= chance.firstCount;
}

bool WinFinder::takeWindows(const Chance& chance, std::span<const Index> symbols, std::vector<Index>& matches) {
    const auto first = matches.size();
    if (!chance.isScattered) {
        matches.insert(matches.end(), chance.windows.begin(), chance.windows.begin() + chance.accepted.size());
        return true;
    }
    for (const std::vector<char>& accepted : chance.accepted) {
        // Searches only what this call has taken, so a window may serve several wins but not two
        // symbols of one. If windows 0 to 2 show b02, b01, b01 and nothing substitutes, the
        // combination b01, b01, b02 takes 1, 2, 0.
        const auto window = std::ranges::find_if(chance.windows, [&](Index place) {
            return accepted[symbols[place]] &&
                   std::find(matches.begin() + first, matches.end(), place) == matches.end();
        });
        if (window == chance.windows.end()) {
            matches.resize(first);
            return false;
        }
        matches.push_back(*window);
    }
    return true;
}

void WinFinder::find(std::span<const Index> symbols, std::vector<Win>& wins, std::vector<Index>& matches) {
    wins.clear();
    matches.clear();
    _left = _laid;
    _counts.assign(_symbolCount, 0);
    for (std::size_t window = 0; window < symbols.size(); ++window) {
        ++_counts[symbols[window]];
        const Bits* const left = chancesLeft(window, symbols[window]);
        for (std::size_t word = 0; word < _left.size(); ++word)
            _left[word] &= left[word];
    }
    for (const std::size_t index : _scattered) {
        if (isShown(_chances[index]) && takeWindows(_chances[index], symbols, matches)) {
            _left[index / wordSize] |= bit(index);
            // The windows were taken just as a test. They are taken again below if this chance
            // turns out to be the pattern's best.
            matches.clear();
        }
    }
    for (std::size_t word = 0; word < _left.size(); ++word) {
        // Clears the lowest set bit each round, so 1100 becomes 1000 and then 0.
        for (Bits left = _left[word]; left; left &= left - 1) {
            const Chance& chance = _chances[word * wordSize + std::countr_zero(left)];
            // A pattern's chances are neighbours, so looking at the last win is enough. The first
            // chance found decides the combination, and later ones can only make the order
            // earlier.
            if (!wins.empty() && wins.back().pattern == chance.pattern) {
                wins.back().order = std::min(wins.back().order, chance.order);
                continue;
            }
            wins.push_back({chance.pattern, chance.combination, matches.size(), chance.order});
            takeWindows(chance, symbols, matches);
        }
    }
    // Sorting moves the wins but not the matches, so each firstMatch still points at the right
    // windows.
    std::ranges::sort(wins, {}, &Win::order);
}

} // namespace brisnel
