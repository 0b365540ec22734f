/*
 * Drives a screen-filling button with simulated touches and checks which of its events are heard,
 * and in what order. Each touch is followed by a short advance of game time, so a press, what
 * interrupts it and its end come one after the other. One test interrupts presses in several ways;
 * the other keeps the button off for as long as something holds on to the tap that it started.
 */
#include "platform/display/SimulatedInput.h"
#include "sorbel/GameFixture.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/widget/UIButton.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A button that fills the screen, and a finger.
class PressedButtonTest : public GameFixture {
protected:
    PressedButtonTest() {
        constexpr double size = 4000;
        const auto face = DisplayGlobalContext::elementFactory().createFilledDisplayElement(size, size, 0);
        // Centred on the origin, the face reaches from -2000 to 2000 both ways, so the touch at
        // 100, 100 lands on it.
        face->setX(-size / 2);
        face->setY(-size / 2);
        button = create<UIButton>(face);
        button->setPressEvent("press");
        button->setReleaseEvent("release");
        button->setGiveUpEvent("give up");
        button->setClickEvent("click");
        for (const char* event : {"press", "release", "give up", "click"})
            button->bindEvent(event, [this, event] { heard.emplace_back(event); });
        holder->addChildView(button);
        views().screenRoot().addChildView(holder);
    }

    void touch(TouchPhase phase) {
        simulated::mouse(phase, {100, 100});
        advance(20);
    }

    std::shared_ptr<UIButton> button;
    const std::shared_ptr<LayerView> holder = create<LayerView>();
    std::vector<std::string> heard;
};

} // namespace

TEST_F(PressedButtonTest, EndsThePressWhateverHappensMeanwhile) {
    View& screen = views().screenRoot();
    // Each interruption comes with its undo, so that the button can be used again before the
    // finger lifts and in the next case.
    const struct {
        const char* name;
        std::function<void()> happen, undo;
    } cases[] = {
        {"hidden", [&] { holder->hide(); }, [&] { holder->show(); }},
        {"taken away", [&] { screen.removeChildView(*holder); }, [&] { screen.addChildView(holder); }},
        {"untouchable", [&] { holder->elementAsContainer()->setTouched(Touched::nobody); },
         [&] { holder->elementAsContainer()->setTouched(Touched::children); }},
        {"disabled", [&] { button->setEnabled(false); }, [&] { button->setEnabled(true); }},
    };
    for (const auto& [name, happen, undo] : cases) {
        heard.clear();
        touch(TouchPhase::began);
        happen();
        advance(20);
        EXPECT_THAT(heard, ElementsAre("press", "give up")) << name;
        undo();
        // The button is back by now, yet the old press stays ended: lifting the finger brings
        // neither a release nor a click.
        touch(TouchPhase::ended);
        EXPECT_THAT(heard, ElementsAre("press", "give up")) << name;

        heard.clear();
        touch(TouchPhase::began);
        touch(TouchPhase::ended);
        EXPECT_THAT(heard, ElementsAre("press", "release", "click")) << name;
    }
    heard.clear();
    touch(TouchPhase::began);
    // Disposal gives up the press within the call itself, with no further advance() needed.
    button->dispose();
    EXPECT_THAT(heard, ElementsAre("press", "give up"));
}

TEST_F(PressedButtonTest, IsOffUntilWhatItOpensIsThere) {
    std::shared_ptr<UnfinishedTap> loading;
    // Holding the current tap keeps it unfinished, and the button ignores presses until loading is
    // cleared.
    button->clicked.add([&] { loading = UnfinishedTap::current; });
    const auto press = [&] { touch(TouchPhase::began); };
    const auto lift = [&] {
        touch(TouchPhase::ended);
        // Hands over what was heard and empties the list, so each check sees one tap alone.
        return std::exchange(heard, {});
    };
    press();
    EXPECT_THAT(lift(), ElementsAre("press", "release", "click"));
    press();
    EXPECT_THAT(lift(), IsEmpty());
    press();
    loading = nullptr;
    EXPECT_THAT(lift(), IsEmpty()) << "pressed while it was off";
    press();
    EXPECT_THAT(lift(), ElementsAre("press", "release", "click"));
}
