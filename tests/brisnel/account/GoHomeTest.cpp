/*
 * Checks how a player in a machine gets back to the lobby "s1" when the account, the player or the
 * next screen changes underneath. The fixture enters a machine and then records the screens
 * entered and the native alerts. A test disturbs the session, the screens or the player data, lets
 * simulated milliseconds pass with advance(), and compares the record with "s1 ". Where money or
 * experience is involved, the models are also compared with what the server has saved.
 */
#include "brisnel/account/GoHomeAfterAuthorizationIsCompleteCommand.h"
#include "brisnel/account/LoginDialogs.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/init/PlayerLoader.h"
#include "brisnel/slots/MachineFixture.h"
#include "platform/context/CommandMap.h"
#include "server/State.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/view/ViewEvents.h"

using namespace brisnel;

namespace {

/// A player in a machine, whose account changes.
class GoHomeTest : public MachineFixture {
protected:
    // The listeners are added after enter(), so the machine's own entry stays out of the record
    // and an untouched test begins with an empty string.
    GoHomeTest() {
        enter("s1g1m1");
        screens->signalScreenEntered.add([this](const std::string& screen, double) { entered += screen + " "; });
        program->bus()->on([this](const ShowNativeAlert& alert) { alerts.push_back(alert); });
    }

    void goHome() { platform::Shared<platform::CommandMap>()->execute<GoHomeAfterAuthorizationIsCompleteCommand>(); }

    // Each screen adds its name and a space, so "s1 " proves a single entry. Two would read "s1 s1
    // ".
    std::string entered;
    std::vector<Alert> alerts;
};

} // namespace

TEST_F(GoHomeTest, GoesHomeAtOnceWithASession) {
    goHome();
    advance(2000);
    EXPECT_EQ(entered, "s1 ");
}

TEST_F(GoHomeTest, WaitsForAnotherAccountAndGoesOnce) {
    const platform::Shared<AuthService> session;
    // Both commands are started before any time passes, so they wait side by side. Only one entry
    // may come of the two.
    for (int change = 0; change < 2; ++change) {
        session->changeAccount();
        goHome();
    }
    EXPECT_EQ(entered, "");
    advance(5000);
    EXPECT_EQ(entered, "s1 ");
}

/// The player is there, and what changes is saved later.
TEST_F(GoHomeTest, NeedsNoSessionForThePlayerWhoStays) {
    // A thousand refusals outlast the test, so no anonymous session can come about. The way home
    // must do without one.
    _server.faults().order("orx_oauth_anon status=503 times=1000");
    platform::Shared<AuthService>()->beginAuth();
    advance(1000);
    goHome();
    advance(5000);
    EXPECT_EQ(entered, "s1 ");
}

TEST_F(GoHomeTest, FindsAWayWhenSomebodyForgetsTheNextScreen) {
    // By then, the visit to the machine is saved.
    advance(60'000);
    // The machine goes and no other screen is named, so nothing would ever come by itself.
    screens->justUnloadScreen();
    // No alert after 29 seconds and one after 31: the limit lies between the two. Whoever changes
    // it must move both steps.
    advance(29'000);
    EXPECT_EQ(alerts.size(), 0u);
    advance(2000);
    ASSERT_EQ(alerts.size(), 1u);
    // The alert only offers the way. The player is home after its button was pressed.
    alerts[0].buttonHandler();
    advance(5000);
    EXPECT_EQ(entered, "s1 ");
}

/// As a bonus game has, whose intro waits for the player.
TEST_F(GoHomeTest, AsksWhereToPlayOnAlsoBehindATransition) {
    class Intro : public platform::Described<Intro, sorbel::TransitionDialogView> {
        // The callback is dropped without being called, so this transition never reports that it
        // has come in, and the screen change stays halfway.
        void transitionIn(platform::Callback<void()>) override {}
    };
    const platform::Shared<sorbel::MainViewManager> views;
    screens->goToScreen({"s1g1m1", "", "s1"}, platform::create<Intro>());
    advance(500);
    platform::Shared<AuthService>()->giveWay();
    advance(2000);
    // With a transition in front the question comes as a dialog of the game and not as a native
    // alert, and closing it is what leads home.
    EXPECT_EQ(alerts.size(), 0u);
    ASSERT_EQ(views->dialogManager().numDialogs(), 1u);
    views->dialogManager().closeDialogInFront();
    advance(5000);
    EXPECT_EQ(entered, "s1 ");
    EXPECT_EQ(views->dialogManager().numDialogs(), 0u);
}

/// Another device may have played meanwhile. The bet is paid when the reels begin to turn, and saved when they stop.
TEST_F(GoHomeTest, LosesNoSpinWhenThePlayerIsLoadedAnew) {
    const platform::Shared<BasePlayerModel> wallet;
    const platform::Shared<PlayerStatsModel> player;
    // The spin is still running 300 ms later when the player is loaded anew, so the bet is paid
    // but the result isn't saved yet.
    view->triggerEvent(MachineModeView::MAX_BET_BUTTON_HIT);
    advance(300);
    platform::Shared<PlayerLoader>()->load();
    advance(10'000);
    EXPECT_EQ(entered, "s1 ");
    _server.use([&](server::State& state) {
        const server::Player& saved = state.players.find(player->id);
        EXPECT_EQ(wallet->coins(), saved.coins);
        EXPECT_EQ(player->xp()->points(), saved.stats.xp->points);
        // Without this, the comparison above would also hold if the spin were lost on both sides
        // and both had 0 points.
        EXPECT_GT(saved.stats.xp->points, 0);
    });
}

/// As a new level leads to a new machine, which the next player may not have.
TEST_F(GoHomeTest, LeavesNoDialogToTheNextPlayer) {
    const platform::Shared<DialogQueue> queue;
    const platform::Shared<sorbel::MainViewManager> views;
    // Queues a bare dialog at the given place. The handler is bound before the dialog is queued,
    // so that no closing can be missed.
    const auto show = [&](DialogQueue::Place place, platform::Callback<void()> onClosed = {}) {
        const auto dialog = platform::create<sorbel::UIDialogView>(
            sorbel::DisplayGlobalContext::elementFactory().createDisplayElementContainer(), "dialog");
        dialog->bindEvent(sorbel::UIViewEvents::DIALOG_CLOSED, std::move(onClosed));
        queue->show(place, dialog);
    };
    // Closing the first dialog queues a second one. Loading the player sweeps the first away,
    // which may run this handler, and the second must not be left over either.
    show(DialogQueue::Place::levelUp, [&] { show(DialogQueue::Place::newSlot); });
    advance(500);
    ASSERT_EQ(views->dialogManager().numDialogs(), 1u);
    platform::Shared<PlayerLoader>()->load();
    advance(10'000);
    EXPECT_EQ(entered, "s1 ");
    EXPECT_EQ(views->dialogManager().numDialogs(), 0u);
}

/// It is saved at once, and seen when its dialog has gone.
TEST_F(GoHomeTest, BringsARewardForTheFirstConnection) {
    const platform::Shared<BasePlayerModel> wallet;
    const platform::Shared<PlayerStatsModel> player;
    const platform::Shared<sorbel::MainViewManager> views;
    const double before = wallet->coins();
    // Reports a finished login and gives the reward dialog in front, or null if there is none or
    // it is of another type.
    const auto connect = [&](bool isNewUser) {
        program->bus()->tell(LoginSucceeded{LoginEndpointType::FACEBOOK, isNewUser});
        advance(5000);
        return std::dynamic_pointer_cast<LoginSuccessRewardDialogView>(views->dialogManager().frontMostDialog());
    };
    // The reward depends on the endpoint being in this set, so it is put there before the first
    // connection.
    platform::Shared<LoginModel>()->incentivized.insert(LoginEndpointType::FACEBOOK);
    const auto dialog = connect(true);
    ASSERT_TRUE(dialog);
    // While the dialog is open the wallet still shows the old sum, though the server has the
    // higher one already. Closing the dialog brings the two together.
    EXPECT_EQ(wallet->coins(), before);
    double saved = 0;
    _server.use([&](server::State& state) { saved = static_cast<double>(state.players.find(player->id).coins); });
    EXPECT_GT(saved, before);
    dialog->close();
    advance(500);
    EXPECT_EQ(wallet->coins(), saved);
    // A login that isn't new brings neither a dialog nor coins.
    EXPECT_FALSE(connect(false));
    EXPECT_EQ(wallet->coins(), saved);
}
