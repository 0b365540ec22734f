#include "platform/display/Rectangle.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/TestWindow.h"
#include "sorbel/display/element/DisplayElementProxy.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::TouchPhase;
using testing::ElementsAre;

namespace {

class Button : public platform::Described<Button, platform::Object, IPressHandler, IClickHandler, IVitrelTouchHandler,
                                          IVitrelClickHandler> {
public:
    void onPressStart() override { heard.push_back("start"); }
    void onPressEnd() override {
        heard.push_back("end");
        if (isClosedByPress)
            input->dispose();
    }
    void onClick() override { heard.push_back("click"); }
    void onTouch(platform::TouchEvent&) override { heard.push_back("touch"); }
    void onClickWithTouchEvent(platform::TouchEvent&) override { heard.push_back("touch click"); }

    std::vector<std::string> heard;
    bool isClosedByPress = false;
    std::shared_ptr<IDisplayInputManager> input;
};

/// A button over an element from (100, 100) to (140, 120), which the layout made untouchable.
class InputManagerTest : public testing::Test {
protected:
    InputManagerTest() {
        node->addChild(face);
        node->setPosition(100, 100);
        window.root->addChild(node);
        setDisplayObjectAndChildrenTouchable(*window.root, false);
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
    window.touch(TouchPhase::moved, 190, 110);
    window.touch(TouchPhase::ended, 190, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "end", "click"));

    button->heard.clear();
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::moved, 190.5, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "end"));
    window.touch(TouchPhase::moved, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("start", "end"));
}

TEST_F(InputManagerTest, DeliversOnlyWhatIsEnabledInAFixedOrder) {
    button->input->enableInputHandler<IVitrelClickHandler>();
    button->input->enableInputHandler<IVitrelTouchHandler>();
    enablePressAndClick();
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("touch", "start", "touch", "end", "click", "touch click"));

    button->heard.clear();
    button->input->disableInputHandler<IVitrelTouchHandler>();
    button->input->disableInputHandler<IVitrelClickHandler>();
    button->input->disableInputHandler<IPressHandler>();
    window.touch(TouchPhase::began, 110, 110);
    window.touch(TouchPhase::ended, 110, 110);
    EXPECT_THAT(button->heard, ElementsAre("click"));
}

TEST_F(InputManagerTest, IgnoresInputThatNobodyCanHear) {
    button->input->enableInputHandler<IRollHandler>();
    EXPECT_FALSE(button->input->isInputHandlerEnabled<IRollHandler>());
    const auto deaf = create<platform::Record>();
    const auto input = create<VitrelDisplayInputManager>(*deaf, node);
    static_cast<IDisplayInputManager&>(*input).enableInputHandler<IClickHandler>();
    EXPECT_FALSE(static_cast<IDisplayInputManager&>(*input).isInputHandlerEnabled<IClickHandler>());
    EXPECT_FALSE(node->hasEventListener(platform::TouchEvent::touch));
}

TEST_F(InputManagerTest, LetsTouchesThroughWhileItNeedsThem) {
    const auto touchable = [&] {
        return std::vector<bool>{window.root->isTouchable(), node->isTouchable(), face->isTouchable()};
    };
    EXPECT_THAT(touchable(), ElementsAre(true, true, true));
    enablePressAndClick();
    button->input->disableInputHandler<IClickHandler>();
    EXPECT_THAT(touchable(), ElementsAre(true, true, true));
    button->input->disableInputHandler<IPressHandler>();
    EXPECT_THAT(touchable(), ElementsAre(true, false, false));

    button->input->setTouchable(true);
    enablePressAndClick();
    button->input->dispose();
    EXPECT_THAT(touchable(), ElementsAre(true, true, true));
}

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
