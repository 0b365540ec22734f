/*
 * Plays spins on a running machine and checks what they do to coins, experience, buttons, dialogs
 * and sounds, and what other features hear of them. The fixture enters a machine, counts its
 * finished spins in spinsDone and seeds the random generator, so that the spins repeat. willWin()
 * and gainLevel() prepare the next spin and so come before the tap; finishSpin() then waits for
 * the counter to go up. Some tests tap buttons as a player would, others send the view's events
 * directly, for example to hold the spin button.
 */
#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "brisnel/slots/MachineFixture.h"
#include "brisnel/slots/ride/RideModel.h"
#include "brisnel/slots/spin/BasicSlotModeMediator.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

#include <SDL_video.h>
#include <gmock/gmock.h>

using namespace brisnel;
using namespace platform;
using namespace sorbel;
using testing::ElementsAre;

namespace {

class SpinLoopTest : public MachineFixture {
protected:
    SpinLoopTest() {
        enter("s1g1m1");
        advance(600);
        // Bound to the view of this first machine. The tests that enter another one wait by other
        // means than spinsDone.
        view->bindEvent(MachineModeView::SPIN_DONE, [this] { ++spinsDone; });
        // A new level would stop everything for its dialog.
        program->bus()->on<SpinChange>([this] { stats->xp()->setPoints(0); });
        // Always the same spins, without a bonus.
        RandomNumberGeneratorUtil::generator().setSeed(0, 3);
    }

    void finishSpin() {
        // Waits for one spin more than are done at the call, so it must be called while the spin
        // still runs. One that has ended before isn't counted.
        const int before = spinsDone;
        wait([&] { return spinsDone > before; });
    }
    /// Has the next spin win that many bets, or somewhat more, and no free spins.
    void willWin(double bets) {
        PseudoRandom& generator = RandomNumberGeneratorUtil::generator();
        for (std::uint32_t seed = 0;; ++seed) {
            // Tries seeds from 0 upwards with the machine's own evaluator until the result fits.
            // For 25 bets a win of 25 to 50 bets is taken: at a bet of 100, 2,600 coins are 26
            // bets and fit.
            generator.setSeed(0, seed);
            evaluator().compute();
            const double won = evaluator().getTotalAward("coins") / static_cast<double>(evaluator().bet());
            if (won < bets || won > 2 * bets || evaluator().getTotalAward("free_spins") > 0)
                continue;
            // The trial has used up random numbers. With the same seed set again the next spin
            // draws the same ones, provided that nothing else draws from this generator or changes
            // the bet before it.
            generator.setSeed(0, seed);
            return;
        }
    }
    /// With the next spin.
    void gainLevel() {
        constexpr double enough = 100;
        // The fixture sets the points back to 0 at each SpinChange, so they can only be raised
        // later in the spin. Listening once keeps it to a single level.
        program->bus()->once<SpinEnded>([this] { stats->xp()->setPoints(enough); });
    }
    MachineModeEvaluator& evaluator() const { return model->evaluator(); }
    /// Where the button is seen, in pixels.
    Rect faceOf(std::string_view button) const {
        // Measures the animated picture inside the button and not the button itself, whose touch
        // area may be larger.
        const auto face = view->getChildViewByName(button)->element()->getChildElementByClass<IAnimatedDisplayElement>(
            Search::descendants);
        const Node& shown = *dynamic_cast<const VitrelDisplayElement&>(*face).displayObject();
        // The bounds are in the stage's coordinates and are turned into pixels, in which
        // touchedAt() is asked.
        return shown.stage()->toPixels() * shown.bounds(*shown.stage());
    }
    /// The names of what a finger meets there, from the front to the back.
    std::string touchedAt(Point point) const {
        // Goes from the node that is hit up through its parents, so a button's name is found even
        // if the finger meets something inside it.
        std::string names;
        for (const Node* node = program->stage()->nodeAt(point); node; node = node->parent())
            names += node->name() + ' ';
        return names;
    }

    // Kept for the whole test, which works because no test here restarts the game.
    const Shared<BasePlayerModel> wallet;
    const Shared<PlayerStatsModel> stats;
    int spinsDone = 0;
};

TEST_F(SpinLoopTest, ASpinCostsItsBetAndPaysWhatItHasWon) {
    for (int spin = 0; spin < 10; ++spin) {
        const double before = wallet->coins();
        const auto bet = static_cast<double>(evaluator().bet());
        play("tap btn_spin");
        // The bet is taken at the tap, the win is added by the end of the spin. From 1,000 coins,
        // a bet of 100 and a win of 250 give 900 first and then 1,150.
        EXPECT_EQ(wallet->coins(), before - bet);
        play("tap btn_stop");
        finishSpin();
        EXPECT_EQ(wallet->coins(), before - bet + evaluator().getTotalAward("coins"));
        // Whatever is celebrated.
        advance(8000);
    }
}

TEST_F(SpinLoopTest, HoldingTheSpinButtonSpinsUntilItIsStopped) {
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    // The hold time is in seconds, advance() takes milliseconds. The button is looked at 50 ms
    // before that time and 50 ms after it.
    advance(model->reelConfigs->holdTimeAutoTrigger * 1000 - 50);
    EXPECT_TRUE(view->spinBtn().isEnabled());
    advance(100);
    EXPECT_FALSE(view->spinBtn().isEnabled());
    play("expect btn_stop Auto");
    for (int spin = 0; spin < 3; ++spin)
        finishSpin();
    const double coins = wallet->coins();
    // Coins go down when the next spin is paid, so from here on the reels are surely turning.
    wait([&] { return wallet->coins() < coins; });

    // While the reels turn, stopping them doesn't let another spin begin.
    play("tap btn_stop");
    play("tap btnMaxBet");
    finishSpin();
    const int before = spinsDone;
    advance(20'000);
    // Neither auto spin nor the tap on the other button, made while the reels turned, may start a
    // spin later.
    EXPECT_EQ(spinsDone, before);
    play("tap btnMaxBet");
}

/// Also when it has landed late, and wins nothing.
TEST_F(SpinLoopTest, AutoSpinGoesOnWhenAWildHasBeenSeenToFillItsReel) {
    enter("s1g2m1");
    play("next 10 1 12 23 10");
    // Held and not released, so auto spin begins.
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    play("wait MachineEvents_SpinEnded");
    // Looks 400 ms and 600 ms after the end of the spin. A next spin that came too early would
    // have taken the wild away by then.
    for (const double ms : {400, 200}) {
        advance(ms);
        const auto wild = view->symbolContainer().element()->getChildElementByName("column");
        ASSERT_TRUE(wild);
        EXPECT_EQ(wild->alpha(), 1);
    }
}

/// Beside it is the button that plays for the highest bet.
TEST_F(SpinLoopTest, WhoMissesTheSpinButtonByALittleSpinsAllTheSame) {
    constexpr double little = 15;
    simulated::resize(*program->stage(), 1136, 640);
    // Lets the layout follow the new size before the button is measured.
    advance(100);
    const Rect face = faceOf("btn_spin");
    // The point is 15 pixels to the left of the face and low on it, so the touch area has to reach
    // beyond what is seen.
    EXPECT_THAT(touchedAt({face.x - little, face.y + face.height * 0.8}), testing::HasSubstr("btn_spin"));
}

/// On a narrow screen they touch each other.
TEST_F(SpinLoopTest, EachButtonTakesTheTapsOnItsFace) {
    view->showGambleButton();
    for (const auto& [width, height] : {std::pair(1024, 768), {600, 900}}) {
        simulated::resize(*program->stage(), width, height);
        advance(500);
        for (const char* button : {"btn_spin", "btnMaxBet", "componentGamble"}) {
            const Rect face = faceOf(button);
            // Near the left and the right edge, at half the height: on a face 200 pixels wide that
            // starts at 100, these are 110 and 290.
            for (const double share : {0.05, 0.95})
                EXPECT_THAT(touchedAt({face.x + face.width * share, face.y + face.height / 2}),
                            testing::HasSubstr(button))
                    << width;
        }
    }
}

TEST_F(SpinLoopTest, EachSpinIsSeenInTheExperience) {
    stats->xp()->setPoints(12'345);
    play("expect txt_XPLevelAmt 12,345");
}

TEST_F(SpinLoopTest, TheTapAfterCoinsHaveRunOutCounts) {
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    finishSpin();
    const double coins = wallet->coins();
    bool haveRunOut = false;
    program->bus()->on<CoinsRunOut>([&] { haveRunOut = true; });
    // Auto spin is still on, so its next spin finds nothing to pay with and sends the event.
    wallet->setCoins(0);
    wait([&] { return haveRunOut; });
    wallet->setCoins(coins);
    // The press that began auto spin was not released. This one must still count as a new tap,
    // which shows in the bet being paid at once.
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    view->triggerEvent(MachineModeView::SPIN_BUTTON_RELEASE);
    EXPECT_LT(wallet->coins(), coins);
}

/// The way to what the last spin has won is free as soon as its dialogs have gone. By then another can have begun.
TEST_F(SpinLoopTest, TheEndOfASpinDoesNothingToTheNext) {
    gainLevel();
    willWin(2);
    play("tap btn_spin");
    play("expect labelXp 2");
    int bonusGames = 0;
    program->bus()->on<BeginATWPicker>([&] { ++bonusGames; });
    // Meant for the spin that starts as soon as the level's dialog is closed, not for the one that
    // brought the level.
    play("next atw_picker");
    play("tap btnClose");
    view->triggerEvent(MachineModeView::MAX_BET_BUTTON_HIT);
    const int before = spinsDone;
    // Ends at whichever comes first. If the end of the former spin were still at work, it would
    // find the new result and begin the bonus while the reels turn.
    wait([&] { return spinsDone > before || bonusGames > 0; });
    EXPECT_EQ(bonusGames, 0);
    wait([&] { return bonusGames == 1; });
}

TEST_F(SpinLoopTest, TheDeviceStaysAwakeOnlyWhileTheMachineMoves) {
    constexpr double longEnough = 4000;
    // The device stays awake as long as SDL's screen saver is disabled.
    const auto isAwake = [&] { return !SDL_IsScreenSaverEnabled(); };
    EXPECT_FALSE(isAwake());
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    finishSpin();
    finishSpin();
    EXPECT_TRUE(isAwake());

    // Auto spin is still on, but a dialog in front makes the machine rest, and the device may
    // sleep.
    const auto dialog = create<WebDialogWrapperView>("about:blank");
    Shared<MainViewManager>()->dialogManager().openDialogInFront(dialog);
    advance(longEnough);
    EXPECT_FALSE(isAwake());
    dialog->close();
    // No new press is needed: auto spin goes on by itself once the dialog is closed.
    finishSpin();
    EXPECT_TRUE(isAwake());

    play("tap btn_stop");
    advance(20'000);
    EXPECT_FALSE(isAwake());
}

TEST_F(SpinLoopTest, WhatAnswersATouchHasAllItsPictures) {
    program->stage()->setFramesPerPicture(1);
    // Counts pictures by how far their running number moves while the given frames pass, at 60 in
    // a second: 60 frames are 1,000 ms, 12 are 200 ms.
    const auto picturesIn = [&](int frames) {
        const std::uint64_t first = Node::nextPicture();
        advance(frames * 1000. / 60);
        return Node::nextPicture() - first;
    };
    advance(5000);
    // At rest fewer than 40 of 60 frames may bring a new picture. After a touch each frame must.
    EXPECT_LT(picturesIn(60), 40u);
    play("tap btn_spin");
    EXPECT_EQ(picturesIn(60), 60u);
    finishSpin();
    advance(10'000);
    play("send OptionsEvents_toggleAboutScreenRequest");
    EXPECT_EQ(picturesIn(12), 12u);
}

TEST_F(SpinLoopTest, AFeatureThatWantsThePlayerEndsAutoSpin) {
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    for (int spin = 0; spin < 2; ++spin)
        finishSpin();
    program->bus()->tell(CancelAutoSpin{});
    advance(20'000);
    // The button is disabled during auto spin, so finding it enabled after 20 s shows that no
    // further spin was started.
    EXPECT_TRUE(view->spinBtn().isEnabled());
}

TEST_F(SpinLoopTest, ARideGoesOnInTheNextMachine) {
    play("ride lucky_collection");
    enter("s1g2m1");
    advance(600);
    EXPECT_TRUE(Shared<RideModel>()->nextSpin()) << "It begins with a small win";
}

/// The first win brings a rank in the tournament, which is explained.
TEST_F(SpinLoopTest, AHintWaitsForTheEndOfAutoSpin) {
    const std::uint32_t tournament = Shared<FirstTimeConfigModel>()->getConfigMapping("tournament");
    // The fixture's player counts as having seen the hint, so the flag is taken back to make it
    // due.
    stats->firstTimeFlagModel()->setSeenFlag(tournament, false);
    willWin(5);
    view->triggerEvent(MachineModeView::SPIN_BUTTON_PRESS);
    for (int spin = 0; spin < 3; ++spin)
        finishSpin();
    // The first of these spins has won and made the hint due. It still has to wait until auto spin
    // is stopped.
    play("! expect positionPanelTournament");
    play("tap btn_stop");
    play("expect positionPanelTournament");
}

TEST_F(SpinLoopTest, WhoHasOneBetHearsWhenThereAreMore) {
    for (const char* button : {"btnIncreaseBet", "btnDecreaseBet"}) {
        std::dynamic_pointer_cast<UIButton>(view->getChildViewByName(button))->onClick();
        play("expect caption level 5");
        // The caption must be gone before the second button is tried, or the old one would pass
        // for its answer.
        play("gone caption");
    }
}

TEST_F(SpinLoopTest, ASpinThatCantBePaidLeavesNothingBehind) {
    // Opens higher bets, so that the tap on the highest one leaves a bet above the lowest behind.
    stats->xp()->setLevel(20);
    play("tap btnMaxBet");
    finishSpin();
    advance(8000);
    const auto result = evaluator().lastResult();
    wallet->setCoins(10);
    int offers = 0;
    program->bus()->on<CoinsRunOut>([&] { ++offers; });
    play("tap btn_spin");
    EXPECT_EQ(offers, 1);
    // Compares with the result kept before the tap: a spin that can't be paid must not compute a
    // new one.
    EXPECT_EQ(evaluator().lastResult(), result);
    // The bet falls back to the lowest, though 10 coins don't pay for that either, and the coins
    // stay untouched.
    EXPECT_EQ(evaluator().betLevel(), 0u);
    EXPECT_EQ(wallet->coins(), 10);
    EXPECT_TRUE(view->spinBtn().isEnabled());
    EXPECT_TRUE(std::dynamic_pointer_cast<UIButton>(view->getChildViewByName("btnIncreaseBet"))->isEnabled());
}

TEST_F(SpinLoopTest, ASpinCountsAlsoWhenThePlayerLeavesMeanwhile) {
    const double before = wallet->coins();
    const auto bet = static_cast<double>(evaluator().bet());
    play("tap btn_spin");
    // The result is there from the tap on, long before the reels stop. It is read now, before the
    // machine is left.
    const double won = evaluator().getTotalAward("coins");
    screens->goToScreen({"", "", "s2"});
    wait([&] { return screens->getCurrentScreenKey() == "s2"; });
    advance(100);
    EXPECT_EQ(wallet->coins(), before - bet + won);
}

TEST_F(SpinLoopTest, AGreatWinIsCelebratedUntilItIsTappedAway) {
    willWin(25);
    play("tap btn_spin");
    play("tap btn_stop");
    // It rolls up to the whole sum.
    play("expect txtAmount " + CoinNumberConverterFormatter().format(evaluator().getTotalAward("coins")));
    play("tap txtAmount");
    play("gone txtAmount");

    // By itself it goes, too.
    willWin(50);
    play("tap btn_spin");
    play("tap btn_stop");
    play("expect txtAmount");
    play("gone txtAmount");
    // The celebration has gone without a tap, and the spin button must be within reach again.
    play("tap btn_spin");
}

/// What the features send is what others build on.
TEST_F(SpinLoopTest, FeaturesHearOfASpinInTheirOrder) {
    std::vector<std::string> told;
    // The listeners share one list, so it shows the order across the different events.
    for (const char* type : {ShowTutorial::TYPE, DownloadMachines::TYPE, SetNextInterstitial::TYPE, SpinChange::TYPE,
                             XpEarned::TYPE, ApplyQuestReward::TYPE, EvaluateQuestProgress::TYPE})
        program->bus()->addEventListener(type, [&told, type] { told.emplace_back(type); });
    // Noted by category instead of type, which is why "spin" and "spinAndWin" stand among the
    // types below.
    program->bus()->on([&told](const TriggerAchievementCategory& event) { told.push_back(event.category); });
    enter("s1g2m1");
    EXPECT_THAT(told, ElementsAre(ShowTutorial::TYPE, DownloadMachines::TYPE, SetNextInterstitial::TYPE));
    advance(100);
    // What entering the machine has sent was checked above and would otherwise stand before the
    // events of the spin.
    told.clear();
    // A spin without a win would have no reason to send "spinAndWin".
    willWin(2);
    play("tap btn_spin");
    advance(8000);
    EXPECT_THAT(told, ElementsAre(SpinChange::TYPE, "spinAndWin", "spin", XpEarned::TYPE, ApplyQuestReward::TYPE,
                                  EvaluateQuestProgress::TYPE));
}

TEST_F(SpinLoopTest, TheFirstTapCounts) {
    enter("s1g2m1");
    // No time passes after entering: the button must be ready at once.
    EXPECT_TRUE(view->spinBtn().isEnabled());
}

TEST_F(SpinLoopTest, AWinIsCelebratedBeforeTheLevelThatItBrings) {
    gainLevel();
    willWin(25);
    play("tap btn_spin");
    play("tap btn_stop");
    play("expect txtAmount");
    // The level has been reached with this spin, but its dialog has to wait until the win is
    // tapped away.
    play("! expect labelXp");
    play("tap txtAmount");
    play("expect labelXp 2");
}

TEST_F(SpinLoopTest, WhoSpinsOnMeanwhileSeesTheNewLevelFirst) {
    gainLevel();
    willWin(2);
    play("tap btn_spin");
    finishSpin();
    const double coins = wallet->coins();
    play("tap btn_spin");
    // This tap pays for no spin, because the new level is shown first. Once its dialog has gone,
    // the same tap spins again.
    EXPECT_EQ(wallet->coins(), coins);
    play("expect labelXp 2");
    play("tap btnClose");
    play("gone labelXp");
    play("tap btn_spin");
    EXPECT_LT(wallet->coins(), coins);
}

/// A spin that follows at once leaves the last one no time to be presented.
TEST_F(SpinLoopTest, NoSpinLosesItsExperience) {
    int spinsEarned = 0;
    program->bus()->on<XpEarned>([&] { ++spinsEarned; });
    // The fixture's handler was bound first and has to have counted the spin already. At 1, 2 and
    // 3 the next one begins, at 4 none does, which makes four spins that must earn experience.
    view->bindEvent(MachineModeView::SPIN_DONE, [this] {
        if (spinsDone < 4)
            view->triggerEvent(MachineModeView::MAX_BET_BUTTON_HIT);
    });
    play("tap btn_spin");
    wait([this] { return spinsDone == 4; });
    // The last spin has nothing after it and needs the time to be presented and to earn its
    // experience.
    advance(8000);
    EXPECT_EQ(spinsEarned, 4);
}

/// What another version of the game has saved.
TEST_F(SpinLoopTest, ABonusThatCantBeginHoldsUpOneSpin) {
    // The state names the free spin mode but carries the data of a picker, so the two don't fit
    // and the bonus can't begin.
    stats->getSlot("s1g1m1")->bonusModeState = std::make_shared<BonusModeStateData>(
        BonusModeStateData{.modeId = view->slotConfig().freespinSlotConfig->id, .data = PickerModeTypeData()});
    // This tap may be lost to the saved bonus. Each of the three that follow has to pay for a
    // spin.
    play("tap btn_spin");
    for (int spin = 0; spin < 3; ++spin) {
        const double coins = wallet->coins();
        play("tap btn_spin");
        EXPECT_LT(wallet->coins(), coins);
        advance(8000);
    }
}

TEST_F(SpinLoopTest, ThePayTableShowsItsPages) {
    play("tap btnPaytables");
    play("expect payTableMajor1");
    play("tap btnPage02");
    play("expect bottomRight");
    play("tap btnPage03");
    play("expect paylinesGrid");
    play("tap btnClose");
    play("gone ScreenPaytable");
    // The machine must take taps again after the pay table has closed.
    play("tap btn_spin");
}

} // namespace

TEST_F(SpinLoopTest, TheReelsAreHeardFromTheirStart) {
    play("tap btn_spin");
    std::vector<std::string> sounds;
    for (const auto& sound : Shared<AudioEngine>()->allSounds())
        sounds.push_back(sound->description().name);
    // Other sounds, such as music, may play as well, so the list only has to contain these two.
    EXPECT_THAT(sounds, testing::IsSupersetOf({"reel_start", "reel_whirr"}));
}

TEST_F(SpinLoopTest, WritesTheBetAnewForEachSpin) {
    const std::string bet = view->betAmt().text();
    play("tap btn_spin");
    finishSpin();
    // The bet stays the same, so a label written only on a change would keep this addition. The
    // next spin has to replace the whole text.
    view->betAmt().textElement().appendText("x 2");
    advance(8000);
    play("tap btn_spin");
    EXPECT_EQ(view->betAmt().text(), bet);
}
