#pragma once

#include "brisnel/slots/evaluator/MachineModeDescriptionModel.h"

#include <span>

namespace brisnel {

/// Finds the combination that each pattern of a machine mode pays.
///
/// A combination and one way of laying it on patterns make a candidate. Candidates have a bit each, in the order in
/// which a pattern prefers them. For each window of a pattern, a table that is made beforehand has the candidates that
/// are still possible once a symbol shows there. So a spin only has to AND the sets of a pattern's windows.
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
    /// those in the windows, and one past the last symbol for a window that no reel has.
    void find(std::span<const Index> symbols, std::vector<Win>& wins, std::vector<Index>& matches) const;

private:
    using Bits = std::uint64_t;

    struct Candidate {
        const proto::SymbolCombinationDescription* combination;
        const proto::EvaluationStrategy* strategy;
        /// For each symbol of the combination, which symbols of the mode count as it.
        std::vector<std::vector<bool>> accepted;
        std::uint32_t order;
        /// The symbols that count as the first one, as bits by their place modulo 64.
        Bits firstSymbols = 0;
    };
    struct Pattern {
        const proto::PatternDescription* description;
        std::vector<Index> windows;
        /// Where its windows begin in the table.
        std::size_t firstRow;
        /// By candidate, the order of its win on this pattern; 0 where it isn't looked for.
        std::vector<std::uint32_t> orders;
        /// The candidates whose symbols may lie in any of the windows. They aren't in the table.
        std::vector<Index> scattered;
    };

    void addCandidates(const proto::MachineModeDescription& mode);
    void addPatterns(const MachineModeDescriptionModel& mode, std::span<const std::string_view> windowIds);
    void addToTable(const Pattern& pattern, Index candidate);
    std::size_t cell(std::size_t row, Index symbol) const { return (row * _symbolCount + symbol) * _wordCount; }

    /// The place in the pattern where the symbols of a combination begin that lie in a row.
    static std::size_t firstWindow(const Candidate& candidate, const Pattern& pattern);
    /// Takes the first free window for each symbol. False, and nothing taken, when one finds none.
    static bool takeWindows(const Candidate& candidate, const Pattern& pattern, std::span<const Index> symbols,
                            std::vector<Index>& matches);

    /// The preferred ones first.
    std::vector<Candidate> _candidates;
    std::vector<Pattern> _patterns;
    /// The sets of candidates, by window of a pattern and symbol.
    std::vector<Bits> _possible;
    std::size_t _symbolCount;
    /// How many words a set takes.
    std::size_t _wordCount = 0;
};

} // namespace brisnel
