/*
 * Checks the evaluator of a slot machine against rules written as text, in which chance has no
 * say: mode() gives a weight to one stop of each reel, so what compute() finds can be compared
 * with exact values. Each test adds its own symbols and combinations to that text, and Machine
 * loads it and hands out the evaluator. Results are read back as short strings by shown() and
 * wins(). Bet level and XP level have to be set before compute(), because they enter the amounts.
 * The last test needs no machine: it sums up a result put together by hand.
 */
#include "Machine.h"
#include "brisnel/common/result/Result.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;

namespace {

/// A machine of three reels that each stop at one position only, with the symbols of a window row in the middle.
std::string mode(std::string_view stops, std::string_view rest) {
    // The stops are ids of two characters with one separator between them, so reel n reads from 3n
    // - 3: in "s1 s1 s2", reel 3 starts at 6 and gets s2. A longer id would be cut.
    std::string text =
        "id: 'm' costToCover { awardId: 'coins' delta: 100 }"
        "betMultipliers { bet: 1 level: 0 xpFromSpin: 1 baseXpFromSymbols: 1 }"
        "betMultipliers { bet: 5 level: 0 xpFromSpin: 1 baseXpFromSymbols: 4 }"
        "patterns { id: 'line1' windowIds: ['r1w2', 'r2w2', 'r3w2'] }"
        "patterns { id: 'all' windowIds: ['r1w1', 'r1w2', 'r1w3', 'r2w1', 'r2w2', 'r2w3', 'r3w1', 'r3w2', 'r3w3'] }";
    // With a weight at index 1 alone, each draw stops there, and the windows of a reel read s0,
    // the given symbol, s0.
    for (int reel = 1; reel <= 3; ++reel)
        text += fmt::format(
            "reels {{ id: '{0}' windowIds: ['r{0}w1', 'r{0}w2', 'r{0}w3'] strip: ["
            "{{ symbolId: 's0' weight: 0 }}, {{ symbolId: '{1}' weight: 3 }}, {{ symbolId: 's0' weight: 0 }}] }}",
            reel, stops.substr(3 * reel - 3, 2));
    return text.append(rest);
}

constexpr const char* symbols = "symbolSet: [{ id: 's0' }, { id: 's1' }, { id: 's2' }]";

// A window reads like "w1x2* ": the multiplier is written only above 1, and the star marks a
// window that a grown wild has covered. The space after each window belongs to the expected
// strings.
std::string shown(const Result& result) {
    std::string text;
    for (const WindowValue& window : result.windows)
        text += fmt::format("{}{}{} ", window.symbol->id,
                            window.multiplier > 1 ? fmt::format("x{}", window.multiplier) : "",
                            window.overlayApplied ? "*" : "");
    return text;
}

// "line1:two coins 2x1; " means that pattern line1 won with combination two, which pays 2 coins.
// The number after the x is already contained in the amount before it.
std::string wins(const Result& result) {
    std::string text;
    for (const WinningCombination& win : result.wins) {
        text += fmt::format("{}:{}", win.pattern->id, win.symbolCombination->id);
        for (const ActualAward& award : win.awards)
            text += fmt::format(" {} {}x{}", award.awardId, award.delta, award.multiplier);
        text += "; ";
    }
    return text;
}

} // namespace

TEST(MachineModeEvaluator, ShowsTheStripAroundTheStop) {
    Machine machine(mode("s1 s1 s2", symbols));
    ASSERT_TRUE(machine.evaluator->compute());
    // The result is held by a pointer of its own, since the reference below doesn't keep it alive.
    const auto kept = machine.evaluator->lastResult();
    const Result& result = *kept;
    EXPECT_THAT(result.reelPositions, ElementsAre(1, 1, 1));
    EXPECT_EQ(shown(result), "s0 s1 s0 s0 s1 s0 s0 s2 s0 ");
    EXPECT_EQ(result.window("r3w2")->symbol->id, "s2");
    EXPECT_EQ(machine.evaluator->payLines(), 1u);

    // Given positions wrap around the strip of three: 3 becomes 0 and 5 becomes 2. The third reel
    // is given none, so it draws its usual 1.
    ASSERT_TRUE(machine.evaluator->compute(proto::Gaffe{.reelPositions = {3, 5}}));
    EXPECT_THAT(machine.evaluator->lastResult()->reelPositions, ElementsAre(0, 2, 1));

    // The stop belongs in the middle, so the top window lies (windows - 1) / 2 before it, rounded
    // down: 1 for three or four windows, 0 for two. Stop 0 wraps to the end of the strip, 19 of
    // 20.
    EXPECT_EQ(MachineModeRules::computeStartIndex(0, 3, 20), 19u);
    EXPECT_EQ(MachineModeRules::computeStartIndex(7, 4, 20), 6u);
    EXPECT_EQ(MachineModeRules::computeStartIndex(7, 2, 20), 7u);
}

TEST(MachineModeEvaluator, PaysEachPatternItsFirstOrMostImportantCombination) {
    const std::string strategy = "evaluation { dir: LEFT_TO_RIGHT patterns: 'line1' }";
    const std::string combinations =
        "symbolCombos { id: 'two' symbols: ['s1', 's1'] " + strategy +
        " award { awardId: 'coins' delta: 2 } }"
        "symbolCombos { id: 'anywhere' symbols: ['s2', 's1', 's0'] evaluation { dir: DONT_CARE patterns: 'all' } }"
        "symbolCombos { id: 'same' symbols: ['s1', 's1', 's2'] " +
        strategy + " }";
    Machine machine(mode("s1 s1 s2", symbols + combinations));
    machine.evaluator->compute();
    // Both "two" and "same" fit line1. Without priorities the one listed first pays, although the
    // other is longer.
    EXPECT_EQ(wins(*machine.evaluator->lastResult()), "line1:two coins 2x1; all:anywhere; ");
    // DONT_CARE looks for s2, s1 and s0 in turn and takes for each the first window in the order
    // of the pattern, so the ids follow the symbols and not the reels.
    EXPECT_THAT(machine.evaluator->lastResult()->wins[1].windowIds, ElementsAre("r3w2", "r1w2", "r1w1"));

    machine.load(mode("s1 s1 s2", symbols + combinations + "symbolCombos { id: 'better' symbols: 's1' priority: 5 " +
                                      strategy +
                                      "} symbolCombos { id: 'right' symbols: ['s1', 's2'] priority: 6 "
                                      "evaluation { dir: RIGHT_TO_LEFT patterns: 'line1' } }"));
    machine.evaluator->compute();
    // Priority 6 beats 5, and both beat the combinations that have none. Read from the right, s1
    // s2 has to end on the last reel, but its windows are still listed from left to right.
    EXPECT_EQ(wins(*machine.evaluator->lastResult()), "line1:right; all:anywhere; ");
    EXPECT_THAT(machine.evaluator->lastResult()->wins[0].windowIds, ElementsAre("r2w2", "r3w2"));
}

TEST(MachineModeEvaluator, MultipliesAwardsByWildLevelAndBet) {
    Machine machine(mode(
        "w1 s1 s1",
        "symbolSet: [{ id: 's0' }, { id: 's1' }, { id: 'w1' substitutions: 's1' mysteryWildMultipliers: [2, 3] "
        "mysteryWildWeights: [0, 1] mysteryWildAwards: 'coins' }]"
        "betMultiplierAwards { type: 'coins' multipliers: [{ multiplier: 1 level: 0 }, { multiplier: 2 level: 10 }] }"
        "betMultiplierAwards { type: 'xp' multipliers: [{ multiplier: 1 level: 3 }, { multiplier: 4000000000 level: 20 "
        "}] }"
        "symbolCombos { id: '3' symbols: ['s1', 's1', 's1'] evaluation { dir: LEFT_TO_RIGHT patterns: 'line1' } "
        "award: [{ awardId: 'coins' delta: 20 }, { awardId: 'xp' delta: 5 }, { awardId: 'free_spins' delta: 10 }] }"));
    MachineModeEvaluator& evaluator = *machine.evaluator;
    evaluator.setXpLevel(12);
    evaluator.setBetLevel(1);
    EXPECT_EQ(evaluator.bet(), 500);
    ASSERT_TRUE(evaluator.compute());
    // Coins are 20 x bet 5 x 2 for the level from 10 on x wild 3 = 600. XP is 5 x
    // baseXpFromSymbols 4 x 1 = 20, without the wild, whose mysteryWildAwards names only coins.
    // Free spins have no factors and stay 10.
    EXPECT_EQ(wins(*evaluator.lastResult()), "line1:3 coins 600x3 xp 20x1 free_spins 10x1; ");
    EXPECT_EQ(evaluator.getTotalAward("coins"), 600);
    EXPECT_TRUE(evaluator.hadCoinAward());

    evaluator.setXpLevel(20);
    evaluator.compute();
    // The product, 80,000,000,000, no longer fits into 32 bits, though the factor of 4,000,000,000
    // does when unsigned.
    EXPECT_EQ(evaluator.getTotalAward("xp"), 5 * 4 * 4e9);

    evaluator.setXpLevel(1);
    // Below the first listed level, which is 3 for xp, the factor is 1. An award without a list
    // gives 0, which here means that there is no factor.
    EXPECT_EQ(evaluator.getBetMultiplierForAward("xp"), 1u);
    EXPECT_EQ(evaluator.getBetMultiplierForAward("free_spins"), 0u);
}

TEST(MachineModeEvaluator, ExpandsWildsOverTheirReel) {
    const auto windows = [](const char* ranges) {
        Machine machine(mode("w1 s1 s1", fmt::format("symbolSet: [{{ id: 's0' }}, {{ id: 's1' }}, {{ id: 'w1' {} "
                                                     "mysteryWildMultipliers: 2 }}]",
                                                     ranges)));
        machine.evaluator->compute();
        // Fourteen characters hold the first reel. When the wild grows both ways, the text is two
        // longer and loses its end, "2* ".
        return shown(*machine.evaluator->lastResult()).substr(0, 14);
    };
    EXPECT_EQ(windows("expandingUpRange: 1 expandingDownRange: 1"), "w1x2* w1x2 w1x");
    // A range beyond the edge of the reel ends at the edge.
    EXPECT_EQ(windows("expandingUpRange: 5"), "w1x2* w1x2 s0 ");
    EXPECT_EQ(windows("expandingDownRange: 5"), "s0 w1x2 w1x2* ");
}

TEST(MachineModeEvaluator, RefusesWhatItCannotCompute) {
    Machine machine;
    EXPECT_FALSE(machine.evaluator->compute());

    machine.load(mode("s1 s1 s1", symbols));
    ASSERT_TRUE(machine.evaluator->compute());
    const auto former = machine.evaluator->lastResult();
    machine.evaluator->setBetLevel(2);
    EXPECT_FALSE(machine.evaluator->compute());
    // An unknown bet level is refused before anything is computed: the last result is still the
    // same object.
    EXPECT_EQ(machine.evaluator->lastResult(), former);
    machine.evaluator->setBetLevel(0);

    machine.load(mode("s1 ?? s1", symbols));
    EXPECT_FALSE(machine.evaluator->compute());
    // An unknown symbol is noticed only on the way, so the last result is a new one that ends
    // before it: three windows of reel 1 and one of reel 2.
    EXPECT_EQ(shown(*machine.evaluator->lastResult()), "s0 s1 s0 s0 ");

    // A reel whose weights are all 0 has no stop that could be drawn.
    machine.load(mode("s1 s1 s1", "reels { id: '4' windowIds: 'r4w1' strip { symbolId: 's0' weight: 0 } }") + symbols);
    EXPECT_FALSE(machine.evaluator->compute());
    EXPECT_TRUE(machine.evaluator->lastResult()->wins.empty());
}

TEST(MachineModeEvaluator, LeavesResultsAloneThatAreStillHeld) {
    Machine machine(mode("s1 s1 s1", symbols));
    machine.evaluator->compute();
    const auto kept = machine.evaluator->lastResult();
    const std::string before = shown(*kept);
    machine.load(mode("s2 s2 s2", symbols));
    // Several rounds, so that a result taken up again only after a few turns would be noticed,
    // too.
    for (int i = 0; i < 3; ++i) {
        machine.evaluator->compute();
        EXPECT_NE(machine.evaluator->lastResult(), kept);
    }
    EXPECT_EQ(shown(*kept), before);
}

TEST(AwardSummary, SumsByAwardInTheOrderOfPaying) {
    const auto result = std::make_shared<Result>();
    result->awards = {{"xp", 1, 5}, {"coins", 1, 300}, {"coins", 2, 60}, {"xp", 1, 1}};
    // The wins only point into the list of awards, which therefore has to be filled before and
    // must not grow afterwards.
    result->wins = {{nullptr, nullptr, {}, std::span(result->awards).first(2)},
                    {nullptr, nullptr, {}, std::span(result->awards).last(2)}};
    AwardSummary summary;
    EXPECT_EQ(summary.getAwardSum("coins"), nullptr);
    summary.setResult(result);
    ASSERT_EQ(summary.awardSums().size(), 2u);
    EXPECT_EQ(summary.awardSums()[0].awardId, "xp");
    EXPECT_EQ(summary.getAwardSum("coins")->delta, 360);
    // The maximum is taken for amount and multiplier separately: 300 comes from the first coin
    // award, 2 from the second.
    EXPECT_EQ(summary.getAwardMax("coins")->delta, 300);
    EXPECT_EQ(summary.getAwardMax("coins")->multiplier, 2u);
    summary.setResult(nullptr);
    EXPECT_TRUE(summary.awardSums().empty());
}
