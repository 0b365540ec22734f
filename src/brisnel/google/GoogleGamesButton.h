#pragma once

#include "brisnel/google/GoogleGamesService.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A button in the lobby that leads to the games service, by the event that the layout gives it. It isn't there while
/// it leads nowhere.
class GoogleGamesButton : public platform::Described<GoogleGamesButton, sorbel::UIButton> {
public:
    using Described::Described;

    bool sends(std::string_view event) const { return layoutParams()->get("btnClickEvent").text() == event; }
};

class GoogleGamesButtonMediator
    : public platform::Described<GoogleGamesButtonMediator, sorbel::ViewMediator<GoogleGamesButton>> {
public:
    void onRegister() override;

private:
    void update();
    bool isWanted() const;

    platform::Shared<GoogleGamesService> _games;
    platform::Shared<KillSwitchService> _switches;
};

} // namespace brisnel
