/*
 * Checks how a screen deals with its layers, events and dialogs, and how places are converted
 * between nested elements. Screens and layers are created directly or added to the game's views,
 * and Clockwork layers count the ticks that reach them. That count shows which layers stand still
 * while a dialog is open.
 */
#include "sorbel/GameFixture.h"
#include "sorbel/display/view/ScreenUtils.h"
#include "sorbel/display/view/ViewEvents.h"

using namespace platform;
using namespace sorbel;

namespace {

class Clockwork : public Described<Clockwork, ScreenLayerView> {
public:
    using Described::Described;
    // Counts without calling the base class, so the number is exactly the ticks that were passed
    // on to this layer.
    void onTick(std::uint32_t) override { ++ticks; }
    int ticks = 0;
};

using ScreenViewTest = GameFixture;

} // namespace

TEST_F(ScreenViewTest, IsAnnouncedWhenAllItsLayersAreInitialized) {
    initializeByHand();
    std::vector<View*> announced;
    int screens = 0;
    View::signalViewConstructed.add(bound(game.get(), [&](View& view) {
        if (dynamic_cast<ScreenView*>(&view))
            ++screens;
        else
            announced.push_back(&view);
    }));
    const auto content = create<ScreenLayerView>();
    int heard = 0;
    // The layer has no screen yet when this is bound; the event that the screen triggers later
    // must still reach it.
    content->bindScreenEvent("Any", [&] { ++heard; });
    const auto screen = create<ScreenView>("screen", content);
    // Goes from the newest view to the oldest, counting an unsigned index down without passing
    // below zero. Before each step the screen must still be unannounced, so one layer left over is
    // enough to hold it back.
    for (std::size_t index = announced.size(); index-- > 0;) {
        EXPECT_EQ(screens, 0);
        announced[index]->initialize();
    }
    EXPECT_EQ(screens, 1);
    screen->initialize();
    screen->triggerEvent("Any");
    EXPECT_EQ(heard, 1);
}

TEST_F(ScreenViewTest, ALayerMayOutliveItsScreen) {
    const auto content = create<ScreenLayerView>();
    auto screen = create<ScreenView>("screen", content);
    const IEventHandler::Listener listener = [] {};
    content->bindScreenEvent("Any", listener);
    const std::weak_ptr<ScreenView> gone = screen;
    screen.reset();
    // The layer is still alive here, so this shows that it does not keep its screen alive.
    EXPECT_TRUE(gone.expired());
    // There is nothing to compare afterwards: it is enough that unbinding works once the screen is
    // gone.
    content->unbindScreenEvent("Any", listener);
}

TEST_F(ScreenViewTest, StandsStillBehindItsOwnDialog) {
    const auto content = create<Clockwork>();
    const auto screen = create<ScreenView>("screen", content);
    views().addScreen(screen);
    screen->onTick(16);
    screen->setPaused(true);

    const auto dialog = create<UIDialogView>();
    screen->dialogManager().openDialogInFront(dialog);
    screen->onTick(16);
    // While the dialog is open, a request to resume has no effect; the same request works after
    // the dialog has closed.
    screen->triggerEvent(ScreenViewEvents::RESUME);
    EXPECT_TRUE(screen->isPaused());
    dialog->close();
    screen->onTick(16);
    screen->triggerEvent(ScreenViewEvents::RESUME);
    EXPECT_FALSE(screen->isPaused());
    // Of three ticks two arrived. The one sent behind the dialog was held back, while being paused
    // does not by itself stop them.
    EXPECT_EQ(content->ticks, 2);
}

TEST_F(ScreenViewTest, PlacesItsControlsBelowADialogThatWasThereBefore) {
    views().dialogManager().openDialogInFront(create<UIDialogView>());
    const auto content = create<Clockwork>();
    const auto controls = create<Clockwork>();
    const auto screen = create<ScreenView>("screen", content, controls);
    views().addScreen(screen);
    views().enterScreen(screen);
    advance(2000);
    // The dialog that was open first holds the content still, yet the controls go on ticking.
    EXPECT_EQ(content->ticks, 0);
    EXPECT_EQ(controls->ticks, 1);
}

TEST_F(ScreenViewTest, ConvertsPlacesOfNestedElements) {
    const auto top = create<ContainerView>();
    const auto outer = create<ContainerView>();
    const auto inner = create<ContainerView>();
    top->addChildView(outer);
    outer->addChildView(inner);
    outer->element()->setX(100);
    outer->element()->setScale(2);
    inner->element()->setX(10);
    inner->element()->setY(20);
    EXPECT_EQ(ScreenUtils::localToGlobalCoords({5, 5}, *inner->element()), (Point{120, 30}));
    EXPECT_EQ(ScreenUtils::globalToLocalCoords({120, 30}, *inner->element()), (Point{10, 10}));
    // Scales multiply on the way up: 1 for inner times 2 for outer gives 2.
    EXPECT_EQ(ScreenUtils::localToGlobalScale({1, 1}, *inner->element()), (Point{2, 2}));
    // The width would fit 3 times and the height 6 times, and the smaller of the two counts.
    EXPECT_EQ(ScreenUtils::maximumScaleWithoutRunover(100, 50, 300, 300), 3);
}
