/*
 * Checks how layout components place and size a view inside the visible rectangle of its parent
 * screen and, on very long screens, within the window. The fixture puts a panel in a screen whose
 * visible area starts at -100. The tests trigger layout through onStageResize() and then read the
 * panel's position and viewport.
 */
#include "sorbel/display/widget/LayoutComponents.h"

#include "sorbel/display/widget/WidgetFixture.h"

using namespace sorbel;
using platform::create;
using platform::NativeStage;
using platform::record;
using platform::Rect;

class LayoutComponentsTest : public WidgetFixture {
protected:
    LayoutComponentsTest() {
        startLayout("<container name='panel' width='80' height='200'/>"
                    "<container name='screen'><children><child reference='panel' name='panel'>"
                    "<transform a='1' b='0' c='0' d='0.5' x='0' y='0'/></child></children></container>");
        screen = create<UIContainerView>(build("screen"));
        view = create<View>(screen->element()->getChildElementByName("panel"));
        screen->addChildView(view);
        screen->setViewport({-100, 0, 1024, 768});
        const auto stage = create<NativeStage>(1024, 768, NativeStage::Visibility::headless);
        window = create<ScreenManager>(stage, *screen, platform::Point{});
        DisplayGlobalContext::setup(nullptr, nullptr, window);
        window->setViewport(screen->viewport());
    }

    std::shared_ptr<UIContainerView> screen;
    std::shared_ptr<View> view;
    std::shared_ptr<ScreenManager> window;
};

TEST_F(LayoutComponentsTest, AlignsTheAxesThatAreNamed) {
    view->components().addComponent(
        create<AlignmentByRegistrationComponent>(*view, *record({{"layoutHAlignment", 0.5}})));
    view->element()->setY(20);
    screen->onStageResize();
    // The middle is -100 + 0.5 * 1024 = 412. No vertical alignment is named, so y stays 20. The
    // viewport is the screen's, moved into the panel's coordinates: -100 - 412 = -512.
    EXPECT_EQ(view->element()->x(), 412);
    EXPECT_EQ(view->element()->y(), 20);
    EXPECT_EQ(view->viewport(), (Rect{-512, -20, 1024, 768}));
}

TEST_F(LayoutComponentsTest, AllocatesAShareOrTheDesignedSize) {
    view->components().addComponent(
        create<PercentageSizeAllocationComponent>(*view, *record({{"widthAllocation", 0.25}})));
    screen->onStageResize();
    // A quarter of 1024 is 256. The height has no share, so it is the designed 200 times the
    // panel's scale of 0.5.
    EXPECT_EQ(view->viewport(), (Rect{-100, 0, 256, 100}));
}

TEST_F(LayoutComponentsTest, KeepsClearOfTheNotchOfALongScreen) {
    struct Case {
        double screenWidth;
        Rect room;
        double left, right;
    };
    const auto alignment = [&](double share) {
        // Runs a temporary component directly, so none stays on the view to compete with the next
        // share.
        AlignmentByRegistrationComponent(*view, *record({{"layoutHAlignment", share}})).onStageResize();
        return view->element()->x();
    };
    const Rect flatPanel{0, 0, 400, 100};
    // Of these windows only 832 by 384 is long enough for the inset of 31, which also comes off
    // the right: 832 - 31 = 801. A room of 400 by 100 gets none, even in that window.
    for (const auto& [width, room, left, right] :
         {Case{512, {0, 0, 512, 384}, 0, 512}, Case{768, {0, 0, 768, 384}, 0, 768},
          Case{832, {0, 0, 832, 384}, 31, 801}, Case{512, flatPanel, 0, 400}, Case{832, flatPanel, 0, 400}}) {
        window->setViewport({0, 0, width, 384});
        screen->setViewport(room);
        EXPECT_EQ(alignment(0), left) << width;
        EXPECT_EQ(alignment(1), right) << width;
    }
}
