/*
 * Checks the slot machine simulation by reaching the same figure in two ways: a return sampled by
 * spinning against one counted from the reels, and stops found for an award against a fresh
 * evaluation of them. A tiny machine written here serves the exact comparisons, while the
 * configuration folder supplies the real ones. Simulated spins get a fixed seed, so a figure near
 * the edge of its tolerance comes out the same on each run.
 */
#include "Allocations.h"
#include "simulate/Return.h"

#include <gtest/gtest.h>

using namespace simulator;

namespace {

const std::filesystem::path configurations = CONTENT_FOLDER "/downloads/config";

std::filesystem::path mathOf(const std::string& mode) {
    return configurations / (mode + "_math.message");
}

/// The ids of all that has a math model: machines, and their free spins.
std::vector<std::string> modes() {
    std::vector<std::string> modes;
    // The directory comes in no particular order, so callers must not rely on one. Cutting at
    // "_math" makes "s1g1m1" of "s1g1m1_math.message", which `mathOf` turns back into the path.
    for (const auto& file : std::filesystem::directory_iterator(configurations))
        if (const std::string name = file.path().filename(); name.ends_with("_math.message"))
            modes.push_back(name.substr(0, name.find("_math")));
    return modes;
}
std::vector<std::string> machines() {
    std::vector<std::string> machines = modes();
    // Free spins have a math file of their own but are no machine to be tested for its return, so
    // a mode like "s1g1m1_freespins" is dropped here.
    std::erase_if(machines, [](const std::string& mode) { return mode.ends_with("_freespins"); });
    return machines;
}

/// Two reels with a multiplying wild on one and an expanding one on the other.
Models smallMachine() {
    // The weights are kept small enough to follow by hand: those of the first reel add up to 8,
    // those of the second to 7. The multipliers 2 and 7, weighted 4 to 1, average (2 * 4 + 7 * 1)
    // / 5 = 3. One stop has the weight 0, to cover that case as well.
    return {.baseGame =
                std::make_shared<proto::MachineModeDescription>(proto::parse<proto::MachineModeDescription>(R"(
        id: "small"
        costToCover { awardId: "coins" delta: 2 }
        betMultipliers { bet: 3 level: 1 xpFromSpin: 0 baseXpFromSymbols: 0 }
        betMultiplierAwards { type: "coins" multipliers { multiplier: 1 level: 1 } }
        symbolSet: [{ id: "a" }, { id: "b" },
            { id: "m" substitutions: "a" mysteryWildMultipliers: [2, 7] mysteryWildWeights: [4, 1] mysteryWildAwards: "coins" },
            { id: "e" substitutions: ["a", "b"] expandingDownRange: 1 }]
        reels { id: "1" windowIds: ["r1w1", "r1w2"]
            strip: [{ symbolId: "a" weight: 2 }, { symbolId: "m" weight: 1 }, { symbolId: "b" weight: 5 }] }
        reels { id: "2" windowIds: ["r2w1", "r2w2"]
            strip: [{ symbolId: "a" weight: 1 }, { symbolId: "e" weight: 2 }, { symbolId: "b" weight: 4 }, { symbolId: "b" weight: 0 }] }
        patterns: [{ id: "line1" windowIds: ["r1w1", "r2w1"] }, { id: "line2" windowIds: ["r1w2", "r2w2"] }]
        define onLines { evaluation { dir: LEFT_TO_RIGHT patterns: ["line1", "line2"] } }
        symbolCombos { id: "2_a" symbols: ["a", "a"] onLines award { awardId: "coins" delta: 3 } }
        symbolCombos { id: "2_b" symbols: ["b", "b"] onLines award { awardId: "coins" delta: 1 } })",
                                                                                                            "small"))};
}

} // namespace

// Each stop found is played again through an evaluator with the reels forced to it, so the search
// is not its own witness.
TEST(Simulation, FindsWhereTheReelsStopForAnAward) {
    const Models machine = Models::load(mathOf("s1g1m1"));
    const auto game = evaluatorFor(machine.baseGame);
    const auto found = findStops(machine, 1);
    for (const char* award : {"free_spins", "atw_picker", "collectible"}) {
        // Without this check `at` would throw for an award that was not found, and the message
        // would not name it.
        ASSERT_TRUE(found.contains(award)) << award;
        for (const Stops& stops : found.at(award)) {
            ASSERT_TRUE(game->compute(proto::Gaffe{.reelPositions = stops}));
            EXPECT_GT(game->getTotalAward(award), 0) << award;
        }
    }
}

TEST(Simulation, ComesToTheReturnThatCountingGives) {
    const Models machine = smallMachine();
    const Statistics statistics = simulate(machine, 300'000, 1, 2);
    // The tolerance comes from the sample itself, so it narrows when more spins are played.
    EXPECT_NEAR(statistics.win.mean(), computeReturn(machine, {}, 2).sum(), 2 * statistics.win.confidence());
    // This is an exact comparison, so the spins have to hit the largest win at least once. With
    // far fewer of them it could fail although nothing is wrong.
    EXPECT_EQ(statistics.win.largest(), computeLargestWin(machine.baseGame, 2));
    // The machine pays nothing but coins, and those on two lines at once are one win.
    EXPECT_EQ(statistics.awards.at("coins").count(), 300'000 - statistics.histogram[0]);
}

TEST(Simulation, PlaysTheSameWithAnyNumberOfThreads) {
    const Models machine = smallMachine();
    // The means are compared exactly, not nearly. Floating-point sums depend on their order, so
    // the split of the spins and the adding up of the parts must not depend on the number of
    // threads.
    const double mean = simulate(machine, 1'500'000, 5, 1).win.mean();
    EXPECT_EQ(simulate(machine, 1'500'000, 5, 3).win.mean(), mean);
    // Another seed has to give another mean, or the equality above would also hold for a
    // simulation that ignores its seed.
    EXPECT_NE(simulate(machine, 1'500'000, 6, 3).win.mean(), mean);
}

TEST(Machines, PayBackWhatTheyShould) {
    constexpr int bonusGames = 100'000;
    for (const std::string& machine : machines()) {
        SCOPED_TRACE(machine);
        const Models models = Models::load(mathOf(machine));
        // Counting takes what the bonus games pay as an input, so they are sampled first and the
        // result handed on. A return from 0.94 to 0.96 passes.
        EXPECT_NEAR(computeReturn(models, playBonusGames(models, bonusGames, 1), 4).sum(), 0.95, 0.01);
        // These spins are too few to judge a return by. They only show that each kind of award
        // turns up.
        const Statistics statistics = simulate(models, 50'000, 1, 4);
        for (const char* award : {"coins", "xp", "free_spins", "collectible", "anticipation"})
            EXPECT_TRUE(statistics.awards.contains(award)) << award;
    }
}

TEST(Machines, SpinWithoutAllocatingOnceTheyAreWarm) {
    const auto evaluator = evaluatorFor(Models::load(mathOf("s1g1m1")).baseGame);
    // `compute` without an argument draws from this shared generator. The seed fixes which rare
    // outcomes fall into the warm-up and which into the measured spins.
    brisnel::RandomNumberGeneratorUtil::generator().setSeed(0, 1);
    const auto spin = [&](int count) {
        for (int i = 0; i < count; ++i)
            evaluator->compute();
    };
    // Buffers grow when an outcome needs more room than those before it, so the warm-up is three
    // times as long as the stretch that is measured.
    spin(600'000);
    const int before = allocations;
    spin(200'000);
    EXPECT_EQ(allocations, before);
}

TEST(Machines, HaveTheOutcomesThatRidesForce) {
    // Free spins are included here, so each mode needs a file of outcomes beside its math file.
    for (const std::string& mode : modes()) {
        const auto evaluator = evaluatorFor(loadMessage<proto::MachineModeDescription>(mathOf(mode)));
        const auto mapping = loadMessage<proto::OutcomeMapping>(configurations / (mode + "_outcomes.message"));
        EXPECT_EQ(mapping->id, mode);
        for (const proto::OutcomeConfig& outcome : mapping->outcomes) {
            for (const proto::Gaffe& gaffe : outcome.outcomes) {
                ASSERT_TRUE(evaluator->compute(gaffe));
                // Wins are judged as multiples of the bet: 60 coins at a bet of 3 are 20, a big
                // win.
                const double win = evaluator->getTotalAward("coins") / static_cast<double>(evaluator->bet());
                const bool hasFreeSpins = evaluator->getTotalAward("free_spins") > 0;
                const bool hasBonusGame =
                    evaluator->getTotalAward("raining_money") + evaluator->getTotalAward("atw_picker") > 0;
                // The first match decides, so a spin with free spins and a win of 20 bets is
                // "freeSpins", not "bigWin". Wins between the two ranges, such as 10 bets, are
                // "other".
                const std::string type = hasFreeSpins                                  ? "freeSpins"
                                         : hasBonusGame                                ? "bonusGame"
                                         : evaluator->getTotalAward("collectible") > 0 ? "luckyPack"
                                         : win >= 15 && win <= 40                      ? "bigWin"
                                         : win >= 1.5 && win <= 4                      ? "smallWin"
                                                                                       : "other";
                EXPECT_EQ(type, outcome.type) << proto::print(gaffe);
            }
        }
    }
}
