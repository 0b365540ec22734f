/*
 * Asks a queue for dialogs and records the names of those that open in front, in that order. The
 * queue picks by place first and by time of asking second, opens two in a row as a rule, and
 * begins a new row after a hold ends or after a long enough pause. The clock is moved by hand: a
 * request or a closing needs some time to pass before its effect can be checked.
 */
#include "brisnel/common/DialogQueue.h"

#include "brisnel/slots/MachineFixture.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/view/ViewEvents.h"

#include <gmock/gmock.h>

using namespace brisnel;
using namespace platform;
using namespace sorbel;
using testing::ElementsAre;

namespace {

class DialogQueueTest : public MachineFixture {
protected:
    DialogQueueTest() { advance(100); }

    // A dialog reports its name when it comes to the front; one that waits or opens behind another
    // leaves no trace in seen.
    void ask(DialogQueue::Place place, const std::string& name) {
        const auto dialog =
            create<UIDialogView>(DisplayGlobalContext::elementFactory().createDisplayElementContainer(), name);
        dialog->bindEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT, [this, name] { seen.push_back(name); });
        queue->show(place, dialog);
    }
    void close() {
        views->dialogManager().closeDialogInFront();
        advance(50);
    }

    // A hold that is taken and released at once stands for a spin: its end lets a new row begin.
    void spin() {
        std::make_unique<DialogQueue::Hold>().reset();
        advance(50);
    }

    const Shared<DialogQueue> queue;
    const Shared<MainViewManager> views;
    std::vector<std::string> seen;
};

TEST_F(DialogQueueTest, ShowsOneAfterTheOtherInTheirOrder) {
    ask(DialogQueue::Place::tutorial, "tutorial");
    ask(DialogQueue::Place::levelUp, "level");
    ask(DialogQueue::Place::tournamentWin, "first win");
    ask(DialogQueue::Place::tournamentWin, "second win");
    int frees = 0;
    queue->whenFree([&] { ++frees; });
    advance(50);
    EXPECT_THAT(seen, ElementsAre("level"));
    // What a dialog leads to comes before what has waited for longer.
    ask(DialogQueue::Place::newSlot, "machine");
    close();
    EXPECT_EQ(frees, 0);
    // Nobody wants to close more than two in a row.
    close();
    // The row of two is over, so the callback runs although three dialogs still wait.
    EXPECT_EQ(frees, 1);
    EXPECT_THAT(seen, ElementsAre("level", "machine"));
    spin();
    close();
    // Closes the second win and with it the second row; the tutorial has to wait for the next
    // spin.
    close();
    spin();
    EXPECT_THAT(seen, ElementsAre("level", "machine", "first win", "second win", "tutorial"));
}

TEST_F(DialogQueueTest, ANewMachineFollowsItsLevel) {
    ask(DialogQueue::Place::levelUp, "level");
    advance(50);
    close();
    ask(DialogQueue::Place::levelUp, "next level");
    advance(50);
    ask(DialogQueue::Place::newSlot, "machine");
    ask(DialogQueue::Place::newSlot, "next machine");
    // machine opens although it is the third in the row, since it follows a level-up; next machine
    // gets no such exception.
    close();
    close();
    EXPECT_THAT(seen, ElementsAre("level", "next level", "machine"));
}

TEST_F(DialogQueueTest, WaitsForTheNextScreenWhenOneHasEnded) {
    views->exitCurrentScreen();
    ask(DialogQueue::Place::levelUp, "level");
    advance(1000);
    EXPECT_TRUE(seen.empty());
    screens->goHome();
    advance(1000);
    EXPECT_THAT(seen, ElementsAre("level"));
}

/// The player may look at a machine for minutes without a spin, and is still told when the tournament ends.
TEST_F(DialogQueueTest, BeginsANewRowAfterAWhile) {
    for (const char* name : {"first", "second"}) {
        ask(DialogQueue::Place::tutorial, name);
        advance(50);
        close();
    }
    ask(DialogQueue::Place::tutorial, "at once");
    // Asked for right after a full row, this one isn't released even by 10 s; the spin below does
    // that.
    advance(10'000);
    EXPECT_THAT(seen, ElementsAre("first", "second"));
    spin();
    close();
    ask(DialogQueue::Place::tutorial, "fourth");
    advance(50);
    close();
    advance(10'000);
    // Nothing was waiting during the pause, so this one may open without a spin.
    ask(DialogQueue::Place::tournamentWin, "later");
    advance(50);
    EXPECT_THAT(seen, ElementsAre("first", "second", "at once", "fourth", "later"));
    // The pause begins with the end of the last one.
    close();
    advance(4000);
    // About 4 s are too short for a new row: sixth is the second after later, and the next request
    // would be a third.
    ask(DialogQueue::Place::tutorial, "sixth");
    advance(50);
    close();
    advance(2000);
    ask(DialogQueue::Place::tutorial, "too soon");
    advance(50);
    EXPECT_EQ(seen.back(), "sixth");
}

/// Somebody else plays then.
TEST_F(DialogQueueTest, EndsWhatIsSeenNowhereWhenItIsCleared) {
    // Slows down results so that the dialog is still loading when clear() comes; 20 s later it
    // must not have appeared.
    Loop::current().onResultAwaited = [] { return 5000; };
    queue->show(DialogQueue::Place::tournamentWin, create<TournamentEndedDialogView>("s1g1m1", "1"));
    advance(50);
    queue->clear();
    advance(20'000);
    EXPECT_EQ(views->dialogManager().numDialogs(), 0) << "it was still loading";
    Loop::current().onResultAwaited = {};

    ask(DialogQueue::Place::levelUp, "taken out");
    advance(50);
    // The dialog vanishes without being closed in the usual way; after clear() the queue has to go
    // on with the next.
    views->dialogManager().removeAllDialogs();
    queue->clear();
    ask(DialogQueue::Place::levelUp, "next");
    advance(50);
    EXPECT_EQ(seen.back(), "next");
    close();
    spin();

    // This dialog didn't come from the queue and stands in front. The one behind it has to go with
    // clear(), so that closing the front one leaves none.
    views->dialogManager().openDialogInFront(create<UIDialogView>());
    ask(DialogQueue::Place::tournamentWin, "behind the store");
    advance(50);
    EXPECT_EQ(views->dialogManager().numDialogs(), 2);
    queue->clear();
    close();
    EXPECT_EQ(views->dialogManager().numDialogs(), 0);
}

/// Whoever wanted to go on with another account, and couldn't, still sees it.
TEST_F(DialogQueueTest, LeavesAHintOnTheScreenWhenItIsCleared) {
    const auto hint = create<UIDialogView>();
    // The callback puts the dialog on the UI layer of the screen instead of leaving the opening to
    // the dialog manager.
    queue->show(DialogQueue::Place::hint, hint, [this](const DialogQueue::Dialog& dialog) {
        views->currentScreenView()->uiLayer().addChildView(dialog);
        dialog->callWhenInitialized(bound<&UIDialogView::onPlacedInFront>(dialog.get()));
    });
    advance(50);
    queue->clear();
    EXPECT_FALSE(hint->isClosed());
}

TEST_F(DialogQueueTest, WaitsWhileItIsHeldAndWhileTheScreenChanges) {
    {
        const DialogQueue::Hold hold;
        ask(DialogQueue::Place::levelUp, "level");
        advance(1000);
        EXPECT_THAT(seen, ElementsAre());
        // A dialog that is held back doesn't make the queue busy.
        EXPECT_FALSE(queue->isBusy());
    }
    screens->goToScreen({"", "", "s2"});
    wait([&] {
        // Checked in each round of waiting, since the dialog must not open between the two
        // screens.
        EXPECT_TRUE(seen.empty() || !screens->isChangingScreen());
        return !seen.empty();
    });
    EXPECT_EQ(screens->getCurrentScreenKey(), "s2");
}

/// Such as the album.
TEST_F(DialogQueueTest, OnlyExplainsWhatThePlayerLooksAtOnTheScreen) {
    UIDialogViewManager& ofScreen = *views->currentScreenDialogManager();
    ofScreen.openDialogInFront(create<UIDialogView>());
    // tournamentWin ranks before tutorial, yet has to wait for the open dialog of the screen; an
    // explanation may open over it.
    ask(DialogQueue::Place::tournamentWin, "result");
    ask(DialogQueue::Place::tutorial, "explanation");
    advance(50);
    close();
    EXPECT_THAT(seen, ElementsAre("explanation"));
    ofScreen.closeDialogInFront();
    advance(50);
    EXPECT_THAT(seen, ElementsAre("explanation", "result"));
}

TEST_F(DialogQueueTest, EndsAPromptWithItsScreen) {
    {
        const DialogQueue::Hold hold;
        ask(DialogQueue::Place::prompt, "prompt");
        ask(DialogQueue::Place::questReward, "reward");
        // The prompt belongs to the screen on which it was asked for and is dropped with it, while
        // the reward outlives the change. The hold keeps both waiting until then.
        screens->goToScreen({"", "", "s2"});
    }
    wait([&] { return !seen.empty(); });
    close();
    advance(1000);
    EXPECT_THAT(seen, ElementsAre("reward"));
}

TEST_F(DialogQueueTest, LetsThePlayerPlayOnBelowAHint) {
    const auto hint = create<UIDialogView>();
    int openings = 0;
    queue->show(DialogQueue::Place::hint, hint, [&] { ++openings; });
    ask(DialogQueue::Place::prompt, "prompt");
    EXPECT_TRUE(queue->isBusy());
    int frees = 0;
    queue->whenFree([&] { ++frees; });
    advance(100);
    EXPECT_EQ(openings, 1);
    // A hint on show doesn't keep the queue from being free, but the prompt still waits until the
    // hint is disposed of.
    EXPECT_EQ(frees, 1);
    // Nothing covers it.
    EXPECT_THAT(seen, ElementsAre());
    hint->dispose();
    advance(100);
    EXPECT_THAT(seen, ElementsAre("prompt"));
}

} // namespace
