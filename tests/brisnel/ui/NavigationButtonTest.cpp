/*
 * Builds a menu from a layout and clicks its button, to see that the button asks to leave the
 * screen in the direction given by its parameters, even if these name another click event.
 */
#include "brisnel/ui/NavigationButton.h"

#include "sorbel/display/widget/WidgetFixture.h"

using namespace brisnel;

class NavigationButtonTest : public sorbel::WidgetFixture {};

TEST_F(NavigationButtonTest, LeadsToItsScreenWhateverElseTheLayoutSays) {
    startLayout("<container name='button'><children><child reference='face'/></children></container>"
                "<container name='menu'><children><child reference='button' name='play'>"
                "<params type='NavigationButtonComponent' mutex='class'>"
                "<param name='navBtnDirection' type='string' value='s2'/>"
                "<param name='btnClickEvent' type='string' value='Other'/></params></child></children></container>");
    // The parameters belong to the button's place in the menu, so it is made from there and not
    // from the bare "button" container.
    const auto button = makeFirstChildOf<NavigationButton>("menu");
    std::string direction;
    // The direction stays empty unless LeaveScreen is raised, so a click that sent only "Other"
    // would fail the check.
    button->bindEvent(sorbel::LeaveScreen::TYPE, [&](const sorbel::IDataEvent& event) {
        direction = event.get(sorbel::LeaveScreen::DIRECTION).text();
    });
    button->hearTriggers();
    button->onClick();
    EXPECT_EQ(direction, "s2");
}
