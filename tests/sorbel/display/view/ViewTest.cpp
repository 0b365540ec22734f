/*
 * Checks how a view lives in the tree: what is put off until it is initialized, how events, ticks
 * and sizes travel between parents and children, and what disposal leaves behind. Most tests let
 * small views write to one shared string, so a single comparison covers both what happened and in
 * which order. Tests that need a view to wait call initializeByHand() first and initialize()
 * later. Others let a view be disposed of, moved or made to throw in the middle of a walk through
 * the tree, and check that the rest goes on.
 */
#include "platform/tween/Tween.h"
#include "sorbel/GameFixture.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/view/ViewEvents.h"

#include <stdexcept>

using namespace platform;
using namespace sorbel;

namespace {

// Shared by the fixture and by views that know nothing of it. It outlives each test, so the
// fixture's constructor clears it.
std::string heard;

/// Notes by its name what happens to it.
class Noted : public Described<Noted, ContainerView> {
public:
    using Described::Described;

    // Notes the name before the base class ticks the children, so a parent stands before them in
    // the string. It is also noted when the base class then does nothing, as for a view that isn't
    // tickable or is disposed of.
    void onTick(std::uint32_t deltaMs) override {
        heard += name();
        if (whenTicked)
            whenTicked();
        ContainerView::onTick(deltaMs);
    }
    // Runs before the children are ticked, and may change the tree or throw. Empty unless a test
    // sets it.
    std::function<void()> whenTicked;

protected:
    void onInitialize() override { heard += "init " + name() + ";"; }
};

class ViewTest : public GameFixture {
protected:
    ViewTest() { heard.clear(); }

    // Unless initialization is by hand, this already writes "init" and the name to the string, so
    // many tests clear it after building their tree.
    std::shared_ptr<Noted> add(const char* name, View& parent) {
        auto view = create<Noted>(name);
        parent.addChildView(view);
        return view;
    }
    // Reads the display container and not the child views, so elements that belong to no view are
    // listed as well.
    static std::vector<std::string> elementNames(const View& view) {
        std::vector<std::string> names;
        const auto container = view.elementAsContainer();
        for (int index = 0; index < container->numChildren(); ++index)
            names.push_back(container->getChildElementAt(index)->name());
        return names;
    }
    // Marks each error as handled, so that a failure a test expects is counted and goes no
    // further.
    void countErrors() {
        Loop::current().uncaughtError.add([this](UncaughtError& error) {
            ++errors;
            error.isHandled = true;
        });
    }
    static Callback<void()> note(std::string text) {
        return [text] { heard += text + ";"; };
    }

    int errors = 0;
};

using Names = std::vector<std::string>;

} // namespace

TEST_F(ViewTest, TakesEffectInOrderOnceInitialized) {
    initializeByHand();
    const auto view = create<Noted>("v");
    // The element can be changed before initialization, and the new position has to survive it.
    view->element()->setX(7);
    view->setName("v");
    view->callWhenInitialized(note("called"));
    // Kept in a variable because the same callback has to be passed again to take the call back.
    const auto cancelled = note("cancelled");
    view->callWhenInitialized(cancelled);
    view->removeCallWhenInitialized(cancelled);
    view->bindEvent("Late", [&](IDataEvent& event) {
        EXPECT_EQ(event.get<View>("targetView"), view);
        heard += "late;";
    });
    view->bindEvent(ViewEvents::ADDED, [] { heard += "added;"; });
    // Triggered before the view is initialized or has a parent, so the event must be kept. It
    // comes last, after the view was added and the waiting call was made.
    view->triggerEvent("Late");
    root().addChildView(view);
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(view->isInitialized());

    view->initialize();
    EXPECT_EQ(heard, "init v;added;called;late;");
    EXPECT_TRUE(view->isReady());
    EXPECT_EQ(view->element()->x(), 7);
    EXPECT_TRUE(view->element()->parent()->equals(*root().element()));

    // A second initialize() does nothing, while a call registered now runs at once.
    view->initialize();
    view->callWhenInitialized(note("now"));
    EXPECT_EQ(heard, "init v;added;called;late;now;");
}

TEST_F(ViewTest, TellsThoseWhoWaitThatItFailed) {
    initializeByHand();
    const auto view = create<Noted>("view");
    view->callWhenInitialized(note("initialized"), note("failed"));
    const auto cancelled = note("cancelled");
    view->callWhenInitialized(cancelled, cancelled);
    // One removal drops the callback from both roles, for success and for failure.
    view->removeCallWhenInitialized(cancelled);
    view->dispose();
    EXPECT_EQ(heard, "failed;");
    // The view has already failed, so the callback runs immediately.
    view->callWhenFailed(note("late"));
    EXPECT_EQ(heard, "failed;late;");

    heard.clear();
    const auto whole = create<ContainerView>();
    whole->callWhenFailed(note("failed"));
    whole->initialize();
    whole->callWhenFailed(note("failed"));
    // Ending after a successful initialization is no failure, so neither callback runs.
    whole->dispose();
    EXPECT_EQ(heard, "");
}

TEST_F(ViewTest, TellsAllWhoWaitWhenTheFirstOfThemEndsIt) {
    initializeByHand();
    const auto view = create<ContainerView>();
    // Its success callback has already run, so its failure callback must not. The two behind it
    // haven't been told anything yet, and as the view is gone by then, they hear of the failure
    // instead.
    view->callWhenInitialized([&] { view->dispose(); }, note("not the first"));
    view->callWhenInitialized(note("initialized"), note("failed"));
    view->callWhenInitialized(note("initialized"), note("failed"));
    view->initialize();
    EXPECT_EQ(heard, "failed;failed;");
}

/// Tells what it does while it is filled.
class Talkative : public Described<Talkative, ContainerView> {
protected:
    void onInitialize() override { triggerNodeEvent("enter", "lobby"); }
};

TEST_F(ViewTest, IsHeardFromTheStartWhereverItComesFrom) {
    root().bindEvent(ViewEvents::NODE, [](IDataEvent& event) { heard += event.get("eventName").text() + ";"; });
    const auto parent = create<ContainerView>();
    // The child is initialized right here and triggers its event with no root above it. The event
    // is kept until the parent joins the tree, and isn't repeated when the parent leaves and
    // returns.
    parent->addChildView(create<Talkative>());
    EXPECT_EQ(heard, "");
    root().addChildView(parent);
    EXPECT_EQ(heard, "enter;");
    parent->removeFromParentView();
    root().addChildView(parent);
    EXPECT_EQ(heard, "enter;");

    initializeByHand();
    const auto late = create<Talkative>();
    parent->addChildView(late);
    // Here the parent is already in the tree, so the event reaches the root straight from
    // initialization.
    late->initialize();
    EXPECT_EQ(heard, "enter;enter;");
}

TEST_F(ViewTest, IsHeardOfWhatItTriggersOnItsWayIntoTheTree) {
    root().bindEvent("Ready", [] { heard += "root;"; });
    const auto parent = create<ContainerView>();
    const auto view = create<ContainerView>();
    // One event is triggered without a parent and one below a parent that is itself outside the
    // tree. Both wait for the root.
    view->triggerEvent("Ready");
    parent->addChildView(view);
    view->triggerEvent("Ready");
    EXPECT_EQ(heard, "");
    root().addChildView(parent);
    EXPECT_EQ(heard, "root;root;");

    // Who hears it already isn't told again.
    const auto other = create<ContainerView>();
    other->bindEvent("Ready", [] { heard += "own;"; });
    other->triggerEvent("Ready");
    root().addChildView(other);
    EXPECT_EQ(heard, "root;root;own;");
}

TEST_F(ViewTest, StaysInTheTreeWhenItMovedBeforeItsInitialisation) {
    root().bindEvent(ViewEvents::ADDED, [] { heard += "added;"; });
    root().bindEvent(ViewEvents::REMOVED, [] { heard += "removed;"; });
    const auto parent = create<ContainerView>();
    initializeByHand();
    const auto view = create<ContainerView>();
    parent->addChildView(view);
    // Moves the view while it is still uninitialized. Its former parent must not matter any more:
    // the root hears of one arrival and no removal.
    root().addChildView(view);
    view->initialize();
    EXPECT_EQ(heard, "added;");
}

TEST_F(ViewTest, PlacesElementsInTheOrderOfTheChildren) {
    initializeByHand();
    const auto parent = create<ContainerView>("parent");
    const auto late = add("late", *parent);
    const auto low = add("low", *parent);
    const auto top = add("top", *parent);
    // Adding a child that is already there moves it, so the order becomes low, late, top.
    parent->addChildView(low, 0);
    top->initialize();
    low->initialize();
    const auto container = DisplayGlobalContext::elementFactory().createDisplayElementContainer();
    const auto art = DisplayGlobalContext::elementFactory().createDisplayElement();
    for (const auto& view : {late, low, top})
        view->element()->setName(view->name());
    art->setName("art");
    container->addChild(*art);
    // The new container brings an element of its own. The children's elements go before it, so art
    // stays last in the list throughout.
    parent->setElement(container);
    parent->initialize();
    EXPECT_EQ(elementNames(*parent), (Names{"low", "top", "art"}));

    // The last child to be initialized goes to its place among the children, between low and top,
    // and not to the end.
    late->initialize();
    late->element()->setName("late");
    EXPECT_EQ(elementNames(*parent), (Names{"low", "late", "top", "art"}));
    EXPECT_EQ(parent->getChildDisplayObjectIndex(*top), 2);
    // A view isn't its own child, so the index is -1.
    EXPECT_EQ(parent->getChildDisplayObjectIndex(*parent), -1);

    top->removeFromParentView();
    EXPECT_EQ(elementNames(*parent), (Names{"low", "late", "art"}));
    EXPECT_FALSE(top->parentView());
}

TEST_F(ViewTest, FindsViewsLevelByLevel) {
    const auto parent = add("parent", root());
    const auto first = add("first", *parent);
    const auto deep = add("twin", *first);
    const auto near = add("twin", *parent);
    // The search by name starts with the view itself. It then goes level by level, so the twin
    // directly below wins over the one inside first, although first was added earlier.
    EXPECT_EQ(parent->getChildViewByName("parent"), parent);
    EXPECT_EQ(parent->getChildViewByName("twin"), near);
    EXPECT_EQ(root().getChildViewByName("twin", Search::children), nullptr);
    EXPECT_EQ(root().findChildViewByDisplayElement(*deep->element()), deep);
    // In the same order by level, and without the parent, although that is a Noted too.
    EXPECT_EQ(parent->getChildViewsByClass<Noted>(), (std::vector{first, near, deep}));
    EXPECT_TRUE(parent->getChildViewsByClass<MainRootView>().empty());
}

TEST_F(ViewTest, TicksFromTheTopAndOnceWhateverChildrenDo) {
    const auto parent = add("p", root());
    std::vector<std::shared_ptr<Noted>> children;
    for (const char* name : {"0", "1", "2", "3", "4"})
        children.push_back(add(name, *parent));
    heard.clear();
    // Children tick from the last to the first. 4 and 3 have ticked when 3 removes all but 1 and
    // puts 4 back. 2 and 0 are then skipped, 4 isn't ticked again and 1 still has its turn, which
    // gives "p431".
    children[3]->whenTicked = [&] {
        for (const int gone : {0, 2, 3, 4})
            children[gone]->removeFromParentView();
        parent->addChildView(children[4]);
    };
    parent->onTick(10);
    EXPECT_EQ(heard, "p431");

    heard.clear();
    parent->setShouldTickChildren(false);
    parent->onTick(10);
    parent->setTickable(false);
    parent->setShouldTickChildren(true);
    root().onTick(10);
    // The first p comes from a tick that leaves out the children. The second comes from the parent
    // that isn't tickable: its override notes the name, but the base class goes no further.
    EXPECT_EQ(heard, "pp");
}

TEST_F(ViewTest, TicksTheOthersWhenOneFails) {
    const auto parent = add("p", root());
    add("1", *parent);
    add("2", *parent)->whenTicked = [] { throw std::runtime_error("no"); };
    heard.clear();
    countErrors();
    root().onTick(10);
    // 2 ticks first and throws after noting its name. 1 must still get its tick.
    EXPECT_EQ(heard, "p21");
    EXPECT_EQ(errors, 1);
}

TEST_F(ViewTest, GivesTheOthersTheirSizeAndTheirEndWhenOneFails) {
    class Faulty : public Described<Faulty, ContainerView> {
    public:
        void onStageResize() override { throw std::runtime_error("no size"); }
        void dispose() override { throw std::runtime_error("no end"); }
    };
    const auto parent = add("p", root());
    const auto first = add("1", *parent);
    const auto faulty = create<Faulty>();
    // Has to come before the faulty view is added: two errors are expected after a single explicit
    // resize, so one is raised while the tree is being built.
    countErrors();
    parent->addChildView(faulty);
    const auto last = add("2", *parent);
    parent->element()->setX(30);
    parent->onStageResize();
    // Moving the parent by 30 shifts what its children see by -30. Both the child before the
    // faulty one and the child after it must have got the new value.
    EXPECT_EQ(first->viewport().x, root().viewport().x - 30);
    EXPECT_EQ(last->viewport().x, root().viewport().x - 30);
    EXPECT_EQ(errors, 2);
    parent->dispose();
    EXPECT_TRUE(first->isDisposed());
    EXPECT_TRUE(last->isDisposed());
    EXPECT_EQ(errors, 3);
}

TEST_F(ViewTest, TicksWhatPlaysInItUntilItEnds) {
    struct Part : ITickHandler {
        void onTick(std::uint32_t) override {
            heard += name;
            if (view)
                view->dispose();
        }
        std::string name;
        View* view = nullptr;
    };
    const auto view = add("v", root());
    const auto last = std::make_shared<Part>();
    // These two are handed over as plain objects, so they have to outlive the view's use of them.
    // The other handler is shared.
    Part first, never;
    first.name = "1";
    last->name = "2";
    never.name = "3";
    view->addTickHandler(first);
    view->addTickHandler(last);
    view->addTickHandler(never);
    view->setTickable(false);
    heard.clear();
    root().onTick(10);
    view->setTickable(true);
    last->view = view.get();
    root().onTick(10);
    root().onTick(10);
    // The first tick gives just "v", as the view isn't tickable. The second gives "v12", where 2
    // disposes of the view before 3 gets its turn. The third reaches nothing.
    EXPECT_EQ(heard, "vv12");
    // The view has let go of the shared handler, so the test's pointer is the last one.
    EXPECT_EQ(last.use_count(), 1);
}

TEST_F(ViewTest, TicksNothingBeforeItsInitialisation) {
    const auto ready = add("ready", root());
    initializeByHand();
    const auto late = add("late", root());
    // Puts an initialized view below one that isn't. The tick stops at the uninitialized parent,
    // so neither is heard.
    late->addChildView(ready);
    heard.clear();
    root().onTick(10);
    EXPECT_EQ(heard, "");

    late->initialize();
    heard.clear();
    root().onTick(10);
    EXPECT_EQ(heard, "lateready");
}

TEST_F(ViewTest, SeesTheScreenFromItsOwnPlace) {
    const auto parent = add("parent", root());
    const auto child = add("child", *parent);
    EXPECT_EQ(child->viewport(), (Rect{-256, -192, 512, 384}));
    parent->element()->setX(100);
    child->element()->setY(10);
    parent->onStageResize();
    // Each offset on the way down is subtracted: -256 - 100 = -356 across and -192 - 10 = -202
    // down. The size stays as it is.
    EXPECT_EQ(child->viewport(), (Rect{-356, -202, 512, 384}));
}

TEST_F(ViewTest, LeavesTheTreeWholeWhenDisposedOf) {
    std::string removed;
    root().bindEvent(ViewEvents::REMOVED,
                     [&](IDataEvent& event) { removed += event.get<View>("targetView")->name() + ";"; });
    int disposed = 0;
    // The signal is static and tells of every view, so the count of 2 is the view and its child,
    // once each.
    View::signalViewDisposed.add(bound(game.get(), [&] { ++disposed; }));
    auto view = add("view", root());
    const std::weak_ptr<View> child = add("child", *view);
    const auto element = view->element();
    // Calls dispose() again from within the first dispose(). The removal must still be told once,
    // and for the view alone, not for its child.
    view->bindEvent(ViewEvents::REMOVED, [&] { view->dispose(); });
    view->dispose();
    EXPECT_EQ(removed, "view;");
    EXPECT_EQ(disposed, 2);
    // The tree held the last reference to the child, so it must be freed and not just disposed of.
    EXPECT_TRUE(child.expired());
    EXPECT_TRUE(element->isDisposed());
}

TEST_F(ViewTest, IgnoresEveryCallOnceDisposedOf) {
    const auto view = add("view", root());
    view->dispose();
    heard.clear();
    view->dispose();
    view->initialize();
    view->bindEvent("Any", [] { heard += "any;"; });
    view->triggerEvent("Any");
    view->callWhenInitialized(note("called"));
    view->addChildView(create<View>());
    root().addChildView(view);
    EXPECT_EQ(view->parentView(), nullptr);
    view->show();
    view->onTick(10);
    view->onStageResize();
    view->element()->setX(1);
    EXPECT_EQ(view->numChildViews(), 0);
    EXPECT_FALSE(view->isInitialized());
    // Comes from the direct onTick() call, where the override notes its name before the base class
    // ignores the tick. Everything else left no trace.
    EXPECT_EQ(heard, "view");
}

TEST_F(ViewTest, MayBeDisposedOfByItsOwnEventTickOrTween) {
    // Weak, because the views must be freed in the end. The block below drops the strong
    // references, so after it each view depends on the tree and on whatever is running it.
    std::weak_ptr<View> gone[3];
    {
        const auto byEvent = add("a", root());
        byEvent->bindEvent("Go", bound<&View::dispose>(byEvent.get()));
        byEvent->bindEvent("Go", bound(byEvent.get(), [] { heard += "no more"; }));
        const auto byTick = add("b", root());
        byTick->whenTicked = bound(byTick.get(), [view = byTick.get()] { view->dispose(); }).function;
        const auto byTween = add("c", root());
        Tween::to(byTween->element(), 0.01, {{"x", 5}}, {.onComplete = bound<&View::dispose>(byTween.get())});
        gone[0] = byEvent;
        gone[1] = byTick;
        gone[2] = byTween;
    }
    heard.clear();
    // The temporary from lock() keeps the view alive until the call returns. The first handler
    // disposes of it, so the second one must not run.
    gone[0].lock()->triggerEvent("Go");
    EXPECT_EQ(heard, "");
    advance(100);
    for (const auto& view : gone)
        EXPECT_TRUE(view.expired());
}
