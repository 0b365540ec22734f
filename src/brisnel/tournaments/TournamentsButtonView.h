#pragma once

#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "platform/context/Injector.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The way from the lobby to the tournaments, if there are any.
class TournamentsButtonView : public Described<TournamentsButtonView, UIButton> {
public:
    using Described::Described;

protected:
    void onInitialize() override {
        Described::onInitialize();
        setClickEvent(ShowTournaments::TYPE);
        element()->setVisible(_switches->tournamentsEnabled);
    }

private:
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
