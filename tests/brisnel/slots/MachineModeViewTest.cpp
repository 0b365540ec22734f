/*
 * Plays whole machines on a simulated clock and looks at what their display elements show. The
 * fixture enters a machine and listens to its events; a test calls start() with the stops of the
 * reels, lets time pass with advance() or wait(), and ends the spin with finish(). What is
 * expected comes from the evaluator's last result, which the view has to match window by window. A
 * symbol can be seen in two places, on its reel or in front of it, and many tests check which of
 * them is visible. Times are milliseconds since start().
 */
#include "Allocations.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/slots/MachineFixture.h"
#include "brisnel/slots/action/WinCyclerPopup.h"
#include "brisnel/slots/evaluator/MachineModeRules.h"
#include "brisnel/slots/machine/reel/symbol/CollectibleSymbolView.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

using namespace brisnel;
using namespace platform;
using namespace sorbel;
using testing::ElementsAre;
using testing::ElementsAreArray;

namespace {

/// Turns the reels by hand, and writes down when they land.
class MachineModeViewTest : public MachineFixture {
protected:
    // The listeners hang on the view that is entered here. A test that enters another machine and
    // waits for its spin has to bind its own, as EveryMachineCanBePlayed does.
    MachineModeViewTest() {
        enter("s1g1m1");
        view->bindEvent(MachineModeView::REEL_DONE, bound(view.get(), [this](IDataEvent& event) {
                            landed.push_back(static_cast<int>(event.get("index").integer()));
                            landedAfter.push_back(Clock::current().sinceStart() - started);
                        }));
        view->bindEvent(MachineModeView::SPIN_DONE, bound(view.get(), [this] { ++spinsDone; }));
    }

    // Forgets the former spin before the new one begins. With an old spinsDone, finish() would
    // return at once.
    void start(std::vector<std::uint32_t> stops, int anticipationIndex = -1) {
        landed.clear();
        landedAfter.clear();
        spinsDone = 0;
        started = Clock::current().sinceStart();
        view->startSpin(resultAt(std::move(stops)), anticipationIndex);
    }
    // The 20 ms after the event let the last changes of the display happen before a test looks at
    // them.
    void finish() {
        wait([this] { return spinsDone > 0; });
        advance(20);
    }
    /// The symbol that a reel itself shows in a window.
    const SymbolBasicView& symbolOnReel(std::string_view windowId) const {
        // The fourth character is the number of the window: "r1w2" gives 2. So this works for
        // reels and windows of one digit.
        return *view->reelOfWindow(windowId)->symbolHolder().symbolAt(windowId[3] - '0');
    }
    /// Whether a symbol is seen in front of that.
    bool isOverReels(std::string_view windowId) const {
        // The anchors in front of the reels bear the names of their windows. The window has to
        // have one, as the search isn't checked. An anchor that is empty or whose first symbol is
        // hidden counts as not in front.
        const auto& anchors = view->symbolContainer().winSymbolAnchors();
        const auto anchor = std::ranges::find(anchors, windowId, [](const auto& each) { return each->name(); });
        const auto& symbols = (*anchor)->childViews();
        return !symbols.empty() && symbols[0]->element()->isVisible();
    }
    /// Except where a wild has grown, which lies above the reel.
    void expectResultIsShown() const {
        for (const WindowValue& window : model->evaluator().lastResult()->windows) {
            if (!window.overlayApplied) {
                EXPECT_EQ(symbolOnReel(window.windowId).symbolId(), window.symbol->id) << window.windowId;
            }
        }
    }
    /// What a symbol does in the mathematics, its art can show.
    void expectArtFitsRules(const proto::SlotConfig& slot) {
        for (const proto::SymbolDescription& symbol : model->description()->symbolSet) {
            // Symbols whose id begins with w are the wilds; no others are compared.
            if (symbol.id[0] != 'w')
                continue;
            const auto art = create<SymbolView>(slot.resourcesPack, slot.layoutPack, symbol.id);
            // The art loads over time, and isExpanding() is asked only when it is there.
            wait([&] { return art->isInitialized(); });
            EXPECT_EQ(art->isExpanding(), MachineModeRules::isExpandingWild(symbol)) << slot.id << " " << symbol.id;
        }
    }
    /// The stop that brings a symbol to the middle of a reel.
    std::uint32_t stopOf(int reel, std::string_view symbolId) const {
        // Reels count from 0 here, but from 1 in window ids and in landed: stopOf(2, "b01") is for
        // r3w2. A symbol that isn't on the strip gives the strip's length.
        const auto& strip = model->description()->reels[reel].strip;
        return std::ranges::find(strip, symbolId, &proto::ReelPositionDescription::symbolId) - strip.begin();
    }

    // Numbers of the reels, from 1, in the order of landing. The times in landedAfter have the
    // same order, so landedAfter[4] belongs to the fifth reel only as long as the reels land from
    // left to right.
    std::vector<int> landed;
    std::vector<double> landedAfter;
    double started = 0;
    int spinsDone = 0;
};

TEST_F(MachineModeViewTest, ReelsStopOneAfterTheOtherWhereTheResultSays) {
    // At stop 0 the windows reach back over the beginning of the strip to its end.
    for (const std::uint32_t stop : {0, 1, 17}) {
        start({stop, stop, stop, stop, stop});
        finish();
        EXPECT_THAT(landed, ElementsAre(1, 2, 3, 4, 5));
        EXPECT_LT(landedAfter.back(), 3000);
        expectResultIsShown();
        advance(1000);
        // Checked a second later, so that an event sent twice would be counted.
        EXPECT_EQ(spinsDone, 1);
    }
}

/// Sharp symbols would flicker while they rush past.
TEST_F(MachineModeViewTest, SymbolsAreSharpWhereTheEyeCanFollowThem) {
    // Asks for the symbol anew each time, since others pass through the window while the reel
    // turns.
    const auto sharpness = [this] { return symbolOnReel("r1w2").element()->alpha(); };
    start({0, 0, 0, 0, 0});
    advance(100);
    EXPECT_EQ(sharpness(), 1) << "while the reel pulls back";
    // The sharp picture has to vanish first. Waiting for the landing alone would also pass if it
    // had been visible all the time.
    wait([&] { return sharpness() == 0; });
    wait([&] { return !landed.empty(); });
    EXPECT_GT(sharpness(), 0.5) << "where it lands";
    advance(50);
    EXPECT_EQ(sharpness(), 1);
}

TEST_F(MachineModeViewTest, ThePlayerCanStopTheReelsAtAnyTime) {
    // From the first moment of the spin to a time when some reels may have landed already. Stopped
    // at 600, the last one has to land before 950, and each reel still reports exactly once.
    for (const double afterMs : {20, 150, 600, 1300, 1900}) {
        start({5, 6, 7, 8, 9});
        advance(afterMs);
        view->forceStop();
        finish();
        EXPECT_LT(landedAfter.back(), afterMs + 350) << afterMs;
        EXPECT_EQ(landed.size(), 5u);
        expectResultIsShown();
    }
    // The next spin takes its time again.
    start({0, 0, 0, 0, 0});
    finish();
    EXPECT_GT(landedAfter.back(), 1500);
}

/// The fourth reel has no bonus symbol, so nobody has to wait for it. A light without a number is for all reels.
TEST_F(MachineModeViewTest, OnlyAReelThatCanBringTheMissingSymbolKeepsThePlayerWaiting) {
    start({0, 0, 0, 0, 0});
    finish();
    // A copy, because the next start() clears the list.
    const auto usual = landedAfter;
    // b01 lies on the first and the third reel. The index 3 counts from 0, so the waiting could
    // begin with the fourth reel, but only the fifth is held back, by more than a second.
    const std::vector<std::uint32_t> stops{stopOf(0, "b01"), 0, stopOf(2, "b01"), 0, 0};
    const auto light = view->getChildViewByName("highlight5");
    for (const auto& [name, isLit] : {std::pair("highlight5", true), {"highlight4", false}, {"highlight", true}}) {
        // The same light gets each name in turn. The last one, "highlight", stays for the loop
        // below.
        light->setName(name);
        start(stops, 3);
        // Now only the fifth reel still turns, the one moment in which the light tells something.
        wait([this] { return landed.size() == 4; });
        EXPECT_EQ(light->element()->isVisible(), isLit) << name;
        finish();
    }
    for (int reel = 0; reel < 4; ++reel)
        EXPECT_NEAR(landedAfter[reel], usual[reel], 60);
    EXPECT_GT(landedAfter[4], usual[4] + 1000);
    expectResultIsShown();

    // However long it takes, it can be stopped, and nobody waits for it any more.
    for (double afterMs = 600; afterMs < 4000; afterMs += 200) {
        start(stops, 3);
        advance(afterMs);
        view->forceStop();
        finish();
        EXPECT_LT(landedAfter[4], afterMs + 300) << afterMs;
        EXPECT_FALSE(light->element()->isVisible()) << afterMs;
        expectResultIsShown();
    }
}

TEST_F(MachineModeViewTest, AWinTakesThePlaceOfItsSymbolsUntilItIsHidden) {
    start({stopOf(0, "s08"), stopOf(1, "s08"), stopOf(2, "s08"), 0, 0});
    finish();
    // Held until the end, because win points into it and start() below replaces the evaluator's
    // last result.
    const auto result = model->evaluator().lastResult();
    const WinningCombination* const win = result->win("line1");
    ASSERT_TRUE(win);
    const auto expectOnReels = [&](bool isVisible) {
        for (const std::string_view windowId : win->windowIds)
            EXPECT_EQ(symbolOnReel(windowId).element()->isVisible(), isVisible) << windowId;
    };
    view->showPattern(*win);
    advance(300);
    expectOnReels(false);
    // No time passes before the next check: the symbols on the reels have to return at once, not
    // after a fade.
    view->hidePattern(*win);
    expectOnReels(true);

    // Hidden in the middle of coming in, it doesn't come.
    view->showPattern(*win);
    advance(100);
    view->hidePattern(*win);
    // Long enough for the rest of the interrupted intro, which would otherwise hide the symbols on
    // the reels after all.
    advance(500);
    expectOnReels(true);

    view->showPattern(*win);
    advance(300);
    // The pattern is still shown here, so the new spin itself has to clear it away.
    start({0, 0, 0, 0, 0});
    expectOnReels(true);
    finish();
    expectResultIsShown();
}

TEST_F(MachineModeViewTest, WinnersStayInTheLightUntilTheNextOnesOrTheEndOfTheDusk) {
    const auto shade = view->symbolContainer().element()->getChildElementByName("shade");
    const auto litWindows = [&] {
        std::set<std::string_view> lit;
        for (const WindowValue& window : model->evaluator().lastResult()->windows)
            if (isOverReels(window.windowId))
                lit.insert(window.windowId);
        return lit;
    };
    start({1, 25, 1, 15, 27});
    finish();
    // Or the machine shows them by itself.
    view->actionQueue().clearQueue();
    std::set<std::set<std::string_view>> lines;
    for (const WinningCombination& win : model->evaluator().lastResult()->wins) {
        // Other patterns than lines are left out.
        if (!win.pattern->id.starts_with("line"))
            continue;
        const std::set<std::string_view> winners(win.windowIds.begin(), win.windowIds.end());
        lines.insert(winners);
        view->showPattern(win);
        advance(1000);
        const double dark = shade->alpha();
        EXPECT_GT(dark, 0);
        view->hidePattern(win);
        // So long it takes until the next winners stand out.
        for (int passed = 0; passed < 500; passed += 50) {
            EXPECT_EQ(litWindows(), winners) << win.pattern->id << " after " << passed;
            advance(50);
        }
        EXPECT_EQ(shade->alpha(), dark);
    }
    // With a single set of windows, the change from one group of winners to the next wouldn't be
    // tested.
    EXPECT_GT(lines.size(), 1u);
    // One second after the last hiding, both the shade and the winners in front are gone.
    advance(500);
    EXPECT_EQ(shade->alpha(), 0);
    EXPECT_TRUE(litWindows().empty());
}

/// Its sum drops onto the panel, which shows the same one. The mascot that cheers can't also sit beside the bets.
TEST_F(MachineModeViewTest, ACelebrationEndsOnThePanelOfTheLastWin) {
    const Shared<MainViewManager> views;
    const auto lastWin = view->element()->getTextChildElementByName("txtLastWinAmt");
    // The panel and the popup get the same amount, 10000, so that the two texts can be compared.
    view->updateLastWinAmount(100'00);
    for (const char* size : {"852 480", "1024 768"}) {
        play(std::string("resize ") + size);
        for (const char* name : {"winSmall", "winMedium", "winBig", "winHuge"}) {
            const auto popup = create<WinCyclerPopup>(create<AssetReference>("machine", name), view->actionQueue());
            views->dialogManager().openDialogInFront(popup);
            wait([&] { return popup->isInitialized(); });
            EXPECT_EQ(view->avatar().element()->isVisible(), std::string(name) != "winHuge");
            popup->setAmountText("txtAmount", 100'00);
            popup->animateIntro(1, "lights");
            wait([&] { return popup->isDone(); });
            const auto sum = popup->element()->getTextChildElementByName("txtAmount");
            // Both are measured in the coordinates of the machine, although the popup lies in a
            // dialog above it. Only the centres and the heights have to agree.
            const Rect landed = sum->getBounds(*view->element()), panel = lastWin->getBounds(*view->element());
            EXPECT_NEAR(landed.x + landed.width / 2, panel.x + panel.width / 2, 0.5) << name << " on " << size;
            EXPECT_NEAR(landed.y + landed.height / 2, panel.y + panel.height / 2, 0.5) << name << " on " << size;
            EXPECT_NEAR(landed.height, panel.height, 1) << name << " on " << size;
            popup->close();
            advance(1000);
            EXPECT_TRUE(popup->isDisposed());
            EXPECT_TRUE(view->avatar().element()->isVisible());
        }
    }
}

/// Two of them promise a bonus game, and three win it: what was placed for both is the same symbol.
TEST_F(MachineModeViewTest, BonusSymbolsGlowUntilAReelDecidesAndAreSeenWhenTheyWin) {
    // b02 lands in the middle of the first and third reels. While only the fifth reel still turns,
    // both have to be seen in front.
    const auto landOn = [&](std::uint32_t lastStop) {
        start({stopOf(0, "b02"), 0, stopOf(2, "b02"), 0, lastStop}, 3);
        wait([&] { return landed.size() == 4; });
        advance(50);
        EXPECT_TRUE(isOverReels("r1w2"));
        EXPECT_TRUE(isOverReels("r3w2"));
        finish();
    };
    // s06 ends the hope: the symbols in front go, and those on the reels have to be visible again,
    // or the windows would be empty.
    landOn(stopOf(4, "s06"));
    EXPECT_FALSE(isOverReels("r1w2"));
    EXPECT_TRUE(symbolOnReel("r1w2").element()->isVisible());

    landOn(stopOf(4, "b02"));
    const auto& wins = model->evaluator().lastResult()->wins;
    // The bonus win is found by what it pays, as the last result can hold other wins, too.
    const auto win = std::ranges::find_if(wins, [](const WinningCombination& each) {
        return !each.awards.empty() && each.awards.front().awardId == "atw_picker";
    });
    ASSERT_NE(win, wins.end());
    view->showPattern(*win);
    advance(300);
    for (const std::string_view windowId : win->windowIds)
        EXPECT_TRUE(isOverReels(windowId)) << windowId;
}

/// Behind the curtain of the next screen, the reels still come to rest.
TEST_F(MachineModeViewTest, TheLastSpinEndsAlsoWhenTheMachineIsUnloaded) {
    start({0, 0, 0, 0, 0}, 3);
    view->forceStop();
    // Taken away while the reels still turn, as unloading does. The end of the spin and the button
    // state after it have to do without the configuration.
    model->reelConfigs = nullptr;
    finish();
    view->activateSpinButtonState();
    advance(500);
    EXPECT_EQ(spinsDone, 1);
}

TEST_F(MachineModeViewTest, TheMascotSpeaksForAsLongAsItTakesToRead) {
    BasicSlotMrQCaptionView& caption = view->mrQuandrelCaptionView();
    caption.showWithCaption("Hello");
    // Five letters are still fully visible at 700 ms and are fading at 850.
    advance(700);
    EXPECT_EQ(caption.element()->alpha(), 1);
    advance(150);
    EXPECT_LT(caption.element()->alpha(), 1);

    // What comes while it fades isn't hidden by the end of that.
    caption.showWithCaption("Hello again");
    advance(500);
    EXPECT_TRUE(caption.element()->isVisible());
    EXPECT_EQ(caption.element()->alpha(), 1);
    advance(1200);
    EXPECT_FALSE(caption.element()->isVisible());

    // Each letter counts once, whatever its alphabet.
    caption.showWithCaption("Привет");
    advance(1200);
    EXPECT_FALSE(caption.element()->isVisible());
}

/// They come with a win, which the first reel shows in any case.
TEST_F(MachineModeViewTest, TheMascotsWordsCoverNoSymbol) {
    start({0, 0, 0, 0, 0});
    finish();
    // A wide and a narrow stage, since the place beside the reels depends on the shape.
    for (const auto& [width, height] : {std::pair(1136, 640), {1024, 768}}) {
        simulated::resize(*program->stage(), width, height);
        view->mrQuandrelCaptionView().showWithCaption("mascot_win_4");
        advance(400);
        const Rect words = view->mrQuandrelCaptionView().element()->getBounds(*view->element());
        const Rect symbol = symbolOnReel("r1w3").element()->getBounds(*view->element());
        EXPECT_LT(words.x + words.width, symbol.x) << width;
    }
}

TEST_F(MachineModeViewTest, APackThatFliesAwayDoesNotOutliveItsMachine) {
    const auto hud = UIView::getByName("TopHUDView");
    ASSERT_TRUE(hud);
    const auto button = std::dynamic_pointer_cast<IDisplayElementContainer>(
        hud->element()->getChildElementByName("collectiblesButton"));
    ASSERT_TRUE(button);
    const int before = button->numChildren();
    // Being a child of the view, the pack is disposed of together with it. The pointer here keeps
    // the object itself alive, so its destruction can't be what clears the button.
    const auto pack = create<CollectibleSymbolView>("s1g1m1", "machine", "c01");
    view->addChildView(pack);
    pack->playLastSymbolWinAnimation();
    EXPECT_EQ(button->numChildren(), before + 1);
    advance(400);
    // Entering again, in the middle of the flight, replaces the machine, and the button has to
    // lose its extra child.
    enter("s1g1m1");
    EXPECT_EQ(button->numChildren(), before);
    // Lets the rest of the flight's time pass, in case a step of it still comes.
    advance(1000);
}

TEST_F(MachineModeViewTest, AFrameAllocatesNothingWhileTheReelsTurn) {
    // A first spin and ten seconds of rest, so that what is allocated once and then kept isn't
    // counted.
    start({0, 0, 0, 0, 0});
    finish();
    advance(10'000);
    start({0, 0, 0, 0, 0});
    advance(400);
    // Other threads allocate, too, now and then.
    int fewest = std::numeric_limits<int>::max();
    for (int part = 0; part < 4; ++part) {
        const int before = allocations;
        advance(50);
        fewest = std::min<int>(fewest, allocations - before);
    }
    EXPECT_EQ(fewest, 0);
}

TEST_F(MachineModeViewTest, MakesRoomForTheBarOfATournament) {
    const auto& panel = *view->tournamentsAnchor()->element();
    const auto& stage = *Shared<MainVitrelSprite>()->rootView()->element();
    const double panelX = panel.getBounds(stage).x, machineX = view->element()->x();
    const auto unfold = [&](bool isUnfolded) {
        view->triggerEvent(TournamentsHUDViewEventTypes::MAX_VIEW_SHOWN,
                           record({{"maxViewShown", isUnfolded}, {"width", 150}}));
    };
    // Told twice on purpose: the second time must not move the machine further. It gives way by at
    // most half the bar's width of 150.
    unfold(true);
    unfold(true);
    EXPECT_GT(view->element()->x(), machineX);
    EXPECT_LE(view->element()->x(), machineX + 75);
    // The anchor of the panel moves against the machine, so on the stage it stays where it was.
    EXPECT_NEAR(panel.getBounds(stage).x, panelX, 1e-6);
    unfold(false);
    EXPECT_EQ(view->element()->x(), machineX);
}

/// Its ornaments reach down to the panel.
TEST_F(MachineModeViewTest, NoButtonCoversTheCornerOfTheFrame) {
    // The frame is the element directly after the symbols, and its last child marks the right
    // corner. A change in the order of the children would measure something else.
    const auto machine = view->elementAsContainer();
    const auto frame = std::dynamic_pointer_cast<IDisplayElementContainer>(
        machine->getChildElementAt(machine->getChildIndex(*view->symbolContainer().element()) + 1));
    // Its picture is wider than what is seen.
    constexpr double radius = 16;
    const double corner = frame->getChildElementAt(frame->numChildren() - 1)->x() - radius;
    for (const auto& [width, height] : {std::pair(1136, 640), {2160, 1080}, {2400, 1080}}) {
        simulated::resize(*program->stage(), width, height);
        advance(100);
        const Rect gamble = view->gambleButton().element()->getBounds(*machine);
        EXPECT_LT(gamble.x + gamble.width, corner) << width;
    }
}

TEST_F(MachineModeViewTest, EveryMachineCanBePlayed) {
    const Shared<BrisnelConfigModel> catalogue;
    for (const proto::SuiteConfig& suite : catalogue->config()->suites)
        for (const proto::SlotConfig& slot : suite.slots) {
            enter(slot.id);
            expectArtFitsRules(slot);
            EXPECT_TRUE(Shared<VitrelDisplayObjectBuilder>()->build(AssetReference(slot.resourcesPack, "friend")))
                << slot.id;
            int done = 0;
            // The counter of the fixture hangs on the view of its first machine, so each machine
            // gets its own.
            view->bindEvent(MachineModeView::SPIN_DONE, [&] { ++done; });
            // Different stops, so that reels mixed up with each other would be noticed.
            view->startSpin(resultAt({1, 2, 3, 4, 5}));
            wait([&] { return done > 0; });
            advance(20);
            expectResultIsShown();
        }
}

} // namespace
