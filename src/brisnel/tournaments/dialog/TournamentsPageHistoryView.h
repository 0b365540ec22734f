#pragma once

#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"
#include "brisnel/ui/ScrollingListView.h"

#include <set>

namespace brisnel {

/// The tournaments that the player has finished, the last one first. What comes later is listed when the page is shown
/// the next time.
class TournamentsPageHistoryView : public platform::Described<TournamentsPageHistoryView, sorbel::View> {
public:
    static void describe(platform::Description<TournamentsPageHistoryView>& page) {
        page.asset("element", {"tournaments", "PanelTrnRanking"})
            .asset<&TournamentsPageHistoryView::_list>({.name = "SwiperTrnMenu"})
            .asset<&TournamentsPageHistoryView::_noEntry>({.name = "ComponentRankingNoEntry"});
    }

protected:
    void onAddedToView(sorbel::View& parent) override;

private:
    void fill();

    std::set<std::string> _listed;
    std::shared_ptr<ScrollingListView> _list;
    std::shared_ptr<sorbel::IDisplayElement> _noEntry;
    platform::Shared<PlayerTournamentHistoryModel> _history;
};

} // namespace brisnel
