/*
 * Runs a dialog with three pages, one of them shown at a time. All are created at the start and
 * kept when another takes the anchor, so changing tabs doesn't build them again. The number that a
 * tab reports is used as the index into `_pages`, so tabs and pages have to stand in the same
 * order. Choosing a machine closes the dialog before the bus is told to enter it.
 */
#include "brisnel/tournaments/dialog/TournamentsView.h"

#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/tournaments/dialog/TournamentsPageHistoryView.h"
#include "brisnel/tournaments/dialog/TournamentsPageListView.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"

namespace brisnel {
namespace {

class TournamentsPageAboutView : public Described<TournamentsPageAboutView, View> {
public:
    static void describe(Description<TournamentsPageAboutView>& page) {
        page.asset("element", {"tournaments", "PanelAbout"});
    }
};

} // namespace

void TournamentsView::onInitialize() {
    _pages = {create<TournamentsPageListView>(TournamentPlace{_request.slotId, _request.tournamentId}),
              create<TournamentsPageHistoryView>(), create<TournamentsPageAboutView>()};
    // The names count from 1, so "btnPage01" goes with _pages[0]. A name without a tab button
    // behind it is skipped.
    for (std::size_t number = 1; number <= _pages.size(); ++number)
        if (const auto tab =
                std::dynamic_pointer_cast<UITabButton>(getChildViewByName("btnPage0" + std::to_string(number))))
            _tabs->addRadioButton(tab);
    _tabs->signalSelected.add(bound<&TournamentsView::setPage>(this));
    _tabs->setSelectedButton(_request.tab);
    // Called directly, so that the first page doesn't depend on whether selecting a button from
    // code sends the signal.
    setPage(_request.tab);
    _btnClose->clicked.add(bound(this, [this] {
        _wins->announce();
        close();
    }));
    bindEvent(TournamentsSlotButtonEntryView::EVENT_SLOT_BUTTON_CLICKED, bound<&TournamentsView::goToMachine>(this));
    Shared<PlayerTournamentModel>()->requestTournamentHistoryUpdate();
}

void TournamentsView::setPage(int index) {
    _anchorPage->setView(_pages[static_cast<std::size_t>(index)], AnchorView::FormerView::keep);
}

void TournamentsView::goToMachine(const IDataEvent& event) {
    const EnterMachine request{.slotId = event.get("slotId").text(),
                               .direction = DirectionConstants::FROM_DIALOG_TO_BASE_MODE};
    close();
    _bus->tell(request);
}

/// Those that aren't shown lie outside of the view tree.
void TournamentsView::dispose() {
    // The member is emptied before the first page is disposed, so a repeated call finds no pages.
    for (const auto& page : std::exchange(_pages, {}))
        page->dispose();
    Described::dispose();
}

} // namespace brisnel
