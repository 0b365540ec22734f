/*
 * Checks what buttons, tabs, toggles and radio groups do on a tap: which events they send, which
 * face they show and whether they stay enabled or selected. The tests call the press and click
 * handlers directly, with no input system in between. Buttons from make() note each event in heard
 * and, at the same moment, the label of their face in shownAtEvent, so the two lists run in
 * parallel. A test that needs uninitialised buttons first clears View::signalViewConstructed,
 * through which the fixture otherwise sets up new views.
 */
#include "sorbel/display/widget/UIButton.h"

#include "sorbel/display/element/VitrelAnimatedDisplayElement.h"
#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/display/widget/UIRadioGridManager.h"
#include "sorbel/display/widget/WidgetFixture.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using testing::ElementsAre;

namespace {

class UIButtonTest : public WidgetFixture {
protected:
    UIButtonTest() {
        std::string sequences;
        // All four sequences draw the same picture, so only the label that shown() reads tells
        // them apart.
        for (const std::string label : {"up", "down", "disabled", "selected"})
            sequences += "<sequence label='" + label + "'><frame reference='face' duration='1'/></sequence>";
        startLayout("<flipbook name='faces' width='10' height='10' fps='10'><sequences>" + sequences +
                    "</sequences></flipbook>"
                    "<container name='button'><children><child reference='faces'/>"
                    "<child reference='face' name='icon'/></children></container>"
                    "<font name='f' fontName='title' size='20'/>"
                    "<textField name='caption' width='90' height='30' font='f' textString='Go'/>"
                    "<container name='captioned'><children><child reference='caption'/></children></container>"
                    "<container name='row'><children><child reference='captioned'>"
                    "<params type='ButtonComponent' mutex='class'/></child></children></container>"
                    "<container name='toggle'><children><child reference='face' name='componentToggleOn'/>"
                    "<child reference='face' name='componentToggleOff'/></children></container>");
    }

    // Makes a button around a symbol of the layout and listens for the events that the tests use.
    // "Click" is set here; "Press", "Release" and "GiveUp" stay silent until a test sets them on
    // the button.
    template <class Button = UIButton>
    std::shared_ptr<Button> make(const char* symbol = "button") {
        const auto button = create<Button>(build(symbol));
        button->setClickEvent("Click");
        // The listener captures a raw pointer, because a shared_ptr inside the button's own
        // listener could keep the button alive.
        for (const platform::EventType type :
             {platform::EventType("Click"), platform::EventType("Press"), platform::EventType("Release"),
              platform::EventType("GiveUp"), ViewEvents::NODE})
            button->bindEvent(type, [this, button = button.get()](IDataEvent& event) {
                // A NODE event is noted by its eventName, such as "press" in lower case, which
                // keeps it apart from the button's own "Press".
                heard.push_back(event.type() == ViewEvents::NODE ? event.get("eventName").text()
                                                                 : std::string(event.type().text()));
                shownAtEvent.push_back(shown(*button));
            });
        return button;
    }
    // The current label of the first flipbook in the button, or an empty string where there is
    // none, as in the toggle.
    static std::string shown(const View& button) {
        const auto face = button.element()->getChildElementByClass<IAnimatedDisplayElement>();
        const auto element = std::dynamic_pointer_cast<VitrelAnimatedDisplayElement>(face);
        return element ? static_cast<VitrelFlipBook&>(*element->displayObject()).currentLabel() : "";
    }
    // Follows the order of a finger that goes down and lifts on the button: the press ends before
    // the click comes.
    static void tap(UIButton& button) {
        button.onPressStart();
        button.onPressEnd();
        button.onClick();
    }

    std::vector<std::string> heard;
    std::vector<std::string> shownAtEvent;
};

// Disables itself in onInitialize(), which shows on the face only if the base button is already
// set up by then.
class ClosedButton : public platform::Described<ClosedButton, UIButton> {
public:
    using Described::Described;

protected:
    void onInitialize() override { setEnabled(false); }
};

} // namespace

TEST_F(UIButtonTest, TellsOfATapAndShowsIt) {
    const auto button = make();
    button->setPressEvent("Press");
    button->setReleaseEvent("Release");
    tap(*button);
    // The node event comes before the button's own event of the same kind. The release has no node
    // event.
    EXPECT_THAT(heard, ElementsAre("press", "Press", "Release", "click", "Click"));
    // The face changes before the events go out: it is down by the first press event and already
    // up again at the release.
    EXPECT_THAT(shownAtEvent, ElementsAre("down", "down", "up", "up", "up"));
}

TEST_F(UIButtonTest, IsSetUpBeforeADerivedOneFillsItself) {
    const auto button = make<ClosedButton>();
    EXPECT_EQ(shown(*button), "disabled");
    button->setEnabled(true);
    tap(*button);
    EXPECT_THAT(heard, ElementsAre("press", "click", "Click"));
}

TEST_F(UIButtonTest, IsFaintAndNothingForTheMouseWhileItCannotBeUsed) {
    const auto button = make();
    const auto icon = button->element()->getChildElementByName("icon");
    const auto node = dynamic_cast<VitrelDisplayElement&>(*button->element()).displayObject();
    button->setEnabled(false);
    // The icon is a still picture without a "disabled" label to switch to, so its alpha has to
    // show the state.
    EXPECT_LT(icon->alpha(), 1);
    EXPECT_FALSE(node->hasHandCursor());
    button->setEnabled(true);
    EXPECT_EQ(icon->alpha(), 1);
    EXPECT_TRUE(node->hasHandCursor());
}

TEST_F(UIButtonTest, KeepsTheCaptionThatItWasDrawnWith) {
    const auto row = build("row");
    // The button is made around the placed "captioned" child. Its text field was drawn with "Go",
    // and making the widget must not clear that.
    const auto button = create<UIButton>(row->getChildElementByClass<IDisplayElementContainer>());
    EXPECT_EQ(button->label()->text(), "Go");
}

TEST_F(UIButtonTest, EndsEachPressOnce) {
    const auto button = make();
    button->setReleaseEvent("Release");
    button->setGiveUpEvent("GiveUp");
    button->onPressStart();
    button->onPressGivenUp();
    // Giving up takes the place of the release: "Release" is set, but not heard.
    EXPECT_THAT(heard, ElementsAre("press", "GiveUp"));
    EXPECT_EQ(shown(*button), "up");
}

TEST_F(UIButtonTest, IgnoresTapsWhileItCannotBeUsed) {
    const auto button = make();
    int clicks = 0;
    button->clicked.add([&] { ++clicks; });
    button->setEnabled(false);
    EXPECT_EQ(shown(*button), "disabled");
    tap(*button);
    EXPECT_THAT(heard, ElementsAre());
    button->setEnabled(true);
    EXPECT_EQ(shown(*button), "up");

    // The first tap disables the button, so the second is ignored, and the events as well as the
    // clicked signal come once.
    button->setDisableOnClick(true);
    tap(*button);
    tap(*button);
    EXPECT_THAT(heard, ElementsAre("press", "click", "Click"));
    EXPECT_EQ(clicks, 1);
}

TEST_F(UIButtonTest, TakesValuesBeforeItIsInitialised) {
    View::signalViewConstructed.removeAll();
    const auto button = create<UITabButton>(build("button"));
    button->setEnabled(false);
    // The value waits: isEnabled() reports the old state until initialize() applies the new one.
    EXPECT_TRUE(button->isEnabled());
    button->initialize();
    EXPECT_FALSE(button->isEnabled());
    // It was not seen enabled, so there is no change to show.
    EXPECT_EQ(shown(*button), "up");

    const auto tab = create<UITabButton>(build("button"));
    tab->setSelected(true);
    tab->initialize();
    EXPECT_EQ(shown(*tab), "selected");

    // Both values have to survive initialisation; being selected must not undo the disabling.
    const auto locked = create<UITabButton>(build("button"));
    locked->setSelected(true);
    locked->setEnabled(false);
    locked->initialize();
    EXPECT_FALSE(locked->isEnabled());
}

TEST_F(UIButtonTest, SaysWhenNobodyHearsIt) {
    const auto above = makeContainer();
    const auto button = create<UIButton>(build("button"));
    above->addChild(*button->element());
    button->setName("ok");
    button->setClickEvent("Misspelt");
    tap(*button);
    EXPECT_EQ(log.lines.back(), "Nobody hears Misspelt, which the button ok triggers");
    log.lines.clear();
    // The event also reaches the parents of the button, so a listener on the container is enough
    // to keep the log quiet.
    above->addEventListener("Misspelt", [] {});
    tap(*button);
    EXPECT_THAT(log.lines, ElementsAre());
}

TEST_F(UIButtonTest, MayEndInItsOwnClick) {
    auto button = make();
    button->setDisableOnClick(true);
    // The button is disposed while onClick() is still on the stack, so the handler must cope with
    // a disposed button once the event returns.
    button->bindEvent("Click", [&](IDataEvent& event) { event.get<View>("targetView")->dispose(); });
    tap(*button);
    EXPECT_TRUE(button->isDisposed());
}

TEST_F(UIButtonTest, KeepsATabSelected) {
    const auto tab = make<UITabButton>();
    // The tab is already selected when its click event arrives, so listeners can read the new
    // state.
    tab->bindEvent("Click", [&] { EXPECT_TRUE(tab->isSelected()); });
    tap(*tab);
    EXPECT_EQ(shown(*tab), "selected");
    // Unlike a toggle, a tab stays selected when it is tapped again.
    tap(*tab);
    EXPECT_TRUE(tab->isSelected());
    tab->onPressStart();
    tab->onPressGivenUp();
    // A press that is given up goes back to the selected face, not to "up".
    EXPECT_EQ(shown(*tab), "selected");
    tab->setEnabled(false);
    // Deselecting a tab also enables it again, even after setEnabled(false).
    tab->setSelected(false);
    EXPECT_TRUE(tab->isEnabled());
    EXPECT_EQ(shown(*tab), "up");
}

TEST_F(UIButtonTest, SwitchesAToggle) {
    const auto toggle = make<UIToggleButton>("toggle");
    const auto isShown = [&](const char* name) { return toggle->element()->getChildElementByName(name)->isVisible(); };
    EXPECT_TRUE(isShown("componentToggleOff"));
    EXPECT_FALSE(isShown("componentToggleOn"));
    EXPECT_EQ(toggle->nodeName(), "button toggle");
    tap(*toggle);
    EXPECT_TRUE(toggle->isSelected());
    EXPECT_TRUE(isShown("componentToggleOn"));
    EXPECT_FALSE(isShown("componentToggleOff"));
    // The suffix names what the next tap leads to, so a selected toggle reads "off". Before the
    // first tap there is no suffix.
    EXPECT_EQ(toggle->nodeName(), "button toggle off");
    tap(*toggle);
    EXPECT_FALSE(toggle->isSelected());
    EXPECT_EQ(toggle->nodeName(), "button toggle on");
}

TEST_F(UIButtonTest, KeepsOneTabOfAGroupSelected) {
    const auto group = create<UIRadioGridManager>();
    std::vector<int> chosen;
    group->signalSelected.add([&](int index) { chosen.push_back(index); });
    for (int count = 0; count < 3; ++count)
        group->addRadioButton(create<UITabButton>(build("button")));
    const auto selected = [&] {
        std::vector<int> indices;
        for (int index = 0; index < 3; ++index)
            if (group->radioButtons()[index]->isSelected())
                indices.push_back(index);
        return indices;
    };
    // Button 0 starts out selected, so that the tap on button 1 has one to deselect.
    group->setSelectedButton(0);
    tap(*group->radioButtons()[1]);
    EXPECT_THAT(selected(), ElementsAre(1));
    group->setSelectedButton(UIRadioGridManager::none);
    EXPECT_THAT(selected(), ElementsAre());
    // The signal came for the tap alone. Choosing through setSelectedButton(), with an index or
    // with none, is silent.
    EXPECT_THAT(chosen, ElementsAre(1));
}
