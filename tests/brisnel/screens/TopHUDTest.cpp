/*
 * Drives the bar through bus messages, hold objects, screen events and direct calls, and reads the
 * outcome back from the state of its buttons and the text of its meters. The fixture starts a
 * whole game and waits until the first screen has arrived; after that a test moves game time on
 * itself before it looks. The helpers fetch the bar anew through hud() at each call, since
 * toggling it off leaves nothing to find.
 */
#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/screens/hud/TopHUDView.h"
#include "brisnel/slots/MachineFixture.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"

using namespace brisnel;
using platform::Event;
namespace {

/// The bar over the first lobby.
class TopHUDTest : public MachineFixture {
protected:
    TopHUDTest() {
        // The base class is content once a screen has a key, which can be while the change to it
        // still runs.
        wait([this] { return !screens->isChangingScreen(); });
    }

    std::shared_ptr<TopHUDView> hud() const {
        // Null while the bar is switched off, so enabled() may only be called while it is on.
        return std::dynamic_pointer_cast<TopHUDView>(views->getUIViewByName(TopHUDView::NAME));
    }
    /// The buttons that can be pressed.
    std::string enabled() const {
        std::string names;
        // The names come in this fixed order, each with a space after it, so one comparison of
        // strings covers all three buttons.
        for (const char* name : {"btn_close", "btn_add", "btn_addPremium"})
            if (const auto button = std::dynamic_pointer_cast<sorbel::UIButton>(hud()->getChildViewByName(name));
                button && button->isEnabled())
                names += std::string(name) + ' ';
        return names;
    }
    void toggle(bool isVisible) {
        program->bus()->tell(ToggleTopHUD{isVisible});
        advance(100);
    }
    std::string shown(const char* meter) { return driver().execute(std::string("text ") + meter)["text"]; }

    platform::Shared<sorbel::MainViewManager> views;
};

constexpr const char* all = "btn_close btn_add btn_addPremium ";

} // namespace

TEST_F(TopHUDTest, IsOnWhileNobodyHoldsIt) {
    // The hold without a name blocks all three buttons, the one with a name spares that button.
    // While both last, a button works only if neither blocks it. The optionals let the test end
    // each hold at a moment of its choice.
    std::optional<TopHUDHold> dialog(std::in_place);
    std::optional<TopHUDHold> machine(std::in_place, "btn_close");
    EXPECT_EQ(enabled(), "");
    program->bus()->dispatchEvent(Event(TopHUDEvents::ENABLE));
    EXPECT_EQ(enabled(), "") << "An event ends nobody's hold";
    dialog.reset();
    EXPECT_EQ(enabled(), "btn_close ");
    machine.reset();
    EXPECT_EQ(enabled(), all);
}

TEST_F(TopHUDTest, HasItsButtonsSwitchedByScreens) {
    EXPECT_EQ(enabled(), all) << "The lobby switches them on";
    toggle(true);
    toggle(false);
    EXPECT_FALSE(hud());
    // A bar that comes back has its buttons off until an ENABLE arrives.
    toggle(true);
    EXPECT_EQ(enabled(), "");
    program->bus()->dispatchEvent(Event(TopHUDEvents::ENABLE));
    EXPECT_EQ(enabled(), all);
    toggle(false);
    // Sent while there is no bar; the one that comes next still has to start with its buttons on.
    program->bus()->dispatchEvent(Event(TopHUDEvents::ENABLE));
    toggle(true);
    EXPECT_EQ(enabled(), all) << "The screen was there first";

    sorbel::View& screen = *views->currentScreenView();
    // Saved states form a stack. The first event saves "on", the second saves "off", so the
    // restores give "off", then "on". The last restore finds nothing saved and leaves the buttons
    // as they are.
    screen.triggerEvent(TopHUDEvents::DISABLE_WITH_STATE_SAVE);
    screen.triggerEvent(TopHUDEvents::ENABLE_WITH_STATE_SAVE);
    EXPECT_EQ(enabled(), all);
    screen.triggerEvent(TopHUDEvents::RESTORE_STATE);
    EXPECT_EQ(enabled(), "");
    for (int more = 0; more < 2; ++more) {
        screen.triggerEvent(TopHUDEvents::RESTORE_STATE);
        EXPECT_EQ(enabled(), all);
    }
}

TEST_F(TopHUDTest, RollsToWhatThePlayerHas) {
    const platform::Shared<BasePlayerModel> wallet;
    const std::string before = shown("txt_Currency_Primary");
    wallet->setCoins(wallet->coins() + 500'000);
    wallet->setDiamonds(1234);
    // Long enough for the roll to have begun and too short for it to end: the meter differs both
    // from the old text and from the one a second later.
    advance(200);
    const std::string between = shown("txt_Currency_Primary");
    EXPECT_NE(between, before);
    advance(1000);
    EXPECT_NE(shown("txt_Currency_Primary"), between);
    EXPECT_EQ(shown("txt_Currency_Secondary"), "1,234");
}

TEST_F(TopHUDTest, LeadsToTheCollectionOnceItIsKnown) {
    std::string opened;
    const auto isShown = [this] { return hud()->element()->getChildElementByName("collectiblesButton")->isVisible(); };
    for (const char* dialog : {OpenCollectibles::TYPE, OpenLuckyPacks::TYPE})
        program->bus()->addEventListener(dialog, [&, dialog] { opened += dialog; });
    const auto meet = [this](const char* what) { program->bus()->tell(FirstTimeOutcome{what}); };
    // Hidden first, so that being visible afterwards can't just be the state it started in.
    meet("hide_collectibles_hud");
    EXPECT_FALSE(isShown());
    meet("enable_collectibles_hud");
    EXPECT_TRUE(isShown());
    EXPECT_EQ(enabled(), "") << "It is to be pressed next";
    std::dynamic_pointer_cast<sorbel::UIButton>(hud()->getChildViewByName("collectiblesButton"))->onClick();
    EXPECT_EQ(opened, OpenCollectibles::TYPE);
    advance(1000);
    EXPECT_EQ(enabled(), "") << "The dialog is open";
    views->currentScreenDialogManager()->closeDialogInFront();
    advance(500);
    EXPECT_EQ(enabled(), all);
    meet("hide_collectibles_hud");
    EXPECT_FALSE(isShown());
}

TEST_F(TopHUDTest, GivesAwayItsButtonsByName) {
    std::string answers;
    // The sign tells whether the answer carries a view. A name that the bar doesn't know is
    // answered too, without one.
    program->bus()->on([&](const TopHUDViewAnswer& answer) { answers += answer.name + (answer.view ? "+ " : "- "); });
    for (const char* name : {"optionsBtn", "nothing"})
        program->bus()->tell(GetTopHUDView{name});
    EXPECT_EQ(answers, "optionsBtn+ nothing- ");
}

TEST_F(TopHUDTest, CountsWhatFliesToTheWalletWhenTheFirstOfItArrives) {
    // Both meters have to be at rest before they are read, or a roll left over from the start
    // would look like an effect of the flights.
    advance(2000);
    const std::string coins = shown("txt_Currency_Primary"), diamonds = shown("txt_Currency_Secondary");
    hud()->fly({"coins", hud()->getChildViewByName("btn_close")->element()});
    hud()->setPlayerCoinBalance(5'000'00);
    advance(200);
    hud()->fly({"diamonds"});
    hud()->setPlayerDiamondBalance(70);
    advance(200);
    // The coins have flown for 400 ms here and their meter stands still; at 500 ms it has moved.
    // The diamonds left 200 ms later, so by then they have flown for only 300 ms and their meter
    // keeps its old text.
    EXPECT_EQ(shown("txt_Currency_Primary"), coins);
    advance(100);
    EXPECT_NE(shown("txt_Currency_Primary"), coins);
    EXPECT_EQ(shown("txt_Currency_Secondary"), diamonds);
    advance(1500);
    EXPECT_EQ(shown("txt_Currency_Primary"), "5,000");
    EXPECT_EQ(shown("txt_Currency_Secondary"), "70");
}
