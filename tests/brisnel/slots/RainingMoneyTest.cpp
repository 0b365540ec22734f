/*
 * Plays the bonus game of one machine from its first hint to the return to the machine, and checks
 * what the player has then: coins, diamonds, packs and bet. The fixture enters the machine;
 * start() forces the bonus with a spin, pick() taps a cloud by what the game model says is in it,
 * and returnToMachine() waits for the end. Tests for a player who knows the game call
 * beExperienced() before start().
 */
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/driver/PlayerSettings.h"
#include "brisnel/slots/MachineFixture.h"
#include "brisnel/slots/rainmoney/RainingMoneyBonusView.h"

#include <fmt/format.h>

using namespace brisnel;
using namespace platform;

namespace {

constexpr const char* machine = "s1g2m1";
constexpr const char* rainMode = "s1g2m1_rain";

class RainingMoneyTest : public MachineFixture {
protected:
    RainingMoneyTest() {
        enter(machine);
        advance(600);
    }

    void start() {
        play("next raining_money");
        play("tap btn_spin");
        play("expect txtTutorial Tap a cloud");
    }
    PickerModel& game() const { return *Shared<PickerModel>(); }
    /// Touches the first cloud that has this, and gives how much that is with the player's bet.
    double pick(std::string_view name) {
        // An award's index is one less than its cloud's number: the award at index 2 is behind
        // CloudEffects_3. Some cloud of the current level must have the name, since the result of
        // the search is used as it is.
        const std::vector<PickerResult>& clouds = game().pickerForLevel().awards;
        const auto found = std::ranges::find(clouds, name, &PickerResult::name);
        // Worked out before the tap, because found points into the model that the tap changes.
        const double count = found->count * game().betMultiplier;
        play(fmt::format("tap CloudEffects_{}/button", found - clouds.begin() + 1));
        return count;
    }
    void returnToMachine() {
        wait([&] { return screens->getCurrentScreenKey() == machine; });
        EXPECT_FALSE(stats()->getSlot(machine)->bonusModeState);
    }
    /// The player has been in the last round, so that nothing is favoured any more.
    void beExperienced() {
        program->bus()->tell(MarkTutorialSeen{Shared<FirstTimeConfigModel>()->getConfigMapping(endFlag)});
    }

    static constexpr std::string_view endFlag = "s1g2m1_rain_end";
    // Looked up at each call and not kept, since restart() begins the game anew in the middle of a
    // test.
    static Shared<BasePlayerModel> wallet() { return {}; }
    static Shared<PlayerStatsModel> stats() { return {}; }
};

} // namespace

TEST_F(RainingMoneyTest, AFirstTimerHasOnlyLuck) {
    start();
    EXPECT_EQ(stats()->getSlot(machine)->bonusModeState->modeId, rainMode);
    // Read after start(), so the price of the spin is already off and doesn't enter the sums
    // below.
    const double coins = wallet()->coins(), diamonds = wallet()->diamonds();
    // Whatever the player goes for, a cloud with coins lies there, and one with diamonds at last.
    pick("whammy");
    play("expect txtRoundXofX Round 2 of 3");
    play("expect txtTutorial On we go");
    pick("whammy");
    play("expect txtRoundXofX Round 3 of 3");
    play("expect txtTutorial On we go");
    // The flag belongs to the end of the last round: two picks leave it unset, the third sets it.
    EXPECT_FALSE(stats()->firstTimeFlagModel()->hasSeenById(endFlag));
    pick("whammy");
    EXPECT_TRUE(stats()->firstTimeFlagModel()->hasSeenById(endFlag));
    // The last pick alone pays nothing. The coins are there once the reward is shown.
    EXPECT_EQ(wallet()->coins(), coins);
    play("expect txtRewardCoins");

    ASSERT_EQ(game().awards.size(), 3u);
    EXPECT_EQ(game().awards[0].name + game().awards[1].name + game().awards[2].name, "coinscoinsdiamonds");
    // The counts in awards are added as they stand, without the bet multiplier that pick() applies
    // to a cloud's count.
    EXPECT_EQ(wallet()->coins(), coins + game().awards[0].count + game().awards[1].count);
    EXPECT_EQ(wallet()->diamonds(), diamonds + game().awards[2].count);
    returnToMachine();
}

TEST_F(RainingMoneyTest, AWhammyCanBePlayedAgainForDiamonds) {
    beExperienced();
    start();
    const double coins = wallet()->coins(), diamonds = wallet()->diamonds();
    const double won = pick("coins");
    play("expect txtTutorial On we go");
    // The first whammy is bought off and the second is not, so the price is paid once: 20 diamonds
    // would become 15, not 10.
    for (const char* answer : {"btnAccept", "btnDecline"}) {
        pick("whammy");
        play("expect labelAmount 5");
        play(fmt::format("tap {}", answer));
        // The clouds close.
        advance(1000);
    }
    EXPECT_EQ(wallet()->diamonds(), diamonds - 5);
    play("expect txtRewardCoins");
    EXPECT_EQ(wallet()->coins(), coins + won);
    returnToMachine();
    // Checked again after the return, so that a second payment on the way back would show.
    EXPECT_EQ(wallet()->coins(), coins + won);
}

TEST_F(RainingMoneyTest, ALuckyPackFromACloudIsThePlayers) {
    const auto packs = [] {
        return stats()->collectiblesProgress()->getCollectibleSlotProgress(machine).unopenedPacks;
    };
    beExperienced();
    start();
    // Must come after start(), when the game has its clouds, and before the pick. Index 0 makes it
    // the first cloud.
    game().pickers[0].awards[0] = {.type = PickerResult::Type::ADVANCE, .name = "collectible"};
    pick("collectible");
    play("expect txtTutorial On we go");
    pick("whammy");
    play("tap btnDecline");
    returnToMachine();
    EXPECT_EQ(packs(), 1u);
    restart();
    // The pack has been saved, and the restart doesn't give it a second time.
    EXPECT_EQ(packs(), 1u);
}

/// The game begins anew, with what the player has paid, and at the bet that has won it.
TEST_F(RainingMoneyTest, ATryThatWasPaidForIsThereAfterARestart) {
    beExperienced();
    addPlayerSettings(driver());
    play("level 30");
    const std::uint32_t bet = model->evaluator().betLevel();
    start();
    pick("whammy");
    play("tap btnAccept");
    // Read after the purchase, so that the same number further down shows that the paid try costs
    // nothing more.
    const double diamonds = wallet()->diamonds();
    restart();
    enter(machine);
    // No start() here: entering the machine leads straight back into the bonus.
    play("expect txtTutorial Tap a cloud");
    pick("whammy");
    play("expect labelAmount Paid");
    play("tap btnAccept");
    advance(1000);
    EXPECT_EQ(wallet()->diamonds(), diamonds);
    // The paid try serves once. The next whammy has its price of 5 again.
    pick("whammy");
    play("expect labelAmount 5");
    play("tap btnDecline");
    returnToMachine();
    EXPECT_EQ(model->evaluator().betLevel(), bet);
}

TEST_F(RainingMoneyTest, TheOfferOfAnotherTryEndsWithTheGame) {
    beExperienced();
    start();
    pick("whammy");
    play("expect labelAmount 5");
    // Leaves while the offer is still open. It must close without an answer and without leading
    // back to the machine.
    play("go s1");
    play("gone labelAmount");
    EXPECT_EQ(screens->getCurrentScreenKey(), "s1");
}

TEST_F(RainingMoneyTest, TheMascotRunsAsFarAsItMust) {
    beExperienced();
    start();
    const auto view = Shared<sorbel::MainViewManager>()->currentScreenView();
    const auto mascot = view->getChildViewsByClass<AvatarView>().at(0);
    // It stands below the third of five clouds, looks to the left, and half a step doesn't take it to the next.
    play("tap CloudEffects_3/button");
    EXPECT_EQ(mascot->currentPoseName(), "upToHappy");
    EXPECT_EQ(mascot->element()->scaleX(), 1);
}
