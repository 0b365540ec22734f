#pragma once

#include "brisnel/google/GoogleGamesService.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A button in the lobby that leads to the games service, by the event that the layout gives it. It isn't there while
/// it leads nowhere.
class GoogleGamesButton : public Described<GoogleGamesButton, UIButton> {
public:
    using Described::Described;

    bool sends(std::string_view event) const { return layoutParams()->get("btnClickEvent").text() == event; }
};

class GoogleGamesButtonMediator : public Described<GoogleGamesButtonMediator, ViewMediator<GoogleGamesButton>> {
public:
    void onRegister() override;

private:
    void update();
    bool isWanted() const;

    Shared<GoogleGamesService> _games;
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
