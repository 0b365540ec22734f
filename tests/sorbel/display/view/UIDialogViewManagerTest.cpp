/*
 * Drives a stack of dialogs inside the running game's view tree and checks what a player would
 * notice: which dialog is in front, what can be touched, when the cover darkens the screen and
 * when the screen behind stops. The fixture turns the manager's events into a string of letters
 * and names, so one comparison checks both which events came and in what order. Simulated time
 * carries dialogs through their arrival and their leaving. Some helpers move that time themselves,
 * so the order of calls within a test matters.
 */
#include "platform/display/Rectangle.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/GameFixture.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/display/layout/Library.h"
#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/display/widget/UIButton.h"

using namespace platform;
using namespace sorbel;

namespace {

class DialogTest : public GameFixture {
protected:
    DialogTest() {
        // Makes a handler that appends its letter and then the name of the dialog concerned. The
        // lookup yields null if the event's target is no dialog, so '+' and '-' stand without a
        // name: opening a and then b reads "+fafb".
        const auto note = [this](char letter) {
            return [this, letter](IDataEvent& event) {
                heard += letter;
                if (const auto dialog = event.get<UIDialogView>("targetView"))
                    heard += dialog->name();
            };
        };
        View& above = *views().rootView();
        above.bindEvent(UIDialogViewManager::EVENT_FIRST_DIALOG_OPENED, note('+'));
        above.bindEvent(UIDialogViewManager::EVENT_LAST_DIALOG_CLOSED, note('-'));
        // Nothing below the stack's root lets these pass.
        stack.rootView()->bindEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT, note('f'));
        stack.rootView()->bindEvent(UIViewEvents::DIALOG_CLOSED, note('c'));
    }

    static std::shared_ptr<UIDialogView> makeDialog(const char* name,
                                                    UIDialogView::Cover cover = UIDialogView::Cover::part) {
        return create<UIDialogView>(nullptr, name, cover);
    }
    std::shared_ptr<UIDialogView> open(const char* name, UIDialogView::Cover cover = UIDialogView::Cover::part) {
        auto dialog = makeDialog(name, cover);
        stack.openDialogInFront(dialog);
        return dialog;
    }
    View& cover() { return *stack.rootView()->getChildViewByName("DialogCoverLayer"); }
    // Moves the clock by 200 ms before it looks, so that a cover still fading in or out has
    // settled. Asking therefore changes the state: a dialog that was arriving or leaving gets 200
    // ms further too.
    bool isCovered() {
        constexpr double fadeMs = 200;
        advance(fadeMs);
        return cover().element()->isVisible();
    }
    // Reads the alpha of the cover layer's first child, not of the layer itself, so the layer can
    // be visible while the darkness is still 0.
    double darkness() { return cover().childViews().front()->element()->alpha(); }
    // Being first in the stack isn't enough, since a dialog's element can be hidden while it is in
    // the stack. Both have to hold.
    bool isFront(const UIDialogView& dialog) {
        return stack.frontMostDialog().get() == &dialog && dialog.element()->isVisible();
    }

    // Initialized before the constructor's body runs, which already binds events through it.
    UIDialogViewManager& stack = views().dialogManager();
    std::string heard;
};

// The counter is captured by reference, so it has to outlive every click that can still reach the
// button.
std::shared_ptr<UIButton> makeLargeButton(int& clicks) {
    constexpr double size = 4000;
    const auto face = DisplayGlobalContext::elementFactory().createFilledDisplayElement(size, size, 0);
    // Centres the face on its origin. It then reaches from -2000 to 2000 both ways, so the tests'
    // touch at (100, 100) lands on it wherever the dialog's origin lies on the stage.
    face->setX(-size / 2);
    face->setY(-size / 2);
    const auto button = create<UIButton>(face);
    button->clicked.add([&clicks] { ++clicks; });
    return button;
}

/// A dialog that is all button.
class ButtonDialog : public Described<ButtonDialog, UIDialogView> {
public:
    explicit ButtonDialog(int& clicks, Cover cover = Cover::part) : Described(nullptr, "button", cover) {
        addChildView(makeLargeButton(clicks));
    }
};

/// A dialog whose layout has these display states, which move its only child.
std::shared_ptr<UIDialogView> makeDialogWith(const std::string& states) {
    // The tween 'come' ends with the box at x 5, and 'go' ends with it at alpha 0. A dialog that
    // has played 'go' and isn't reset would thus come back with an invisible box.
    const auto library =
        readLibrary("<container name='panel'><states>" + states +
                    "</states></container>"
                    "<tween name='come'><property type='x'><keyframe value='5' duration='6'/></property></tween>"
                    "<tween name='go'><property type='alpha'><keyframe value='0' duration='6'/></property></tween>");
    const auto panel = create<Sprite>();
    panel->setBlueprint(library.element("panel"));
    const auto box = create<Rectangle>(10, 10, 0xFF0000);
    // The states find their target by this name, and so does the test that looks at the box
    // afterwards.
    box->setName("box");
    panel->addChild(box);
    return create<UIDialogView>(create<VitrelDisplayElementContainer>(panel));
}

/// A dialog that opens another one as it comes.
class Opener : public Described<Opener, UIDialogView> {
public:
    Opener(UIDialogViewManager& stack, std::shared_ptr<UIDialogView> next)
        : Described(nullptr, "opener"), _stack(stack), _next(std::move(next)) {}

protected:
    // Opens the next dialog while this one is still being added, so the manager is entered again
    // from within its own openDialogInFront(). The exchange empties _next before that call, so
    // being added a second time opens nothing.
    void onAddedToView(View& parent) override {
        Described::onAddedToView(parent);
        if (const auto next = std::exchange(_next, nullptr))
            _stack.openDialogInFront(next);
    }

private:
    UIDialogViewManager& _stack;
    std::shared_ptr<UIDialogView> _next;
};

} // namespace

TEST_F(DialogTest, CanBeTouchedFromItsArrivalToItsEnd) {
    // Each touch takes 20 ms, so a whole tap takes 40.
    const auto touch = [this](TouchPhase phase) {
        simulated::mouse(phase, {100, 100});
        advance(20);
    };
    const auto tap = [&] {
        touch(TouchPhase::began);
        touch(TouchPhase::ended);
    };
    int clicks = 0;
    const auto dialog = create<ButtonDialog>(clicks);
    stack.openDialogInFront(dialog);
    // Falls within the first 40 ms after opening, while the dialog is still arriving, and must not
    // count.
    tap();
    // This one began too early.
    touch(TouchPhase::began);
    advance(300);
    touch(TouchPhase::ended);
    EXPECT_EQ(clicks, 0);
    tap();
    EXPECT_EQ(clicks, 1);
    dialog->close();
    // Closing takes the dialog out of the count at once, but it lives on while it leaves. A tap in
    // that time must not click, and disposal follows within the next 240 ms.
    EXPECT_EQ(stack.numDialogs(), 0);
    EXPECT_FALSE(dialog->isDisposed());
    tap();
    EXPECT_EQ(clicks, 1);
    advance(200);
    EXPECT_TRUE(dialog->isDisposed());
}

TEST_F(DialogTest, TakesWhatLiesBehindItOutOfThePlayersHand) {
    int clicks = 0;
    // Runs something between the press and the release of one touch. A result of 1 means that the
    // button kept the touch, and 0 that it was taken away midway.
    const auto clicksWhile = [&](const std::function<void()>& something) {
        clicks = 0;
        simulated::mouse(TouchPhase::began, {100, 100});
        advance(20);
        something();
        simulated::mouse(TouchPhase::ended, {100, 100});
        advance(20);
        return clicks;
    };
    // This second manager is added to the screen before the button, so its dialogs lie behind the
    // button and must leave the touch alone.
    const auto hints = create<UIDialogViewManager>();
    views().screenRoot().addChildView(hints->rootView());
    views().screenRoot().addChildView(makeLargeButton(clicks));
    EXPECT_EQ(clicksWhile([&] { hints->openDialogInFront(makeDialog("hint")); }), 1) << "It lies behind the button";
    EXPECT_EQ(clicksWhile([this] { open("dialog"); }), 0);

    stack.openDialogInFront(create<ButtonDialog>(clicks));
    // Without this wait the dialog would still be arriving, and the 0 expected next would prove
    // nothing about the second dialog.
    advance(300);
    // The second dialog is gone again before the release, yet the touch it interrupted stays lost.
    EXPECT_EQ(clicksWhile([this] { open("second dialog")->close(); }), 0);
    advance(300);
    EXPECT_EQ(clicksWhile([this] { views().errorDialogManager().openDialogInFront(makeDialog("error")); }), 0);
}

TEST_F(DialogTest, HidesTheScreenOnlyOnceAFullScreenDialogHasArrived) {
    const auto screenLayer = views().screenRoot().element();
    int clicks = 0;
    const auto dialog = create<ButtonDialog>(clicks, UIDialogView::Cover::fullScreen);
    stack.openDialogInFront(dialog);
    // After 100 ms the dialog is still on its way and the screen has to show around it. After 300
    // ms it covers everything. Closing brings the screen back without any time passing, since the
    // leaving dialog uncovers it.
    advance(100);
    EXPECT_TRUE(screenLayer->isVisible());
    advance(200);
    EXPECT_FALSE(screenLayer->isVisible());
    dialog->close();
    EXPECT_TRUE(screenLayer->isVisible());
}

TEST_F(DialogTest, DarkensTheScreenForAFullScreenDialogOnlyWhileThatLoads) {
    int clicks = 0;
    const auto quick = create<ButtonDialog>(clicks, UIDialogView::Cover::fullScreen);
    stack.openDialogInFront(quick);
    advance(200);
    EXPECT_EQ(darkness(), 0);
    quick->close();

    open("former");
    advance(200);
    stack.closeDialogInFront();
    // From here on a new view stays uninitialized until initialize() is called, which stands for a
    // dialog that loads slowly.
    initializeByHand();
    open("slow", UIDialogView::Cover::fullScreen);
    // The cover of the dialog just closed was fading out. The new one has to keep it instead of
    // letting that fade finish.
    EXPECT_TRUE(isCovered()) << "The former one's cover was about to go";
    advance(200);
    EXPECT_GT(darkness(), 0.5);
}

TEST_F(DialogTest, TheWayToAnotherScreenIsNotDarkWhenItLoadsQuickly) {
    initializeByHand();
    stack.openDialogInFront(create<TransitionDialogView>());
    // At 100 ms the dialog is still uninitialized, but the darkness hasn't begun. The slow dialog
    // in the test above is dark only by 400 ms.
    advance(100);
    EXPECT_EQ(darkness(), 0);
}

TEST_F(DialogTest, KeepsOneInFront) {
    const auto a = open("a");
    const auto b = open("b");
    // Opening at the back brings no 'f', because b stays in front.
    stack.openDialogInBack(makeDialog("z"));
    EXPECT_EQ(heard, "+fafb");
    EXPECT_TRUE(isFront(*b) && isCovered());
    EXPECT_FALSE(a->element()->isVisible());
    EXPECT_EQ(stack.numDialogs(), 3);

    heard.clear();
    b->close();
    b->close();
    // When a returns to the front, the event for the first opened dialog comes again before its
    // 'f', and b's 'c' follows. The second close() adds nothing.
    EXPECT_EQ(heard, "+facb");
    EXPECT_TRUE(b->isDisposed());
    stack.closeDialogInFront();
    EXPECT_EQ(stack.frontMostDialog()->name(), "z");
    heard.clear();
    stack.closeDialogInFront();
    EXPECT_EQ(heard, "-cz");
    EXPECT_FALSE(isCovered());
    EXPECT_EQ(stack.numDialogs(), 0);
}

TEST_F(DialogTest, LeavesBeforeThePlayersEyesAlsoWhenItLeadsToAnother) {
    int clicks = 0;
    const auto former = create<ButtonDialog>(clicks);
    stack.openDialogInFront(former);
    // Opens the next dialog from within close(), so the stack must already be consistent when it
    // tells of the closing. The former no longer counts, but stays visible until it has left.
    former->bindEvent(UIViewEvents::DIALOG_CLOSED, [this](IDataEvent&) { open("next"); });
    former->close();
    EXPECT_EQ(stack.frontMostDialog()->name(), "next");
    EXPECT_EQ(stack.numDialogs(), 1);
    EXPECT_TRUE(former->element()->isVisible());
    advance(200);
    EXPECT_TRUE(former->isDisposed());
}

TEST_F(DialogTest, ComesBehindTheOneThatItOpens) {
    const auto next = makeDialog("next");
    const auto opener = create<Opener>(stack, next);
    stack.openDialogInFront(opener);
    advance(300);
    EXPECT_TRUE(isFront(*next));
    EXPECT_FALSE(opener->element()->isVisible());
    next->close();
    EXPECT_TRUE(isFront(*opener));
    // The opener has no 'f' of its own until next is closed, because next got in front of it
    // during its arrival.
    EXPECT_EQ(heard, "+fnext+fopenercnext");
}

TEST_F(DialogTest, HidesTheScreenBehindAFullScreenDialogAndStopsIt) {
    const auto screenLayer = views().screenRoot().element();
    const auto part = open("part");
    EXPECT_TRUE(screenLayer->isVisible());
    // A dialog that covers just a part stops the screen's ticks but leaves it visible. A
    // full-screen one also hides it and needs no cover.
    EXPECT_FALSE(views().screenRoot().isTickable());
    const auto full = open("full", UIDialogView::Cover::fullScreen);
    EXPECT_FALSE(screenLayer->isVisible() || isCovered());
    full->close();
    EXPECT_TRUE(screenLayer->isVisible() && isCovered());
    part->close();
    EXPECT_TRUE(views().screenRoot().isTickable());

    views().errorDialogManager().openDialogInFront(makeDialog("error"));
    // Dialogs of the error manager don't stop the screen.
    EXPECT_TRUE(views().screenRoot().isTickable());
}

TEST_F(DialogTest, WaitsForADialogWithoutLosingTheOthers) {
    initializeByHand();
    const auto slow = open("slow");
    const auto quick = open("quick");
    // The dialog opened later is ready first and is shown first. The slow one still takes the
    // front once it is initialized, and quick waits behind it.
    quick->initialize();
    EXPECT_TRUE(isFront(*quick));
    slow->initialize();
    EXPECT_TRUE(isFront(*slow));
    EXPECT_FALSE(quick->element()->isVisible());
    EXPECT_EQ(stack.numDialogs(), 2);
    slow->close();
    quick->close();
    EXPECT_EQ(stack.numDialogs(), 0);
    EXPECT_FALSE(isCovered());
    EXPECT_TRUE(views().screenRoot().isTickable());
}

TEST_F(DialogTest, IsSeenUntilTheNextOneIsThereButCannotBeTouchedOrClosed) {
    int clicks = 0;
    const auto former = create<ButtonDialog>(clicks);
    stack.openDialogInFront(former);
    advance(300);
    initializeByHand();
    const auto next = open("next");
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
        simulated::mouse(phase, {100, 100});
        advance(20);
    }
    // With next still awaited, this must not close the former, which is visible but no longer in
    // charge. The last check finds it in front again.
    stack.closeDialogInFront();
    EXPECT_EQ(clicks, 0);
    EXPECT_TRUE(former->element()->isVisible());
    next->initialize();
    advance(200);
    EXPECT_FALSE(former->element()->isVisible());
    next->close();
    EXPECT_TRUE(isFront(*former));
}

TEST_F(DialogTest, ComesBackAsItWasWhateverItsLayoutMoves) {
    const std::string intro = "<state name='intro'><tween reference='come' target='box'/></state>";
    const std::string outro = "<state name='outro'><tween reference='go' target='box'/></state>";
    // Sixteen runs: four layouts, two times away and both with and without suppression. Being away
    // for 50 ms brings the dialog back while it may still be moving, 500 ms after it has come to
    // rest.
    for (const std::string& states : {std::string(), intro, outro, intro + outro})
        for (const double msAway : {50, 500})
            for (const bool isSuppressed : {false, true}) {
                const auto dialog = makeDialogWith(states);
                stack.openDialogInFront(dialog);
                advance(500);
                const auto next = open("next");
                stack.suppressDialogs(isSuppressed);
                advance(msAway);
                stack.suppressDialogs(false);
                next->close();
                advance(500);
                const IDisplayElement& element = *dialog->element();
                EXPECT_TRUE(isFront(*dialog) && dialog->hasArrived());
                // The product is 1 if alpha and both scales are back at 1, so one check covers a
                // fade or a zoom that was left halfway.
                EXPECT_EQ(element.alpha() * element.scaleX() * element.scaleY(), 1) << states << msAway;
                EXPECT_EQ(element.getChildElementByName("box")->alpha(), 1) << states << msAway;
                dialog->close();
            }
}

TEST_F(DialogTest, GoesOnWhenAnAwaitedDialogIsDisposedOf) {
    const auto former = open("former");
    initializeByHand();
    const auto broken = open("broken");
    broken->dispose();
    EXPECT_TRUE(isFront(*former) && isCovered());
    former->close();

    heard.clear();
    // Initialization is still by hand, so this dialog is closed without having been shown. The
    // manager tells of its first and last dialog, but there is no 'f' or 'c'.
    open("alone")->close();
    EXPECT_EQ(heard, "+-");
    EXPECT_FALSE(isCovered());
}

TEST_F(DialogTest, GoesOnHoweverADialogEnds) {
    const auto a = open("a");
    const auto b = open("b");
    // Takes away whatever handlers are bound to b, so the stack has to notice the closing without
    // them.
    b->unbindAllEvents();
    b->close();
    EXPECT_TRUE(isFront(*a));
    EXPECT_EQ(stack.numDialogs(), 1);

    // Without having been closed.
    a->dispose();
    EXPECT_FALSE(isCovered());
    EXPECT_EQ(stack.numDialogs(), 0);
    EXPECT_TRUE(views().screenRoot().isTickable());
}

TEST_F(DialogTest, RefusesADialogThatHasEnded) {
    const auto ended = makeDialog("ended");
    ended->dispose();
    open("a");
    // Tried once behind another dialog and once on an empty stack, since a refused dialog must not
    // turn up when the one before it closes.
    stack.openDialogInBack(ended);
    stack.closeDialogInFront();
    stack.openDialogInBack(ended);
    EXPECT_EQ(stack.numDialogs(), 0);
    EXPECT_FALSE(isCovered());
}

TEST_F(DialogTest, IsHeardWhenItComesAndGoes) {
    std::string sounds;
    root().bindEvent(ViewEvents::NODE, [&](IDataEvent& event) { sounds += event.get("eventName").text() + ";"; });
    const auto a = open("a");
    const auto b = open("b");
    b->close();
    // Closing adds the sound of the button before that of the dialog. Disposal without close()
    // gives just "close;", and a dialog that was never shown is silent.
    EXPECT_EQ(sounds, "open;open;close_btn;close;");
    sounds.clear();
    a->dispose();
    makeDialog("never shown")->dispose();
    EXPECT_EQ(sounds, "close;");
}

TEST_F(DialogTest, CanBeTakenOutAndSuppressed) {
    const auto a = open("a");
    const auto b = open("b");
    stack.suppressDialogs(true);
    EXPECT_EQ(stack.numVisibleDialogs(), 0);
    stack.suppressDialogs(false);
    // Counts a too, although b hides it: suppression, not the order in the stack, is what brings
    // this number to 0.
    EXPECT_EQ(stack.numVisibleDialogs(), 2);
    EXPECT_TRUE(isFront(*b));
    stack.removeAllDialogs();
    EXPECT_EQ(stack.numDialogs(), 0);
    EXPECT_TRUE(views().screenRoot().isTickable());
    // Taking dialogs out hands them back alive and without a parent, so whoever holds them can
    // still use them.
    EXPECT_FALSE(a->isDisposed() || a->parentView() || b->isDisposed() || b->parentView());
}
