#include "sorbel/display/widget/LayoutComponents.h"

#include "sorbel/display/widget/WidgetFixture.h"

using namespace sorbel;
using platform::create;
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
    }

    std::shared_ptr<UIContainerView> screen;
    std::shared_ptr<View> view;
};

TEST_F(LayoutComponentsTest, AlignsTheAxesThatAreNamed) {
    view->components().addComponent(
        create<AlignmentByRegistrationComponent>(*view, *record({{"layoutHAlignment", 0.5}})));
    view->element()->setY(20);
    screen->onStageResize();
    EXPECT_EQ(view->element()->x(), 412);
    EXPECT_EQ(view->element()->y(), 20);
    EXPECT_EQ(view->viewport(), (Rect{-512, -20, 1024, 768}));
}

TEST_F(LayoutComponentsTest, AllocatesAShareOrTheDesignedSize) {
    view->components().addComponent(
        create<PercentageSizeAllocationComponent>(*view, *record({{"widthAllocation", 0.25}})));
    screen->onStageResize();
    EXPECT_EQ(view->viewport(), (Rect{-100, 0, 256, 100}));
}

TEST_F(LayoutComponentsTest, KeepsClearOfTheNotchOfALongScreen) {
    struct Case {
        double screenWidth;
        double left, right;
    };
    const auto alignment = [&](double share) {
        AlignmentByRegistrationComponent(*view, *record({{"layoutHAlignment", share}})).onStageResize();
        return view->element()->x();
    };
    for (const auto& [width, left, right] : {Case{512, 0, 512}, Case{768, 0, 768}, Case{832, 31, 801}}) {
        screen->setViewport({0, 0, width, 384});
        EXPECT_EQ(alignment(0), left) << width;
        EXPECT_EQ(alignment(1), right) << width;
    }
}
