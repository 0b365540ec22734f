/*
 * Works out exactly, by going through the reel stops instead of drawing them, what share of the
 * bets a machine pays back and the most that one spin can win. For the return, each pattern of a
 * mode is counted for itself: stops that look alike in its windows are merged, the rest are
 * combined in all ways, and each win is weighted with its chance. Free spins are scaled by the
 * average length of a round, while bonus games come in as a mean from outside. Threads share out
 * patterns or first stops, each part with its own evaluator, because every computation replaces
 * the last result.
 */
#include "simulate/Return.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "simulate/Share.h"

#include <algorithm>
#include <numeric>
#include <ranges>

namespace simulator {
namespace {

using brisnel::MachineModeEvaluator;
using namespace brisnel::CommonIdentifiers;

/// Where a reel can stop, and how likely it does. It can stand for other stops that show the same.
struct Stop {
    std::uint32_t position = 0;
    double chance = 0;
};
using Reels = std::vector<std::vector<Stop>>;

// Chances are weights divided by their sum, so those of a reel add up to 1. Weights of 1, 3 and 0
// give positions 0 and 1 chances of 0.25 and 0.75, and the third is left out.
std::vector<Stop> stopsOf(const proto::ReelDescription& reel) {
    double sum = 0;
    for (const proto::ReelPositionDescription& position : reel.strip)
        sum += position.weight;
    std::vector<Stop> stops;
    for (std::uint32_t position = 0; position < reel.strip.size(); ++position)
        if (const double weight = reel.strip[position].weight; weight > 0)
            stops.push_back({position, weight / sum});
    return stops;
}

/// One stop for each way in which a reel can show in the windows of a pattern.
Reels stopsOn(const proto::PatternDescription& pattern, MachineModeEvaluator& evaluator) {
    Reels reels;
    for (const proto::ReelDescription& reel : evaluator.model()->reels) {
        // The key is what the pattern's windows on this reel show, in the pattern's order. The
        // overlay flag belongs to it because coinsOf treats a window with an overlay differently.
        std::map<std::vector<std::pair<std::string_view, bool>>, Stop> shown;
        for (const Stop& stop : stopsOf(reel)) {
            // The evaluator wants a position for every reel, but only the windows of this one are
            // read below.
            evaluator.compute({.reelPositions = std::vector(evaluator.model()->reels.size(), stop.position)});
            std::vector<std::pair<std::string_view, bool>> windows;
            for (const std::string& windowId : pattern.windowIds)
                if (std::ranges::find(reel.windowIds, windowId) != reel.windowIds.end()) {
                    const brisnel::WindowValue& window = *evaluator.lastResult()->window(windowId);
                    windows.emplace_back(window.symbol->id, window.overlayApplied);
                }
            // A new entry starts with a chance of 0, so stops of 0.1 and 0.2 that look alike end
            // as one of 0.3, at the position seen last. A reel that the pattern doesn't touch has
            // an empty key for all its stops and shrinks to a single one with chance 1.
            Stop& alike = shown[windows];
            alike = {stop.position, alike.chance + stop.chance};
        }
        const auto stops = shown | std::views::values;
        reels.emplace_back(stops.begin(), stops.end());
    }
    return reels;
}

/// Stops the reels in all ways, and tells each result with its chance.
template <class Hear>
void stopInAllWays(MachineModeEvaluator& evaluator, const Reels& reels, const Hear& hear) {
    // One list serves the whole recursion. Its length tells which reel is next, so each push needs
    // its pop before the next stop is tried.
    proto::Gaffe stops;
    const auto stopNext = [&](const auto& self, double chance) -> void {
        const std::size_t reel = stops.reelPositions.size();
        // All reels stand. Reels with 4, 5 and 6 stops get here 120 times, and the chances of
        // these calls add up to 1.
        if (reel == reels.size()) {
            evaluator.compute(stops);
            hear(*evaluator.lastResult(), chance);
            return;
        }
        for (const Stop& stop : reels[reel]) {
            stops.reelPositions.push_back(stop.position);
            self(self, chance * stop.chance);
            stops.reelPositions.pop_back();
        }
    };
    stopNext(stopNext, 1);
}

/// What a mystery symbol multiplies coins by on average.
double meanMultiplier(const proto::SymbolDescription& symbol) {
    // Multipliers 2 and 3 with weights 3 and 1 give 2.25. If the numbers of weights and
    // multipliers differ, all count alike, which gives 2.5. The list mustn't be empty; coinsOf
    // checks that first.
    const std::vector<std::uint32_t>& multipliers = symbol.mysteryWildMultipliers;
    std::vector<std::uint32_t> weights = symbol.mysteryWildWeights;
    if (weights.size() != multipliers.size())
        weights.assign(multipliers.size(), 1);
    return std::inner_product(weights.begin(), weights.end(), multipliers.begin(), 0.0) /
           std::accumulate(weights.begin(), weights.end(), 0.0);
}
// Needs at least one multiplier, like meanMultiplier, and pays no heed to the weights.
double greatestMultiplier(const proto::SymbolDescription& symbol) {
    return std::ranges::max(symbol.mysteryWildMultipliers);
}

/// The coins of a win when its mystery symbols multiply it so. A wild that expands over a window brings no multiplier.
template <class MultiplierOf>
double coinsOf(const brisnel::Result& result, const brisnel::WinningCombination& win, MultiplierOf multiplierOf) {
    double coins = 0;
    for (const brisnel::ActualAward& award : win.awards) {
        if (award.awardId != AWARD_COINS)
            continue;
        // The amount contains the multiplier that was drawn, so that is taken out before the
        // wanted one goes in: 60 coins at a drawn 3 are 20, and with a mean of 2.25 they become
        // 45.
        double amount = award.delta / static_cast<double>(award.multiplier);
        for (const std::string_view windowId : win.windowIds) {
            const brisnel::WindowValue& window = *result.window(windowId);
            const proto::SymbolDescription& symbol = *window.symbol;
            const bool multipliesCoins =
                std::ranges::find(symbol.mysteryWildAwards, AWARD_COINS) != symbol.mysteryWildAwards.end();
            // Several mystery symbols multiply one another: two with 2.25 each make 5.0625.
            if (!window.overlayApplied && !symbol.mysteryWildMultipliers.empty() && multipliesCoins)
                amount *= multiplierOf(symbol);
        }
        coins += amount;
    }
    return coins;
}

/// What a spin of one mode brings on average.
struct Spin {
    /// In bets.
    double coins = 0;
    double bonusGames = 0;
    /// How likely it wins free spins, and how many.
    double freeSpins = 0;
    std::uint32_t numFreeSpins = 0;
};

/// A pattern wins by what its own windows show, whatever there is in the others. So each is counted for itself.
Spin computeSpin(const std::shared_ptr<const proto::MachineModeDescription>& mode, int threads) {
    // Averages of sums are sums of averages, so patterns can be added up even when they win
    // together. Each has its own place here, and the threads need no lock.
    std::vector<Spin> patterns(mode->patterns.size());
    share(patterns.size(), threads, [&](std::int64_t index) {
        const auto evaluator = evaluatorFor(mode);
        const proto::PatternDescription& pattern = mode->patterns[index];
        Spin& spin = patterns[index];
        stopInAllWays(*evaluator, stopsOn(pattern, *evaluator), [&](const brisnel::Result& result, double chance) {
            const brisnel::WinningCombination* const win = result.win(pattern.id);
            if (!win)
                return;
            // A win of 50 coins at a bet of 25 with a chance of 0.01 adds 0.02.
            spin.coins += chance * coinsOf(result, *win, meanMultiplier) / static_cast<double>(evaluator->bet());
            for (const brisnel::ActualAward& award : win->awards) {
                if (award.awardId == AWARD_RAINMONEY || award.awardId == AWARD_ATW_PICKER)
                    spin.bonusGames += chance;
                if (award.awardId == AWARD_FREESPINS) {
                    spin.freeSpins += chance;
                    spin.numFreeSpins = static_cast<std::uint32_t>(award.delta);
                }
            }
        });
    });
    Spin all;
    // Averages and chances add up, but the number of free spins is a plain count, so the greatest
    // is kept. Patterns without free spins leave it at 0.
    for (const Spin& spin : patterns)
        all = {all.coins + spin.coins, all.bonusGames + spin.bonusGames, all.freeSpins + spin.freeSpins,
               std::max(all.numFreeSpins, spin.numFreeSpins)};
    return all;
}

/// How many free spins a round has on average, with those that it wins itself.
double lengthOfRound(std::uint32_t first, std::uint32_t more, double chanceOfMore, std::uint32_t maxRetriggers) {
    // By the number that is left, for one retrigger more each time.
    std::vector<double> lengths(first + more * maxRetriggers + 1);
    // Without retriggers, a round lasts just as long as the number of spins left.
    std::iota(lengths.begin(), lengths.end(), 0);
    for (std::uint32_t retrigger = 0; retrigger < maxRetriggers; ++retrigger) {
        // Each pass looks ahead by the spins of one retrigger, so the table gets shorter by that
        // many. After the last pass it ends at the first number of spins, which is the answer.
        std::vector<double> longer(lengths.size() - more);
        // One spin is played, then one fewer is left, or one retrigger is used up. With 2 spins, 2
        // more at a chance of 0.1 and one retrigger, the entries are 0, 1.2 and 2.38.
        for (std::size_t left = 1; left < longer.size(); ++left)
            longer[left] = 1 + (1 - chanceOfMore) * longer[left - 1] + chanceOfMore * lengths[left - 1 + more];
        lengths = std::move(longer);
    }
    return lengths.back();
}

double lengthOfRound(const Models& models, const Spin& baseSpin, const Spin& freeSpin) {
    const std::uint32_t maxRetriggers = models.freeSpins->freeSpin->maxRetriggers;
    if (!models.hasDice)
        return lengthOfRound(baseSpin.numFreeSpins, freeSpin.numFreeSpins, freeSpin.freeSpins, maxRetriggers);
    // The throw sets both the first spins and those of each retrigger, as in
    // Player::playFreeSpins. The length doesn't grow evenly with the throw, so all 36 throws are
    // averaged instead of using the mean throw of 7.
    constexpr int faces = 6;
    double sum = 0;
    for (int one = 1; one <= faces; ++one)
        for (int other = 1; other <= faces; ++other)
            sum += lengthOfRound(one + other, one + other, freeSpin.freeSpins, maxRetriggers);
    return sum / (faces * faces);
}

} // namespace

Return computeReturn(const Models& models, const Distribution& bonusGameWin, int threads) {
    const Spin baseSpin = computeSpin(models.baseGame, threads);
    Return returned{.baseGame = baseSpin.coins, .bonusGames = baseSpin.bonusGames * bonusGameWin.mean()};
    if (models.freeSpins) {
        const Spin freeSpin = computeSpin(models.freeSpins, threads);
        // Chance of a round, times its spins, times what each brings: 0.01 with 10 spins of 1.5
        // bets gives 0.15. Without a free spin mode the share stays 0.
        returned.freeSpins = baseSpin.freeSpins * lengthOfRound(models, baseSpin, freeSpin) * freeSpin.coins;
    }
    return returned;
}

// Wins of one spin add up here, so patterns can't be taken one by one and whole reels are
// combined. The work is split by the stop of the first reel, and each part writes only its own
// maximum. The mode needs a reel, and the first reel a stop with a weight above 0.
double computeLargestWin(const std::shared_ptr<const proto::MachineModeDescription>& mode, int threads) {
    Reels reels;
    std::ranges::transform(mode->reels, std::back_inserter(reels), stopsOf);
    std::vector<double> largest(reels.front().size());
    share(largest.size(), threads, [&](std::int64_t first) {
        const auto evaluator = evaluatorFor(mode);
        Reels part = reels;
        // Fixes the first reel at one stop, so that the parts don't overlap and together cover all
        // combinations.
        part.front() = {reels.front()[first]};
        stopInAllWays(*evaluator, part, [&](const brisnel::Result& result, double) {
            double coins = 0;
            for (const brisnel::WinningCombination& win : result.wins)
                coins += coinsOf(result, win, greatestMultiplier);
            largest[first] = std::max(largest[first], coins / static_cast<double>(evaluator->bet()));
        });
    });
    return std::ranges::max(largest);
}

} // namespace simulator
