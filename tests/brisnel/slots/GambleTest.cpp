/*
 * Tests the gamble at two levels: GambleModel alone with chances that leave nothing to luck, and
 * then the whole feature on a machine after a spin that won coins. The fixture notes the wallet
 * and the win before the gamble opens and adds up in `saved` what the rounds report. The tests
 * compare that sum with the change in the wallet.
 */
#include "brisnel/common/Awards.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/slots/MachineFixture.h"
#include "brisnel/slots/gamble/GambleModel.h"

using namespace brisnel;
using namespace platform;

namespace {

constexpr auto PICK_2 = proto::GamblePick::PICK_2, PICK_4 = proto::GamblePick::PICK_4;

std::shared_ptr<const proto::GambleConfig> chances() {
    const auto config = std::make_shared<proto::GambleConfig>();
    config->buckets = {
        {.name = "none", .min = 0, .max = 20},
        {.name = "sure", .min = 20, .max = 50, .rounds = {{.pick2 = 100}, {.pick4 = 100}, {.pick2 = 100}}}};
    return config;
}

TEST(GambleModelTest, TheShareOfThePlayersCoinsDecidesOnTheRounds) {
    // The stake is taken as a percentage of the coins, and a bucket reaches from just above its
    // min up to and including its max. So 20 falls in "none", 20.1 and 50 in "sure", while 50.1
    // and 0 have no bucket and throw.
    EXPECT_FALSE(GambleModel(chances(), 20, 100).hasNextRound());
    EXPECT_TRUE(GambleModel(chances(), 20.1, 100).hasNextRound());
    EXPECT_TRUE(GambleModel(chances(), 50, 100).hasNextRound());
    EXPECT_THROW(GambleModel(chances(), 50.1, 100), std::exception);
    EXPECT_THROW(GambleModel(chances(), 0, 100), std::exception);
}

TEST(GambleModelTest, AWinMultipliesWhatIsAtStakeAndALossTakesIt) {
    // The stake of 500 doubles, which adds 500, then 1000 becomes 4000, which adds 3000. The third
    // round has chances for PICK_2 only, so PICK_4 loses all 4000. In sum 500 + 3000 - 4000 =
    // -500, the stake itself. There is no fourth round.
    GambleModel gamble(chances(), 500, 1000);
    EXPECT_EQ(gamble.evaluateResult(PICK_2).award.value, "500");
    EXPECT_EQ(gamble.evaluateResult(PICK_4).award.value, "3000");
    EXPECT_EQ(gamble.visualCoinsWin(), 4000);
    EXPECT_EQ(gamble.evaluateResult(PICK_4).award.value, "-4000");
    EXPECT_EQ(gamble.visualCoinsWin(), 0);
    EXPECT_EQ(gamble.accumulatedCoinsBalance(), -500);
    EXPECT_THROW(gamble.evaluateResult(PICK_2), std::exception);
}

class GambleTest : public MachineFixture {
protected:
    GambleTest() {
        enter("s1g1m1");
        advance(600);
        program->bus()->on([this](const GambleRound& round) { saved += amountOf(round.result.award); });
        play("next coins");
        play("tap btn_spin");
        play("tap btn_stop");
        play("expect componentGamble");
        // The win is in the wallet already, so a lost gamble ends at `coins - won`.
        coins = wallet->coins();
        won = model->evaluator().getTotalAward("coins");
        play("tap componentGamble");
    }

    /// Opens a chest that is worth twice the stake.
    void pick(bool isLucky) {
        constexpr double untilChestsAreThere = 6000;
        advance(untilChestsAreThere);
        // Looks for a seed whose first number is below 50 for luck, or not below it for a loss.
        // The trial uses that number up, so the same seed is set again for the game to draw it.
        // Another draw in between would spoil the outcome.
        for (std::uint32_t seed = 0;; ++seed) {
            RandomNumberGeneratorUtil::generator().setSeed(0, seed);
            if ((RandomNumberGeneratorUtil::getNextInt(100) < 50) != isLucky)
                continue;
            RandomNumberGeneratorUtil::generator().setSeed(0, seed);
            break;
        }
        play("tap ComponentGambleLowRisk02");
    }

    const Shared<BasePlayerModel> wallet;
    double coins = 0;
    double won = 0;
    /// By all rounds.
    double saved = 0;
};

TEST_F(GambleTest, WhoCollectsHasMore) {
    pick(true);
    pick(true);
    advance(6000);
    play("tap btnCollect");
    play("gone btnCollect");
    // Two doublings: a win of 100 gains 100 and then 200, three times the win.
    EXPECT_EQ(saved, 3 * won);
    EXPECT_EQ(wallet->coins(), coins + 3 * won);
    play("tap btn_spin");
}

TEST_F(GambleTest, WhoLosesHasNothingOfTheWin) {
    constexpr double untilLidIsOpen = 500;
    pick(true);
    advance(untilLidIsOpen);
    play("expect gain/glow");
    pick(false);
    advance(untilLidIsOpen);
    play("! expect gain/glow");
    play("gone btnCollect");
    // The first round adds the win and the second takes twice as much.
    EXPECT_EQ(saved, -won);
    EXPECT_EQ(wallet->coins(), coins - won);
    // What was won doesn't shine any more.
    advance(3000);
    EXPECT_EQ(view->symbolContainer().element()->getChildElementByName("shade")->alpha(), 0);
    play("tap btn_spin");
}

TEST_F(GambleTest, WhoLeavesTheMachineKeepsWhatIsSaved) {
    // Starts as true, so the test also fails if no event comes at all.
    bool isSuppressed = true;
    program->bus()->on([&](const SuppressTournamentUpdates& event) { isSuppressed = event.shouldSuppress; });
    pick(true);
    play("go s1");
    advance(100);
    EXPECT_EQ(saved, won);
    EXPECT_EQ(wallet->coins(), coins + won);
    EXPECT_FALSE(isSuppressed);
}

} // namespace
