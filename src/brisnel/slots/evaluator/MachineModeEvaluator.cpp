/*
 * Works out slot machine spins from a mode's description. setModel turns the description into
 * indexed reels, symbols and draws, and setXpLevel then chooses bet multipliers from the tables it
 * filled. A spin runs in a fixed order: reel stops, windows, expanding wilds, wins with their
 * awards. The steps share _shownSymbols, which holds for each window the index of its symbol and
 * is what the win finder reads. Results come from a pool and are used again once nobody else holds
 * them.
 */
#include "brisnel/slots/evaluator/MachineModeEvaluator.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"

#include <algorithm>

namespace brisnel {
namespace {

// Lists the windows reel by reel, and this order is the window numbering used throughout: two
// reels of three windows have 0 to 2 and 3 to 5. computeWindows fills its windows in the same
// order.
std::vector<std::string_view> windowIdsOf(const proto::MachineModeDescription& mode) {
    std::vector<std::string_view> ids;
    for (const proto::ReelDescription& reel : mode.reels)
        ids.insert(ids.end(), reel.windowIds.begin(), reel.windowIds.end());
    return ids;
}

// Weights are added in strip order, so the number drawn is itself the position on the strip.
WeightedDraw stopDraw(const proto::ReelDescription& reel) {
    std::vector<std::uint32_t> weights;
    for (const proto::ReelPositionDescription& position : reel.strip)
        weights.push_back(position.weight);
    return WeightedDraw(weights);
}

/// None when each multiplier is as likely as the others.
std::optional<WeightedDraw> multiplierDraw(const proto::SymbolDescription& symbol) {
    // Weights that don't pair up with the multipliers are ignored as a whole: three multipliers
    // with two weights are drawn evenly.
    if (symbol.mysteryWildWeights.size() != symbol.mysteryWildMultipliers.size())
        return std::nullopt;
    WeightedDraw draw(symbol.mysteryWildWeights);
    return draw.isPossible() ? std::optional(std::move(draw)) : std::nullopt;
}

} // namespace

void MachineModeEvaluator::setModel(std::shared_ptr<const proto::MachineModeDescription> model) {
    // What was built from the former mode goes first, because reels and symbols point into its
    // description. A null model stops after this, with no reels left.
    _reels.clear();
    _symbols.clear();
    _multiplierDraws.clear();
    _winFinder.reset();
    _mode = model ? std::make_shared<MachineModeDescriptionModel>(std::move(model)) : nullptr;
    if (!_mode)
        return;

    const proto::MachineModeDescription& mode = _mode->description();
    for (const proto::MultiplierTableDescription& table : mode.betMultiplierAwards)
        _multiplierTables[table.type].description = table;
    _payLines =
        std::ranges::count_if(mode.patterns, [](const auto& pattern) { return pattern.id.starts_with("line"); });

    // Must run before the reels are read, since their strips refer to symbols by index and use the
    // final size of _symbols as a mark.
    for (const proto::SymbolDescription& symbol : mode.symbolSet) {
        _symbols.push_back(
            {&symbol, MachineModeRules::isExpandingWild(symbol), !symbol.mysteryWildMultipliers.empty()});
        _multiplierDraws.push_back(multiplierDraw(symbol));
    }
    for (const proto::ReelDescription& reel : mode.reels) {
        _reels.push_back({&reel, {}, stopDraw(reel)});
        for (const proto::ReelPositionDescription& position : reel.strip) {
            const proto::SymbolDescription* const symbol = _mode->symbol(position.symbolId);
            // The distance between the pointers is the symbol's index in the set. An unknown
            // symbol gets one past the last, so with 10 symbols an index of 10 makes
            // computeWindows fail.
            _reels.back().strip.push_back(symbol ? symbol - mode.symbolSet.data() : _symbols.size());
        }
    }
    const std::vector<std::string_view> windowIds = windowIdsOf(mode);
    _winFinder.emplace(*_mode, windowIds);
    // Behind the windows, what a window shows that no reel has.
    _shownSymbols.assign(windowIds.size() + 1, static_cast<WinFinder::Index>(_symbols.size()));
}

void MachineModeEvaluator::setXpLevel(std::uint32_t level) {
    _xpLevel = level;
    for (auto& [awardId, table] : _multiplierTables) {
        const auto& entries = table.description.multipliers;
        if (entries.empty())
            continue;
        // Searches from the last entry back for the first whose level is reached, which needs
        // levels in rising order. The range leaves out the first entry, so when nothing matches
        // the end of the search is that entry. With levels 1, 5 and 10, level 7 takes the entry
        // for 5, and level 0 takes the one for 1.
        const auto entry = std::find_if(entries.rbegin(), entries.rend() - 1,
                                        [&](const auto& candidate) { return candidate.level <= level; });
        table.chosen = entry->multiplier;
    }
}

// Gives 0 for an award without a table or without a chosen multiplier, whereas awardFactor counts
// both as 1.
std::uint32_t MachineModeEvaluator::getBetMultiplierForAward(std::string_view awardId) const {
    const auto table = _multiplierTables.find(awardId);
    return table == _multiplierTables.end() ? 0 : table->second.chosen.value_or(0);
}

std::uint64_t MachineModeEvaluator::awardFactor(std::string_view awardId) const {
    const auto table = _multiplierTables.find(awardId);
    // An award without a table doesn't grow with the bet: its delta is paid as it stands, times
    // the multipliers of its windows.
    if (table == _multiplierTables.end())
        return 1;
    // Throws when _betLevel is past the last bet step. With a chosen multiplier of 3 and a bet of
    // 200 the factor is 600; XP takes the step's baseXpFromSymbols in place of the bet.
    const proto::BetDescription& step = _mode->description().betMultipliers.at(_betLevel);
    return table->second.chosen.value_or(1) *
           std::uint64_t(awardId == CommonIdentifiers::AWARD_XP ? step.baseXpFromSymbols : step.bet);
}

// Several wins can give the same award, so their amounts are added up. Without a result, or after
// a spin that failed, the total is 0.
double MachineModeEvaluator::getTotalAward(std::string_view awardId) const {
    double total = 0;
    if (_lastResult)
        for (const ActualAward& award : _lastResult->awards)
            if (award.awardId == awardId)
                total += award.delta;
    return total;
}

bool MachineModeEvaluator::hadCoinAward() const {
    return _lastResult && findIn(_lastResult->awards, CommonIdentifiers::AWARD_COINS, &ActualAward::awardId);
}

bool MachineModeEvaluator::isReady() const {
    if (bet() > 0)
        return true;
    logWarn("compute not configured correctly");
    return false;
}

bool MachineModeEvaluator::spin(const proto::Gaffe* stops) {
    // Lets go of the last result before asking for a new one, so that its place in the pool can be
    // used again if no caller still holds it.
    _lastResult.reset();
    const std::shared_ptr<Result> result = newResult();
    _lastResult = result;
    // On failure _lastResult stays set to the unfinished result, which has no wins or awards.
    if (!computeReelPositions(*result, stops) || !computeWindows(*result))
        return false;
    // Wilds spread before the wins are sought, so that the windows they cover count as wilds in
    // the combinations.
    if (_hasExpandingWild)
        finalizeWindows(*result);
    computeWins(*result);
    return true;
}

std::shared_ptr<Result> MachineModeEvaluator::newResult() {
    // A use count of 1 means that the pool alone holds the result. One that a caller has kept is
    // never overwritten; the pool grows by another instead.
    auto result = std::ranges::find_if(_results, [](const auto& made) { return made.use_count() == 1; });
    if (result == _results.end())
        result = _results.insert(result, std::make_shared<Result>());
    Result& reused = **result;
    if (reused.model != _mode)
        reused.model = _mode;
    reused.reelPositions.clear();
    reused.windows.clear();
    reused.wins.clear();
    reused.matchedWindows.clear();
    reused.awards.clear();
    return *result;
}

bool MachineModeEvaluator::computeReelPositions(Result& result, const proto::Gaffe* stops) {
    for (std::size_t i = 0; i < _reels.size(); ++i) {
        const Reel& reel = _reels[i];
        // Checked even when the stop is forced, so a reel that can't be drawn ends the spin in
        // either case.
        if (!reel.stop.isPossible()) {
            logWarn("The reel {0} has no position to stop at", reel.description->id);
            return false;
        }
        // Reels beyond the forced list are drawn as usual. A forced stop wraps around the strip:
        // 25 on a strip of 22 becomes 3.
        const bool isForced = stops && i < stops->reelPositions.size();
        result.reelPositions.push_back(isForced ? stops->reelPositions[i] % reel.strip.size() : reel.stop.next());
    }
    return true;
}

bool MachineModeEvaluator::computeWindows(Result& result) {
    // _shownSymbols has one entry more than there are windows, hence the subtraction.
    result.windows.resize(_shownSymbols.size() - 1);
    _hasExpandingWild = false;
    std::size_t window = 0;
    for (std::size_t i = 0; i < _reels.size(); ++i) {
        const Reel& reel = _reels[i];
        const auto length = static_cast<std::uint32_t>(reel.strip.size());
        const auto height = static_cast<std::uint32_t>(reel.description->windowIds.size());
        std::uint32_t position = MachineModeRules::computeStartIndex(result.reelPositions[i], height, length);
        for (const std::string& windowId : reel.description->windowIds) {
            const WinFinder::Index index = reel.strip[position];
            if (index == _symbols.size()) {
                logWarn("computeWindowValue({0}, {1}, {2}) symbol not found", windowId, position, reel.description->id);
                // Cuts the list to the windows already filled, so that no blank ones stay in the
                // result.
                result.windows.resize(window);
                return false;
            }
            const Symbol& symbol = _symbols[index];
            // Mystery symbols draw their multiplier anew for each window; others count as 1, which
            // leaves awards unchanged.
            result.windows[window] = {windowId, symbol.description, symbol.isMystery ? drawMultiplier(index) : 1};
            _shownSymbols[window] = index;
            _hasExpandingWild |= symbol.isExpanding;
            ++window;
            // The strip is a ring: with 20 positions and a start at 19, three windows show 19, 0
            // and 1.
            position = position + 1 == length ? 0 : position + 1;
        }
    }
    return window > 0;
}

// Needs a symbol with at least one multiplier, which isMystery ensures for the call in
// computeWindows. A weighted draw gives the index of the multiplier; without one each is equally
// likely.
std::uint32_t MachineModeEvaluator::drawMultiplier(WinFinder::Index symbol) const {
    const std::vector<std::uint32_t>& multipliers = _symbols[symbol].description->mysteryWildMultipliers;
    if (const auto& draw = _multiplierDraws[symbol])
        return multipliers[draw->next()];
    return multipliers[RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(multipliers.size()))];
}

void MachineModeEvaluator::finalizeWindows(Result& result) {
    std::size_t top = 0;
    for (const Reel& reel : _reels) {
        const std::size_t end = top + reel.description->windowIds.size();
        for (std::size_t wild = top; wild < end; ++wild) {
            const WindowValue value = result.windows[wild];
            // A window covered by another wild doesn't spread in turn, so one expansion can't set
            // off the next down the reel.
            if (value.overlayApplied || !_symbols[_shownSymbols[wild]].isExpanding)
                continue;
            // Both ranges are cut at the reel's edges before the unsigned arithmetic, which could
            // wrap otherwise. On a reel with windows 3 to 5, a wild at 4 that reaches 2 each way
            // covers 3 to 5.
            const std::size_t first = wild - std::min<std::size_t>(value.symbol->expandingUpRange, wild - top);
            const std::size_t last = wild + std::min<std::size_t>(value.symbol->expandingDownRange, end - 1 - wild);
            for (std::size_t window = first; window <= last; ++window) {
                WindowValue& covered = result.windows[window];
                // A window covered earlier keeps its first overlay, so where two wilds overlap the
                // upper one has it.
                if (window == wild || covered.overlayApplied)
                    continue;
                // The window keeps its own id and takes the wild's symbol with the multiplier
                // already drawn, so no second draw is made.
                covered = {covered.windowId, value.symbol, value.multiplier, true};
                // Has to change along with the window, because the win finder looks at these
                // indices and not at the result.
                _shownSymbols[window] = _shownSymbols[wild];
            }
        }
        top = end;
    }
}

void MachineModeEvaluator::computeWins(Result& result) {
    _winFinder->find(_shownSymbols, _wins, _matches);

    // The wins point into these lists, so they must not grow later.
    std::size_t awardCount = 0;
    // Counts one entry for each award of each winning combination, exactly what
    // computeActualAwards appends. If that ever adds more, the reserve must follow, or the spans
    // in earlier wins would dangle.
    for (const WinFinder::Win& win : _wins)
        awardCount += win.combination->award.size();
    result.awards.reserve(awardCount);
    // The list is completed before any win takes a span of it, so it can grow here without harm.
    for (const WinFinder::Index window : _matches)
        result.matchedWindows.push_back(result.windows[window].windowId);

    // _matches holds the windows of all wins one after another. A win with firstMatch 5 and three
    // symbols owns entries 5, 6 and 7, and the same range applies to matchedWindows.
    for (const WinFinder::Win& win : _wins) {
        const std::size_t length = win.combination->symbols.size();
        const std::size_t firstAward = result.awards.size();
        computeActualAwards(result, *win.combination, std::span(_matches).subspan(win.firstMatch, length));
        result.wins.push_back({win.pattern, win.combination,
                               std::span(result.matchedWindows).subspan(win.firstMatch, length),
                               std::span(result.awards).subspan(firstAward)});
    }
}

void MachineModeEvaluator::computeActualAwards(Result& result, const proto::SymbolCombinationDescription& combination,
                                               std::span<const WinFinder::Index> windows) {
    for (const proto::AwardDescription& award : combination.award) {
        std::uint64_t multiplier = 1;
        for (const WinFinder::Index window : windows) {
            const WindowValue& value = result.windows[window];
            const std::vector<std::string>& awards = value.symbol->mysteryWildAwards;
            // A window's multiplier counts for the awards its symbol names. Multipliers are
            // multiplied and not added: windows with 2 and 3 give 6.
            if (value.multiplier > 1 && findIn(awards, award.awardId))
                multiplier *= value.multiplier;
        }
        // The factor is multiplied out in 64-bit integers before it becomes a double. A delta of 5
        // with window multipliers of 6 and an award factor of 100 pays 3000.
        const auto factor = static_cast<double>(multiplier * awardFactor(award.awardId));
        result.awards.push_back({award.awardId, multiplier, static_cast<double>(award.delta) * factor});
    }
}

} // namespace brisnel
