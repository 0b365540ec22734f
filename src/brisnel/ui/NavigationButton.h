#pragma once

#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace brisnel {

/// Leads to the screen that its "navBtnDirection" names in the layout.
class NavigationButton : public Described<NavigationButton, UIButton> {
public:
    explicit NavigationButton(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
        const auto params = layoutParams();
        setClickEvent(LeaveScreen::TYPE, record({{LeaveScreen::DIRECTION,
                                                  params ? params->get("navBtnDirection").text() : std::string()}}));
    }
};

} // namespace brisnel
