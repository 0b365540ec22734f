/*
 * Plays the same two dialogs on both display back ends in one window and compares the pictures
 * pixel by pixel. DialogWindow sets up the global display context with the factories of one back
 * end, puts a dialog stack on the matching display list, and takes everything down again at its
 * end. As that context is shared by the whole program, only one DialogWindow may exist at a time.
 * The dialogs are worked by simulated mouse clicks, each followed by enough time for their
 * movement to finish.
 */
#include "platform/display/SimulatedInput.h"
#include "platform/tween/RootTimeline.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/TestWindow.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/element/NodeElement.h"
#include "sorbel/display/element/TarnelDisplayElementFactory.h"
#include "sorbel/display/element/TarnelDisplayInputManager.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"
#include "sorbel/display/view/UIDialogViewManager.h"
#include "sorbel/game/DevErrorDialogView.h"

#include <gtest/gtest.h>

using namespace sorbel;
using platform::create;
using platform::TouchPhase;

namespace {

/// A stack of dialogs on one of the two display lists.
class DialogWindow : public IStageResizeHandler {
public:
    static constexpr int width = 600;
    static constexpr int height = 400;

    DialogWindow(TestWindow& window, platform::Container& displayList, std::shared_ptr<IDisplayElementFactory> elements,
                 std::shared_ptr<IDisplayInputManagerFactory> input)
        : window(window) {
        const auto screen = create<ScreenManager>(window.native, *this, platform::Point{0.5, 0.5});
        screen->setViewport({-width / 2, -height / 2, width, height});
        DisplayGlobalContext::setup(std::move(elements), std::move(input), screen);
        // Both this and the context must be in place before the stack is created, since views
        // announce themselves when constructed and would otherwise stay uninitialized.
        View::signalViewConstructed.add(initialize);
        stack = create<UIDialogViewManager>();
        const auto& root = dynamic_cast<const NodeElement&>(*stack->rootView()->element()).displayObject();
        // The viewport runs from -300 to 300 and from -200 to 200, so the stack's origin belongs
        // in the middle of the window.
        root->setPosition(width / 2, height / 2);
        displayList.addChild(root);
    }
    ~DialogWindow() override {
        // The stack goes first, while the context and the listener that its views were made with
        // are still there.
        stack->dispose();
        DisplayObjectDisposer::startDisposer();
        View::signalViewConstructed.remove(initialize);
        DisplayGlobalContext::tearDown();
    }

    /// Until the dialogs have come and gone, on the tween clock and on the player's.
    void settle() {
        constexpr int frames = 60;
        window.loop.advance(1000);
        auto& time = platform::RootTimeline::of(platform::TimeUnit::seconds);
        // Sixty small steps make up one second, as a player would show it, instead of one jump.
        for (int frame = 0; frame < frames; ++frame)
            time.advanceTo(time.time() + 1.0 / frames);
    }
    std::shared_ptr<platform::Bitmap> picture() {
        settle();
        window.nextFrame();
        return window.native->picture();
    }
    void click(double x, double y) {
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            platform::simulated::mouse(phase, {x, y});
            // Press and release each get a frame of their own, so that they arrive as two separate
            // events.
            window.nextFrame();
        }
        settle();
    }

    std::shared_ptr<UIDialogViewManager> stack;

    void onStageResize() override {}

private:
    platform::Callback<void(View&)> initialize = [](View& view) { view.initialize(); };
    TestWindow& window;
};

std::shared_ptr<platform::Bitmap> playDialogs(DialogWindow& window) {
    const auto first = create<DevErrorDialogView>("The first thing that went wrong");
    window.stack->openDialogInFront(first);
    window.stack->openDialogInFront(create<DevErrorDialogView>("The second one"));
    auto picture = window.picture();
    // This click lands on the dialog but beside its button, at (200, 200), and must close nothing.
    window.click(DialogWindow::width / 2 - 100, DialogWindow::height / 2);
    EXPECT_EQ(window.stack->numDialogs(), 2u);

    constexpr double closeX = DialogWindow::width / 2 + 224;
    constexpr double closeY = DialogWindow::height / 2 + 138;
    // The same place, (524, 338), serves for both clicks, because the dialogs lie exactly on top
    // of each other.
    window.click(closeX, closeY);
    EXPECT_EQ(window.stack->frontMostDialog(), first);
    window.click(closeX, closeY);
    EXPECT_EQ(window.stack->numDialogs(), 0u);
    // Nothing may be left on the display list, as the next back end draws into the same window.
    EXPECT_EQ(window.picture()->colorAt(closeX, closeY), 0u);
    return picture;
}

} // namespace

TEST(BackEndTest, ShowTheSameDialogs) {
    TestWindow window(DialogWindow::width, DialogWindow::height);
    const auto play = [&](platform::Container& displayList, auto elements, auto input) {
        // Lives only for this call: the context is torn down on return, before the other back end
        // sets up its own.
        DialogWindow dialogs(window, displayList, std::move(elements), std::move(input));
        return playDialogs(dialogs);
    };
    const auto gpu =
        play(*window.root, create<VitrelDisplayElementFactory>(), create<VitrelDisplayInputManagerFactory>());
    const auto classic =
        play(*window.native, create<TarnelDisplayElementFactory>(), create<TarnelDisplayInputManagerFactory>());
    int differences = 0;
    for (int y = 0; y < DialogWindow::height; ++y)
        for (int x = 0; x < DialogWindow::width; ++x)
            differences += classic->colorAt(x, y) != gpu->colorAt(x, y);
    EXPECT_EQ(differences, 0);
}
