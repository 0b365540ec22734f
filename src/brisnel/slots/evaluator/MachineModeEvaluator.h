#pragma once

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/common/result/Result.h"
#include "brisnel/slots/evaluator/MachineModeRules.h"
#include "brisnel/slots/evaluator/WinFinder.h"
#include "brisnel/slots/ride/RideModel.h"

#include <map>
#include <optional>

namespace brisnel {

/// Computes the outcome of each spin, from the math model of the machine mode that is being played. There is one for
/// the whole run.
class MachineModeEvaluator : public Described<MachineModeEvaluator, Object> {
public:
    explicit MachineModeEvaluator(std::shared_ptr<RideModel> rides = Shared<RideModel>()) : _rides(std::move(rides)) {}

    const std::shared_ptr<RideModel>& rides() const { return _rides; }

    /// The math model, and the same with its parts by their ids; none before the first machine.
    const proto::MachineModeDescription* model() const { return _mode ? &_mode->description() : nullptr; }
    const std::shared_ptr<const MachineModeDescriptionModel>& voModel() const { return _mode; }
    /// The experience level has to be set again afterwards.
    void setModel(std::shared_ptr<const proto::MachineModeDescription> model);

    std::uint32_t betLevel() const { return _betLevel; }
    void setBetLevel(std::uint32_t level) { _betLevel = level; }
    /// What a spin costs; 0 when the machine has no such bet level.
    std::int64_t bet() const { return _mode ? getBetAmountAtLevel(_mode->description(), _betLevel) : 0; }

    std::uint32_t xpLevel() const { return _xpLevel; }
    /// Chooses the factors by which awards grow with the player's level.
    void setXpLevel(std::uint32_t level);
    /// The factor of an award at the current experience level; 0 when it has none.
    std::uint32_t getBetMultiplierForAward(std::string_view awardId) const;

    /// How many times the amount in the math model an award pays at the current bet and level.
    std::uint64_t awardFactor(std::string_view awardId) const;

    /// How many of the machine's patterns are pay lines.
    std::uint32_t payLines() const { return _payLines; }

    /// Computes a spin into a new last result. False when that is impossible; then the result, if there is a new one,
    /// has no wins.
    bool compute() { return isReady() && spin(_rides->nextSpin()); }
    /// The same for a spin whose stops are given. Reels that none is given for are drawn.
    bool compute(const proto::Gaffe& stops) { return isReady() && spin(&stops); }

    /// The outcome of the last spin; none before the first. It stays as it is while anybody holds it.
    const std::shared_ptr<const Result>& lastResult() const { return _lastResult; }
    void setLastResult(std::shared_ptr<const Result> result) { _lastResult = std::move(result); }
    /// The sum of an award over all wins of the last result.
    double getTotalAward(std::string_view awardId) const;
    /// Whether a win of the last result pays coins, be it 0.
    bool hadCoinAward() const;

private:
    struct Reel {
        const proto::ReelDescription* description;
        /// The symbol at each position of the strip.
        std::vector<WinFinder::Index> strip;
        WeightedDraw stop;
    };
    struct Symbol {
        const proto::SymbolDescription* description;
        bool isExpanding;
        bool isMystery;
    };
    struct MultiplierTable {
        proto::MultiplierTableDescription description;
        std::optional<std::uint32_t> chosen;
    };

    bool isReady() const;
    /// Computes a spin with the stops that are given, if any.
    bool spin(const proto::Gaffe* stops);
    std::shared_ptr<Result> newResult();
    bool computeReelPositions(Result& result, const proto::Gaffe* stops);
    bool computeWindows(Result& result);
    std::uint32_t drawMultiplier(WinFinder::Index symbol) const;
    void finalizeWindows(Result& result);
    void computeWins(Result& result);
    void computeActualAwards(Result& result, const proto::SymbolCombinationDescription& combination,
                             std::span<const WinFinder::Index> windows);

    std::shared_ptr<RideModel> _rides;
    std::uint32_t _betLevel = 0;
    std::uint32_t _xpLevel = 0;
    std::uint32_t _payLines = 0;
    /// By award id. The tables of earlier models stay in force for awards that the current one has none for.
    std::map<std::string, MultiplierTable, std::less<>> _multiplierTables;

    std::shared_ptr<const MachineModeDescriptionModel> _mode;
    std::vector<Reel> _reels;
    std::vector<Symbol> _symbols;
    /// By symbol: a draw over its mystery multipliers; none where all are as likely.
    std::vector<std::optional<WeightedDraw>> _multiplierDraws;
    std::optional<WinFinder> _winFinder;

    std::shared_ptr<const Result> _lastResult;
    /// Those that have been made. One that nobody else holds any more is used again.
    std::vector<std::shared_ptr<Result>> _results;

    // For the spin that is being computed.
    std::vector<WinFinder::Index> _shownSymbols;
    bool _hasExpandingWild = false;
    std::vector<WinFinder::Win> _wins;
    std::vector<WinFinder::Index> _matches;
};

} // namespace brisnel
