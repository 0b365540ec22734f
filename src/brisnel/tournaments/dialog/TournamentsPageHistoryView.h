#pragma once

#include "brisnel/tournaments/TournamentWins.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "brisnel/ui/ScrollingListView.h"

namespace brisnel {

/// The tournaments that the player has finished, the last one first. Above them stand those that are being decided.
class TournamentsPageHistoryView : public Described<TournamentsPageHistoryView, View> {
public:
    static void describe(Description<TournamentsPageHistoryView>& page) {
        page.asset("element", {"tournaments", "PanelTrnRanking"})
            .asset<&TournamentsPageHistoryView::_list>({.name = "SwiperTrnMenu"})
            .asset<&TournamentsPageHistoryView::_noEntry>({.name = "ComponentRankingNoEntry"})
            .extras<&TournamentsPageHistoryView::_podium>();
    }

protected:
    void onInitialize() override;
    void onAddedToView(View& parent) override;

private:
    void fill();

    /// Without a tournament, it is the way to Facebook.
    struct Row {
        std::string tournamentId = {};
        bool isDecided = false;

        bool operator==(const Row&) const = default;
    };
    std::vector<Row> _listed;
    std::shared_ptr<ScrollingListView> _list;
    std::shared_ptr<IDisplayElement> _noEntry;
    std::shared_ptr<IDisplayElement> _podium;
    Shared<PlayerTournamentHistoryModel> _history;
    Shared<TournamentWins> _wins;
    Shared<PlayerTournamentModel> _player;
    Shared<LoginModel> _logins;
};

} // namespace brisnel
