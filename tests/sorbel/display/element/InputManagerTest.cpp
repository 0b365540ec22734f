/*
 * Drives a VitrelDisplayInputManager with simulated touches and checks what its handler hears. The
 * fixture puts a rectangle into a sprite in a TestWindow, and the Button that receives the calls
 * also holds the manager, so it can dispose of it from within a handler. A test enables handler
 * interfaces, sends touches through window.touch and compares the whole list in heard, order
 * included. As heard grows until it is cleared, a second round in the same test has to start with
 * a clear.
 */
#include "platform/display/Gesture.h"
#include "platform/display/Rectangle.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/TestWindow.h"
#include "sorbel/display/element/DisplayElementProxy.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::TouchPhase;
using testing::ElementsAre;

namespace {

// Writes a word into heard for each call it gets. It implements no IRollHandler, which the test of
// unheard input relies on.
class Button : public platform::Described<Button, platform::Object, IPressHandler, IClickHandler, IVitrelTouchHandler,
                                          IVitrelClickHandler> {
public:
    void onPressStart() override { heard.push_back("start"); }
    void onPressGivenUp() override { heard.push_back("given up"); }
    void onPressEnd() override {
        heard.push_back("end");
        if (isClosedByPress)
            input->dispose();
    }
    void onClick() override { heard.push_back("click"); }
    void onTouch(platform::TouchEvent&) override { heard.push_back("touch"); }
    void onClickWithTouchEvent(platform::TouchEvent&) override { heard.push_back("touch click"); }

    std::vector<std::string> heard;
    // Makes onPressEnd dispose of input, so that the manager goes away in the middle of its own
    // delivery.
    bool isClosedByPress = false;
    std::shared_ptr<IDisplayInputManager> input;
};

/// A button over an element from (100, 100) to (140, 120), as a layout builds it.
class InputManagerTest : public testing::Test {
protected:
    InputManagerTest() {
        node->addChild(face);
        node->setPosition(100, 100);
        window.root->addChild(node);
        window.root->setDecoration(true);
        button->input =
            VitrelDisplayInputManagerFactory().createDisplayInputManager(*button, *create<VitrelDisplayElement>(node));
    }

    void enablePressAndClick() {
        button->input->enableInputHandler<IPressHandler>();
        button->input->enableInputHandler<IClickHandler>();
    }

    TestWindow window{300, 200};
    std::shared_ptr<platform::Sprite> node = create<platform::Sprite>();
    std::shared_ptr<platform::Node> face = create<platform::Rectangle>(40, 20);
    std::shared_ptr<Button> button = create<Button>();
};

} // namespace

TEST_F(InputManagerTest, ClicksUnlessTheTouchWentTooFar) {
    enablePressAndClick();
    window.touch(TouchPhase::began, 110, 110);
    // The element ends at x = 140, so 190 is 50 beyond it and still counts as pressed. The 190.5
    // in the second round is half a pixel too far.
    window.touch(TouchPhase::moved, 190, 110);
    window.touch(TouchPhase::ended, 190, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "end", "click"));

    button->heard.clear();
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::moved, 190.5, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "given up"));
    // Coming back over the button doesn't revive a press that was given up: no second start, end
    // or click follows.
    window.touch(TouchPhase::moved, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "given up"));
}

TEST_F(InputManagerTest, DeliversOnlyWhatIsEnabledInAFixedOrder) {
    button->input->enableInputHandler<IVitrelClickHandler>();
    button->input->enableInputHandler<IVitrelTouchHandler>();
    enablePressAndClick();
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    // The order is that of the delivery, not of the enabling: IVitrelClickHandler was enabled
    // first, yet its call comes last. Touch is heard twice, once for each phase, and each time
    // before the press call that belongs to it.
    EXPECT_THAT(button->heard, ElementsAre("touch", "start", "touch", "end", "click", "touch click"));

    button->heard.clear();
    button->input->disableInputHandler<IVitrelTouchHandler>();
    button->input->disableInputHandler<IVitrelClickHandler>();
    button->input->disableInputHandler<IPressHandler>();
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("click"));
}

// Asking for a handler that the target doesn't implement is ignored without an error and leaves it
// disabled. With nothing enabled, node gets no touch listener, neither from the fixture's manager
// nor from the one made for deaf.
TEST_F(InputManagerTest, IgnoresInputThatNobodyCanHear) {
    button->input->enableInputHandler<IRollHandler>();
    EXPECT_FALSE(button->input->isInputHandlerEnabled<IRollHandler>());
    const auto deaf = create<platform::Record>();
    const auto input = create<VitrelDisplayInputManager>(*deaf, node);
    static_cast<IDisplayInputManager&>(*input).enableInputHandler<IClickHandler>();
    EXPECT_FALSE(static_cast<IDisplayInputManager&>(*input).isInputHandlerEnabled<IClickHandler>());
    EXPECT_FALSE(node->hasEventListener(platform::TouchEvent::touch));
}

TEST_F(InputManagerTest, GivesUpWhenItIsDraggedWithAList) {
    const auto pan = create<platform::PanGesture>(window.root, &platform::Point::y);
    enablePressAndClick();
    window.touch(TouchPhase::began, 110, 110);
    // The gesture follows y. A move of 4 down and 15 across leaves the press alone, and 10 down,
    // to y = 120, gives it up.
    window.touch(TouchPhase::moved, 110, 114);
    window.touch(TouchPhase::moved, 125, 114);
    EXPECT_THAT(button->heard, ElementsAre("start")) << "a finger that slips across the list still taps";
    window.touch(TouchPhase::moved, 110, 120);
    EXPECT_THAT(button->heard, ElementsAre("start", "given up"));
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "given up"));

    button->heard.clear();
    window.touch(TouchPhase::began, 110, 110);
    // 160 is 20 beyond the edge, well within the 50 that the first test allows. Inside a list that
    // can be panned, the press ends sooner.
    window.touch(TouchPhase::moved, 160, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "given up")) << "a finger that is swiped across doesn't";
    window.touch(TouchPhase::ended, 160, 110);
}

TEST_F(InputManagerTest, TakesTouchesOnAllThatItShowsWhileSomebodyHearsThem) {
    const auto ground = create<platform::Rectangle>(300, 200);
    ground->setDecoration(false);
    window.root->addChildAt(ground, 0);
    const auto hit = [&](double x) { return window.root->hitTest({x, 110}); };
    EXPECT_EQ(hit(110), ground.get());
    enablePressAndClick();
    EXPECT_EQ(hit(110), face.get());
    // What comes into a part of the button later is touched, too.
    const auto place = create<platform::Sprite>();
    const auto icon = create<platform::Rectangle>(20, 20);
    // Puts the icon at 140 to 160 in the window, right beside face, so a hit at 150 can't come
    // from the older part of the button.
    place->setX(40);
    node->addChild(place);
    EXPECT_EQ(hit(150), ground.get());
    place->addChild(icon);
    EXPECT_EQ(hit(150), icon.get());

    // One enabled handler is enough to keep the touches. They fall through to the ground when
    // touchable is off, and also when the last handler is disabled, even though touchable is on
    // again by then.
    button->input->disableInputHandler<IClickHandler>();
    EXPECT_EQ(hit(110), face.get());
    button->input->setTouchable(false);
    EXPECT_EQ(hit(110), ground.get());
    button->input->setTouchable(true);
    button->input->disableInputHandler<IPressHandler>();
    EXPECT_EQ(hit(110), ground.get());
}

// The end of a press is told before the click, so disposing in onPressEnd must also drop the click
// of the same touch. Enabling a handler afterwards doesn't bring the manager back to life.
TEST_F(InputManagerTest, MayBeDisposedOfByItsHandler) {
    enablePressAndClick();
    button->isClosedByPress = true;
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "end"));
    button->input->enableInputHandler<IClickHandler>();
    EXPECT_FALSE(button->input->isTouchable());
}

TEST_F(InputManagerTest, NeedsARealElement) {
    EXPECT_THROW(VitrelDisplayInputManagerFactory().createDisplayInputManager(*button, *create<DisplayElementProxy>()),
                 platform::Error);
}
