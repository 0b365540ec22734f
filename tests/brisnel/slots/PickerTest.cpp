/*
 * Plays picking games, in which hidden items are opened one by one until a limit, a whammy or the
 * lack of prizes ends them. play() reads rules from text, fixes the shuffling and lets the
 * generator make a model; pick() then opens positions and returns what each has won. The callbacks
 * of the model write a log, by which the order of events is checked. Awards won in a level count
 * as settled only once the level is handled, either by handleLevelAwards() or by itself with
 * autoAdvance.
 */
#include "brisnel/common/picker/PickerGenerator.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Random.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::create;
using platform::Random;
using testing::ElementsAre;

namespace {

/// Leaves the items in the order of the configuration.
constexpr double inOrder = 0.999;

// By position: 0, 1 and 2 win 5 coins, 3 wins 7, and 4 is the whammy. The picks in the tests rely
// on this.
constexpr const char* fiveItems =
    "autoAdvance: false pickerLevels { numChoices: 5 pickers { weight: 1 awards { awardId: 'coins' delta: 5 }"
    "awards { awardId: 'coins' delta: 5 } awards { awardId: 'coins' delta: 5 }"
    "awards { awardId: 'coins' delta: 7 } awards { awardId: 'whammy' delta: 1 } } }";

class PickerTest : public testing::Test {
protected:
    // The source of Random is shared by the whole program. Without a new seed, the fixed one from
    // play() would stay for the tests that follow.
    ~PickerTest() override { Random::seed(1); }

    static std::shared_ptr<PickerGenerator> generator(const std::string& rules) {
        return create<PickerGenerator>(std::make_shared<const proto::PickerConfig>(proto::parse<proto::PickerConfig>(
            "id: 'game' retryCost { costType: 'diamonds' delta: 10 } whammyIds: 'whammy' " + rules, "rules")));
    }

    // The source has to be set before the model is made, as that is when the items are shuffled.
    // The log isn't cleared, so a second play() in a test appends to it.
    void play(const std::string& rules, std::uint32_t betLevel = 0) {
        Random::setSource([] { return inOrder; });
        model = generator(rules)->generatePickerModel(betLevel);
        model->pickerAwarded.add([this](const PickerAward&) { log += "award "; });
        model->pickerAdvance.add([this] { log += "advance "; });
        model->pickerComplete.add([this] { log += "complete "; });
    }

    /// The amounts that each of these picks has won, 0 for nothing.
    std::vector<double> pick(std::initializer_list<std::size_t> positions) {
        std::vector<double> won;
        for (const std::size_t position : positions) {
            EXPECT_TRUE(model->pick(position));
            won.push_back(model->pickedAward() ? model->pickedAward()->count : 0);
        }
        return won;
    }

    // Sums what has been settled, which isn't the same as what was picked.
    double settled() {
        double sum = 0;
        for (const PickerAward& award : model->awards)
            sum += award.count;
        return sum;
    }

    std::shared_ptr<PickerModel> model;
    std::string log;
};

} // namespace

TEST_F(PickerTest, WinsWithEachPickUntilAWhammy) {
    play(fiveItems);
    EXPECT_THAT(pick({0, 3, 4}), ElementsAre(5, 7, 0));
    EXPECT_EQ(log, "award award complete ");
    EXPECT_EQ(model->whammysMade(), 1u);
    // The 5 and 7 are won but not yet settled, because without autoAdvance somebody has to call
    // for it.
    EXPECT_EQ(settled(), 0);
    model->handleLevelAwards();
    EXPECT_EQ(settled(), 12);
    EXPECT_FALSE(model->completedAllLevels());
}

TEST_F(PickerTest, WinsWithTheItemThatMatchesEnoughOthers) {
    play(std::string("matchesRequired: 2 matchesAllowed: 1 ") + fiveItems);
    // The second 5, at position 1, has just one match. Only the third, at 2, matches two others
    // and wins.
    EXPECT_THAT(pick({0, 3, 1}), ElementsAre(0, 0, 0));
    EXPECT_FALSE(model->matchWasMade());
    EXPECT_THAT(pick({2}), ElementsAre(5));
    EXPECT_TRUE(model->matchWasMade());
    EXPECT_TRUE(model->isPickerOver());
}

TEST_F(PickerTest, EndsByTheFirstLimitThatIsReached) {
    struct Case {
        const char* limits;
        std::vector<std::size_t> picks;
        std::uint32_t whammysMade;
    };
    // With two picks, the whammy at 4 ends the game as the last pick and isn't counted. No whammys
    // allowed means that the first pick is also the last. In the last two cases the game ends when
    // no coins are left, whether the whammy was opened or not.
    for (const Case& game :
         {Case{"picksAvailable: 2", {0, 4}, 0}, Case{"whammysAllowed: 1", {0, 4}, 1}, Case{"whammysAllowed: 0", {0}, 0},
          Case{"whammysAllowed: 2", {4, 0, 1, 2, 3}, 1}, Case{"picksAvailable: 9", {0, 1, 2, 3}, 0}}) {
        SCOPED_TRACE(game.limits);
        play(std::string(game.limits) + " " + fiveItems);
        for (const std::size_t position : game.picks) {
            // Asked before each pick, so the game must not end earlier than the list does.
            EXPECT_FALSE(model->isPickerOver());
            EXPECT_TRUE(model->pick(position));
        }
        EXPECT_TRUE(model->isPickerOver());
        EXPECT_EQ(model->whammysMade(), game.whammysMade);
    }
}

TEST_F(PickerTest, GoesOnWhenTheLastPickWinsMorePicks) {
    play(std::string("picksAvailable: 1 ") + fiveItems);
    // The listener runs within the pick, so the limit has to be checked after it, or the game
    // would be over at one pick.
    model->pickerAwarded.add([this](const PickerAward&) { model->picksAvailable = 2; });
    pick({0});
    EXPECT_FALSE(model->isPickerOver());
}

TEST_F(PickerTest, SettlesEachLevelThatIsDone) {
    const std::string level = "{ numChoices: 2 pickers { weight: 1 awards { awardId: 'coins' delta: 100 }"
                              "awards { awardId: 'whammy' delta: 1 } } }";
    const std::string rules =
        "autoAdvance: true betMultipliers: [1, 2.5] betMultiplierAwards: 'coins' pickerLevels: [" + level + ", " +
        level + "]";
    play(rules, 1);
    // Bet level 1 takes the factor 2.5, so 100 becomes 250. The only coins of a level finish it,
    // and the second 0 already picks in the next level.
    EXPECT_THAT(pick({0, 0}), ElementsAre(250, 250));
    EXPECT_EQ(log, "award advance award advance complete ");
    EXPECT_TRUE(model->completedAllLevels());
    EXPECT_EQ(settled(), 500);
    EXPECT_FALSE(model->pick(0));

    // There is no factor for bet level 7, so the amount stays 100. The whammy then ends the second
    // level, and what the first one settled remains.
    play(rules, 7);
    EXPECT_THAT(pick({0, 1}), ElementsAre(100, 0));
    EXPECT_FALSE(model->completedAllLevels());
    EXPECT_EQ(settled(), 100);
}

TEST_F(PickerTest, AnAdvanceThatIsNoPrizeOnlyLeadsOn) {
    play(std::string("advanceIds: 'coins' ") + fiveItems);
    EXPECT_THAT(pick({0}), ElementsAre(0));
    // No "award" is logged. As there is no further level, leading on completes the game.
    EXPECT_EQ(log, "advance complete ");
}

TEST_F(PickerTest, RefusesWhatCannotBePicked) {
    play(fiveItems);
    pick({0});
    EXPECT_FALSE(model->pick(0));
    // Five items have the positions 0 to 4. Refused picks don't count as made.
    EXPECT_FALSE(model->pick(5));
    EXPECT_EQ(model->picksMade(), 1u);
    pick({4});
    EXPECT_FALSE(model->pick(1));
    EXPECT_EQ(model->picksMade(), 2u);

    // Another draw can be played on, but what was counted still counts.
    model->redrawLevel();
    pick({1});
    EXPECT_TRUE(model->isPickerOver());
}

TEST_F(PickerTest, PlaysALevelAgainAsOftenAsAllowed) {
    play(std::string("retriesAllowed: 1 ") + fiveItems);
    pick({0, 4});
    model->useRetry();
    EXPECT_FALSE(model->isPickerOver());
    EXPECT_TRUE(model->awardedThisLevel().empty());
    pick({3, 4});
    EXPECT_FALSE(model->canRetry());
    EXPECT_THROW(model->useRetry(), platform::Error);
    model->handleLevelAwards();
    // Only the 7 of the second try is left; the retry has dropped the 5 of the first.
    EXPECT_EQ(settled(), 7);
}

TEST_F(PickerTest, DrawsARowByWeightAndShufflesIt) {
    const auto game = generator("autoAdvance: false pickerLevels { numChoices: 3 "
                                "pickers { weight: 0 awards: [{ awardId: 'a' delta: 1 }, { awardId: 'a' delta: 1 },"
                                "{ awardId: 'a' delta: 1 }] }"
                                "pickers { weight: 5 awards: [{ awardId: 'b' delta: 1 }, { awardId: 'c' delta: 2 },"
                                "{ awardId: 'whammy' delta: 3 }] } }");
    // A reference, so that state() tells at any time whether this generator was used.
    const auto& random = RandomNumberGeneratorUtil::generator();
    std::uint64_t former = random.state();
    Random::setSource([] { return 0; });
    const Picker picker = game->getRandomPicker();
    EXPECT_NE(random.state(), former);
    // Even the lowest random number must not choose the first row, whose weight is 0.
    EXPECT_EQ(picker.index, 1u);
    std::vector<std::uint32_t> order;
    for (const PickerResult& result : picker.awards)
        order.push_back(result.index);
    EXPECT_THAT(order, ElementsAre(2, 1, 0));
    EXPECT_EQ(picker.awards[0].type, PickerResult::Type::WHAMMY);

    // There is nothing to draw when a level has one row.
    former = random.state();
    generator(fiveItems)->getRandomPicker();
    EXPECT_EQ(random.state(), former);
}

TEST_F(PickerTest, RefusesWhatCannotBePlayed) {
    // A level without rows, a row with fewer items than choices, and rows without any weight. The
    // last needs two rows, since a single one isn't drawn at all.
    for (const char* const rules :
         {"pickerLevels { numChoices: 1 }",
          "pickerLevels { numChoices: 2 pickers { weight: 1 awards { awardId: 'a' delta: 1 } } }",
          "pickerLevels { numChoices: 0 pickers { weight: 0 } pickers { weight: 0 } }"})
        EXPECT_THROW(generator(std::string("autoAdvance: false ") + rules)->generatePickerModel(), platform::Error)
            << rules;
    // An empty configuration has no level to begin with.
    EXPECT_THROW(create<PickerGenerator>(std::make_shared<const proto::PickerConfig>())->generatePickerModel(),
                 platform::Error);
}
