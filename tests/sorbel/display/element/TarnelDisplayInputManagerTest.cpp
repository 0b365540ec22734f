/*
 * Checks which calls a TarnelDisplayInputManager makes for simulated mouse input. The fixture
 * builds a button of two halves, sets up the DisplayGlobalContext and then creates the manager,
 * which it disposes of again before the context is torn down. Tests enable handler interfaces with
 * enable, send the mouse somewhere with mouse and take the calls out with heard, which empties the
 * list, so each check sees what came since the one before.
 */
#include "sorbel/display/element/TarnelDisplayInputManager.h"

#include "platform/display/Rectangle.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/TestWindow.h"
#include "sorbel/display/element/TarnelDisplayElement.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::MouseEvent;
using platform::TouchPhase;
using testing::ElementsAre;

namespace {

// Notes each call in heard. It implements no IVitrelTouchHandler, so enabling that one must have
// no effect.
class MouseHandler : public platform::Described<MouseHandler, platform::Object, IPressHandler, IClickHandler,
                                                IRollHandler, IDragHandler, IMouseOverOutHandler> {
public:
    void onPressStart() override { heard.push_back("press"); }
    void onPressEnd() override { heard.push_back("release"); }
    void onPressGivenUp() override { heard.push_back("given up"); }
    void onClick() override { heard.push_back("click"); }
    void onRollOver() override { heard.push_back("roll over"); }
    void onRollOut() override { heard.push_back("roll out"); }
    void onDragStart() override { heard.push_back("start"); }
    void onDragMove() override { heard.push_back("move"); }
    void onDragEnd() override { heard.push_back("end"); }
    void onMouseOver(MouseEvent&) override { heard.push_back("over"); }
    void onMouseOut(MouseEvent&) override { heard.push_back("out"); }

    std::vector<std::string> heard;
};

/// A button from (100, 100) to (200, 200), of two halves.
class MouseInputTest : public testing::Test, public IStageResizeHandler {
protected:
    MouseInputTest() {
        for (const double x : {0, 50}) {
            const auto half = create<platform::Rectangle>(50, 100);
            half->setX(x);
            node->addChild(half);
        }
        node->setPosition(100, 100);
        window.native->addChild(node);
        DisplayGlobalContext::setup(nullptr, nullptr, create<ScreenManager>(window.native, *this, platform::Point{}));
        input = std::static_pointer_cast<TarnelDisplayInputManager>(
            TarnelDisplayInputManagerFactory().createDisplayInputManager(*handler,
                                                                         *create<TarnelDisplayElement>(node)));
    }
    // The last test disposes of input itself, so a second dispose has to be harmless.
    ~MouseInputTest() override {
        input->dispose();
        DisplayGlobalContext::tearDown();
    }
    void onStageResize() override {}

    template <class... Contracts>
    void enable() {
        (contract().template enableInputHandler<Contracts>(), ...);
    }
    // The enabling methods are called through the interface, while tests of the class's own
    // methods use input.
    IDisplayInputManager& contract() { return *input; }
    // Lets a frame pass after each event, so the calls it causes have been made by the time a test
    // looks.
    void mouse(TouchPhase phase, double x, double y) {
        platform::simulated::mouse(phase, {x, y});
        window.nextFrame();
    }
    std::vector<std::string> heard() { return std::exchange(handler->heard, {}); }

    TestWindow window{300, 250};
    std::shared_ptr<platform::Sprite> node = create<platform::Sprite>();
    std::shared_ptr<MouseHandler> handler = create<MouseHandler>();
    std::shared_ptr<TarnelDisplayInputManager> input;
};

} // namespace

TEST_F(MouseInputTest, ClicksWhenTheMouseStayedNearAndWasQuick) {
    enable<IClickHandler>();
    // Sends the events itself instead of using mouse, to set the time between press and release.
    // With nothing but the click handler enabled, the number of calls is the number of clicks.
    const auto press = [&](double x, double y, double ms) {
        platform::simulated::mouse(TouchPhase::began, {140, 120});
        window.loop.advance(ms);
        platform::simulated::mouse(TouchPhase::ended, {x, y});
        window.loop.advance(1);
        return heard().size();
    };
    // The limit is a distance in a straight line: 12 across and 16 down make 20 and still click,
    // while 13 and 16 make about 20.6 and don't. Both points are on the button, so leaving it
    // isn't the reason. In time, 900 ms is quick enough and 1100 ms isn't.
    EXPECT_EQ(press(152, 136, 900), 1u);
    EXPECT_EQ(press(153, 136, 900), 0u);
    EXPECT_EQ(press(140, 120, 1100), 0u);
}

TEST_F(MouseInputTest, TellsOfWhatIsEnabledOnly) {
    enable<IPressHandler, IRollHandler, IMouseOverOutHandler>();
    mouse(TouchPhase::hover, 110, 110);
    mouse(TouchPhase::hover, 160, 110);
    // Going from the left half to the right one at x = 150 gives out and over for the halves, but
    // no roll, as the mouse stays on the button.
    EXPECT_THAT(heard(), ElementsAre("roll over", "over", "out", "over"));
    contract().disableInputHandler<IMouseOverOutHandler>();
    mouse(TouchPhase::began, 160, 110);
    mouse(TouchPhase::ended, 10, 10);
    // Letting go outside of the button is heard as a roll out; neither release nor given up
    // follows.
    EXPECT_THAT(heard(), ElementsAre("press", "roll out"));
    enable<IVitrelTouchHandler>();
    EXPECT_FALSE(contract().isInputHandlerEnabled<IVitrelTouchHandler>());
}

TEST_F(MouseInputTest, DragsWhereverTheMouseGoes) {
    enable<IDragHandler>();
    mouse(TouchPhase::began, 110, 110);
    // The drag has started on the button and goes on at (10, 10), far outside of it, where the end
    // is heard, too.
    mouse(TouchPhase::moved, 10, 10);
    mouse(TouchPhase::ended, 10, 10);
    EXPECT_THAT(heard(), ElementsAre("start", "move", "end"));
    mouse(TouchPhase::hover, 110, 110);
    mouse(TouchPhase::began, 110, 110);
    // Let go outside of the window, where nobody heard it.
    mouse(TouchPhase::hover, 10, 10);
    EXPECT_THAT(heard(), ElementsAre("start", "end"));
}

TEST_F(MouseInputTest, KeepsTheMouseFromWhatIsAboveAndBelow) {
    int clicks = 0;
    window.native->addEventListener(MouseEvent::click, [&] { ++clicks; });
    const auto click = [&] {
        mouse(TouchPhase::began, 110, 110);
        mouse(TouchPhase::ended, 110, 110);
        return std::exchange(clicks, 0);
    };
    int below = 0;
    node->childAt(0)->addEventListener(MouseEvent::click, [&] { ++below; });
    EXPECT_EQ(click(), 1);
    // Stops the click on its way up to the window's listener. The half below still hears it, which
    // is why below goes on to 2.
    input->blockClickThrough();
    EXPECT_EQ(click(), 0);
    EXPECT_EQ(below, 2);
    // Now the half is left out as well: below stays at 2, and the window still hears nothing.
    input->setMouseChildren(false);
    EXPECT_EQ(click(), 0);
    EXPECT_EQ(below, 2);
    // Disposing lifts the block, and the window hears clicks again.
    input->dispose();
    EXPECT_EQ(click(), 1);
}
