/*
 * Checks WinFinder against a slow but simple search for the same wins. Random machine modes are
 * built from a few symbols, windows and patterns, and each is spun with random symbols.
 * PlainWinFinder then works out the wins directly from the mode's rules, and the test demands the
 * same wins in the same order, with the same windows. Both sides read one mode object, so patterns
 * and combinations can be compared by address.
 */
#include "brisnel/slots/evaluator/WinFinder.h"

#include "brisnel/slots/evaluator/MachineModeRules.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

using namespace brisnel;

namespace {

// Both pointers lead into the mode that was searched, so a win is valid only as long as that mode
// lives and its vectors don't grow.
struct ExpectedWin {
    const proto::PatternDescription* pattern;
    const proto::SymbolCombinationDescription* combination;
    std::vector<WinFinder::Index> windows;
};

/// The rules for wins, one combination after the other.
class PlainWinFinder {
public:
    PlainWinFinder(const proto::MachineModeDescription& mode, const std::vector<std::string_view>& windowIds,
                   const std::vector<WinFinder::Index>& symbols)
        : _mode(mode), _windowIds(windowIds), _symbols(symbols) {}

    // The order of the result matters, as the test compares index by index: combinations as the
    // mode lists them, then their strategies, then the patterns of each strategy.
    std::vector<ExpectedWin> find() const {
        std::vector<ExpectedWin> wins;
        for (const auto& combination : _mode.symbolCombos)
            for (const auto& strategy : combination.evaluation)
                for (const std::string& patternId : strategy.patterns)
                    tryPattern(combination, strategy.dir, patternId, wins);
        return wins;
    }

private:
    void tryPattern(const proto::SymbolCombinationDescription& combination, int direction, const std::string& patternId,
                    std::vector<ExpectedWin>& wins) const {
        // A pattern has at most one win. The one found earlier stays if its priority is as high or
        // higher, so among equals the first combination keeps the pattern: after a win with
        // priority 1, another 1 changes nothing, but a 2 replaces it.
        const auto known =
            std::ranges::find_if(wins, [&](const ExpectedWin& win) { return win.pattern->id == patternId; });
        if (known != wins.end() && known->combination->priority >= *combination.priority)
            return;
        const auto pattern = std::ranges::find(_mode.patterns, patternId, &proto::PatternDescription::id);
        if (pattern == _mode.patterns.end())
            return;
        const std::vector<WinFinder::Index> windows = match(combination, direction, *pattern);
        if (windows.empty())
            return;
        // A better combination takes over the place of the old win instead of going to the end, so
        // wins stay in the order in which their patterns first won.
        if (known != wins.end())
            *known = {known->pattern, &combination, windows};
        else
            wins.push_back({&*pattern, &combination, windows});
    }

    // Gives the window for each symbol of the combination, in the order of the symbols, or nothing
    // if a single symbol finds none. An empty combination also gives nothing, and so never wins.
    std::vector<WinFinder::Index> match(const proto::SymbolCombinationDescription& combination, int direction,
                                        const proto::PatternDescription& pattern) const {
        std::vector<WinFinder::Index> matched;
        const std::size_t length = combination.symbols.size(), count = pattern.windowIds.size();
        for (std::size_t i = 0; i < length; ++i) {
            // With 5 windows and 3 symbols, direction 0 tries windows 0, 1, 2 and direction 1
            // tries 5 - 3 + i, which is 2, 3, 4. Direction 2 lets each symbol look through the
            // whole pattern. If there are more symbols than windows, the unsigned difference wraps
            // round, but then the loop doesn't run and the check after it gives up.
            std::size_t first = direction == 1 ? count - length + i : direction == 0 ? i : 0;
            const std::size_t last = direction == 2 ? count : std::min(first + 1, count);
            for (; first < last; ++first) {
                // An id that isn't among the windows yields the index one past the last, so
                // _symbols must have one entry more than _windowIds. The test puts a number there
                // that is no symbol, and the next condition turns it down.
                const auto window = std::ranges::find(_windowIds, pattern.windowIds[first]) - _windowIds.begin();
                if (_symbols[window] < _mode.symbolSet.size() &&
                    MachineModeRules::matchSymbol(combination.symbols[i], _mode.symbolSet[_symbols[window]]) &&
                    std::ranges::find(matched, window) == matched.end())
                    break;
            }
            // The loop leaves first below last only if it broke off at a fitting window. In
            // direction 2 a window once taken is not given back, even if a later symbol could use
            // nothing else.
            if (length > count || direction > 2 || first >= last)
                return {};
            matched.push_back(std::ranges::find(_windowIds, pattern.windowIds[first]) - _windowIds.begin());
        }
        return matched;
    }

    // Only references are held: the mode, the ids and the symbols must outlive the finder.
    const proto::MachineModeDescription& _mode;
    const std::vector<std::string_view>& _windowIds;
    const std::vector<WinFinder::Index>& _symbols;
};

} // namespace

TEST(WinFinder, FindsWhatTryingEachCombinationFinds) {
    // The seed is fixed, so that a failure comes back on the next run.
    std::mt19937 random(7);
    const auto below = [&](int n) { return static_cast<int>(random() % n); };
    const std::vector<std::string> names{"a", "b", "c", "d", "w", "v"};
    const std::vector<std::string> windowNames{"r1w1", "r1w2", "r2w1", "r2w2", "r3w1", "r3w2", "r4w1", "r4w2"};
    const std::vector<std::string_view> windowIds(windowNames.begin(), windowNames.end());
    // Picks different entries in random order, at most as many as there are.
    const auto pick = [&](const std::vector<std::string>& from, int count) {
        std::vector<std::string> picked = from;
        std::ranges::shuffle(picked, random);
        picked.resize(std::min<std::size_t>(count, from.size()));
        return picked;
    };

    int found = 0;
    for (int round = 0; round < 200; ++round) {
        auto mode = std::make_shared<proto::MachineModeDescription>();
        for (const std::string& name : names)
            mode->symbolSet.push_back(
                {.id = name, .substitutions = name > "d" ? pick(names, 3) : std::vector<std::string>()});
        // No pattern has the id "none", so strategies that name it must do no harm and win
        // nothing.
        std::vector<std::string> patternIds{"none"};
        for (int i = 0; i < 6; ++i) {
            patternIds.push_back(fmt::format("line{}", i));
            mode->patterns.push_back({.id = patternIds.back(), .windowIds = pick(windowNames, 1 + below(8))});
        }
        // This window exists in no machine. A combination that needs it can't match the first
        // pattern, whereas others still may.
        mode->patterns[0].windowIds.push_back("r9w9");
        for (int i = 0; i < 80; ++i) {
            proto::SymbolCombinationDescription& combination = mode->symbolCombos.emplace_back();
            // Just three priorities for 80 combinations make ties frequent, which tests who keeps
            // a pattern then.
            combination.priority = below(3);
            for (int length = below(5); length > 0; --length)
                combination.symbols.push_back(names[below(4)]);
            // Of the directions 0 to 3, the last is one in which nothing matches.
            for (int strategies = 1 + below(2); strategies > 0; --strategies)
                combination.evaluation.push_back({.dir = static_cast<proto::EvaluationStrategy::Direction>(below(4)),
                                                  .patterns = pick(patternIds, 1 + below(5))});
        }
        // One finder serves all 20 spins of a mode, so anything it kept from an earlier spin would
        // show up as a difference.
        WinFinder finder(MachineModeDescriptionModel(mode), windowIds);
        for (int spin = 0; spin < 20; ++spin) {
            std::vector<WinFinder::Index> symbols;
            for (std::size_t i = 0; i < windowIds.size(); ++i)
                symbols.push_back(below(static_cast<int>(names.size())));
            symbols.push_back(static_cast<WinFinder::Index>(names.size()));
            const std::vector<ExpectedWin> expected = PlainWinFinder(*mode, windowIds, symbols).find();

            std::vector<WinFinder::Win> wins;
            std::vector<WinFinder::Index> matches;
            finder.find(symbols, wins, matches);
            ASSERT_EQ(wins.size(), expected.size());
            for (std::size_t i = 0; i < wins.size(); ++i) {
                ASSERT_EQ(wins[i].pattern, expected[i].pattern);
                ASSERT_EQ(wins[i].combination, expected[i].combination);
                // The windows of all wins share one vector, and firstMatch tells where those of
                // this win begin.
                const auto first = matches.begin() + wins[i].firstMatch;
                ASSERT_EQ(std::vector(first, first + expected[i].windows.size()), expected[i].windows);
                ++found;
            }
        }
    }
    // Guards against a test that passes because neither side finds anything: the 4000 spins must
    // yield more than 1000 wins.
    EXPECT_GT(found, 1000);
}
