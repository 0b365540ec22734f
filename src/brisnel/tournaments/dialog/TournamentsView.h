#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/tournaments/TournamentWins.h"
#include "brisnel/tournaments/hud/TournamentsSlotButton.h"
#include "platform/context/Bus.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIRadioGridManager.h"

namespace brisnel {

/// The tournaments that are on, those that the player has finished, and how all this works.
class TournamentsView : public Described<TournamentsView, UIDialogView> {
public:
    explicit TournamentsView(const ShowTournaments& event)
        : Described(nullptr, "TournamentsView", Cover::fullScreen), _request(event) {}

    static void describe(Description<TournamentsView>& dialog) {
        dialog.asset("element", {"tournaments", "ScreenTournament"})
            .assets<&TournamentsView::_btnClose, &TournamentsView::_anchorPage>();
    }

    void dispose() override;

protected:
    void onInitialize() override;

private:
    void setPage(int index);
    void goToMachine(const IDataEvent& event);

    const ShowTournaments _request;
    /// They live as long as the dialog, also while another one is shown.
    std::vector<std::shared_ptr<View>> _pages;
    std::shared_ptr<UIRadioGridManager> _tabs = create<UIRadioGridManager>();
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<AnchorView> _anchorPage;
    TopHUDHold _hudHold;
    Shared<Bus> _bus;
    Shared<TournamentWins> _wins;
};

/// The way from the lobby to the tournaments, if there are any.
class TournamentsButtonView : public Described<TournamentsButtonView, UIButton> {
public:
    using Described::Described;

protected:
    void onInitialize() override {
        setClickEvent(ShowTournaments::TYPE);
        element()->setVisible(_switches->tournamentsEnabled);
    }

private:
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
