#pragma once

#include "brisnel/common/result/MachineModeDescriptionModel.h"

#include <span>

namespace brisnel {

/// Finds the combination that each pattern of a machine mode pays.
///
/// A combination that may win on a pattern is a chance, and has a bit. A table that is made beforehand has, for each
/// window and each symbol, the chances that are left when that symbol shows there. So a spin only has to AND one set
/// for each window to find all combinations that lie on patterns in a row.
class WinFinder {
public:
    /// The place of a symbol or a window in the mode's lists.
    using Index = std::uint16_t;

    struct Win {
        const proto::PatternDescription* pattern;
        const proto::SymbolCombinationDescription* combination;
        /// Where its windows begin among those matched. There is one for each symbol of the combination.
        std::size_t firstMatch;
        /// When the pattern is first won, if the combinations are tried one by one.
        std::uint32_t order;
    };

    WinFinder(const MachineModeDescriptionModel& mode, std::span<const std::string_view> windowIds);

    /// Finds the wins, in their order, and the windows that they matched. Replaces what the lists held. The symbols are
    /// those in the windows and, behind them, one past the last symbol, for windows that no reel has.
    void find(std::span<const Index> symbols, std::vector<Win>& wins, std::vector<Index>& matches);

private:
    using Bits = std::uint64_t;

    struct Chance {
        const proto::PatternDescription* pattern;
        const proto::SymbolCombinationDescription* combination;
        std::uint32_t order;
        /// Whether each symbol may be in any of the windows, and not just in the one at its place.
        bool isScattered;
        std::vector<Index> windows;
        /// For each symbol of the combination, whether each symbol of the mode counts as it.
        std::vector<std::vector<char>> accepted;
        /// The symbols that count as the combination's first one, and how often it has that one.
        std::vector<Index> firstSymbols;
        std::ptrdiff_t firstCount;
    };

    void addChances(const proto::MachineModeDescription& mode, const proto::PatternDescription& pattern,
                    const std::vector<Index>& windows);
    void fillTable(std::size_t windowCount);
    /// The set for a window with that symbol.
    Bits* chancesLeft(std::size_t window, Index symbol) {
        return _table.data() + (window * _symbolCount + symbol) * _laid.size();
    }
    /// Whether enough windows show the combination's first symbol. Few do, so the others need no closer look.
    bool isShown(const Chance& chance) const;
    /// Takes the windows of each symbol: the one at its place, or the first that is free. False, and nothing taken,
    /// when one finds none.
    static bool takeWindows(const Chance& chance, std::span<const Index> symbols, std::vector<Index>& matches);

    /// By pattern, and those first that the pattern prefers.
    std::vector<Chance> _chances;
    std::vector<std::size_t> _scattered;
    /// The set of all chances that aren't scattered.
    std::vector<Bits> _laid;
    std::vector<Bits> _table;
    std::size_t _symbolCount;

    // For the spin at hand: the chances that are left, and how many windows show each symbol.
    std::vector<Bits> _left;
    std::vector<std::ptrdiff_t> _counts;
};

} // namespace brisnel
