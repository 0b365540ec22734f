#pragma once

#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace brisnel {

/// Leads to the screen that its "navBtnDirection" names in the layout.
class NavigationButton : public platform::Described<NavigationButton, sorbel::UIButton> {
public:
    explicit NavigationButton(std::shared_ptr<sorbel::IDisplayElement> element) : Described(std::move(element)) {
        const auto params = layoutParams();
        setClickEvent(sorbel::LeaveScreen::TYPE,
                      platform::record({{sorbel::LeaveScreen::DIRECTION,
                                         params ? params->get("navBtnDirection").text() : std::string()}}));
    }
};

} // namespace brisnel
