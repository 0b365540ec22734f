#pragma once

#include "brisnel/tournaments/hud/TournamentTimerProgressMeter.h"
#include "brisnel/tournaments/hud/TournamentsSlotButton.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "brisnel/ui/ScrollingListView.h"
#include "platform/runtime/Timer.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"

namespace brisnel {

/// The machines of a tournament: the first one, until the player wants to see all.
class TournamentsExpandableSlotSelector
    : public platform::Described<TournamentsExpandableSlotSelector, sorbel::UIGridView> {
public:
    using Described::Described;

    void setSlots(std::vector<std::shared_ptr<sorbel::View>> slots);

private:
    void setExpanded(bool isExpanded);

    std::vector<std::shared_ptr<sorbel::View>> _slots;
    std::shared_ptr<sorbel::View> _expandButton;
    bool _isExpanded = false;
};

/// A tournament in the list.
class TournamentsPageItemView : public platform::Described<TournamentsPageItemView, sorbel::View> {
public:
    TournamentsPageItemView(std::shared_ptr<TournamentEntryModel> tournament, TournamentPlace place)
        : _tournament(std::move(tournament)), _place(std::move(place)) {}

    static void describe(platform::Description<TournamentsPageItemView>& item) {
        using Self = TournamentsPageItemView;
        item.asset("element", {"tournaments", "_Components_ComponentTournament"})
            .asset<&Self::_name>({.name = "txtTournament"})
            .asset<&Self::_pool>({.name = "txt_prizePool"})
            .asset<&Self::_players>({.name = "txt_players"})
            .asset<&Self::_timer>({.name = "componentTimer"})
            .asset<&Self::_slots>({.name = "layoutSlotsSelection"})
            .assets<&Self::_indicator>();
    }

    const TournamentEntryModel& tournament() const { return *_tournament; }
    TournamentTimerProgressMeter& timer() const { return *_timer; }
    /// Shows the player's rank, the players and the prizes as they are now.
    void refresh();

protected:
    void onInitialize() override;

private:
    std::shared_ptr<TournamentEntryModel> _tournament;
    TournamentPlace _place;
    std::shared_ptr<sorbel::TextView> _name;
    std::shared_ptr<sorbel::ITextDisplayElement> _pool;
    std::shared_ptr<sorbel::ITextDisplayElement> _players;
    std::shared_ptr<TournamentTimerProgressMeter> _timer;
    std::shared_ptr<TournamentsExpandableSlotSelector> _slots;
    std::shared_ptr<sorbel::IAnimatedDisplayElement> _indicator;
    platform::Shared<PlayerStatsModel> _stats;
};

/// The tournaments that are on. Each goes when it ends.
class TournamentsPageListView : public platform::Described<TournamentsPageListView, sorbel::View> {
public:
    explicit TournamentsPageListView(TournamentPlace place) : _place(std::move(place)) {}

    static void describe(platform::Description<TournamentsPageListView>& page) {
        page.asset("element", {"tournaments", "PanelTrnMenu"})
            .asset<&TournamentsPageListView::_list>({.name = "SwiperTrnMenu"})
            .asset<&TournamentsPageListView::_noEntry>({.name = "ComponentTrnNoEntry"});
    }

protected:
    void onInitialize() override;
    void onAddedToView(sorbel::View& parent) override;

private:
    void request();
    void update();
    void listRunning();
    void add(const std::shared_ptr<TournamentEntryModel>& tournament);
    void remove(const std::string& tournamentId);
    void requestNext();

    TournamentPlace _place;
    std::map<std::string, std::shared_ptr<TournamentsPageItemView>> _items;
    std::shared_ptr<ScrollingListView> _list;
    std::shared_ptr<sorbel::IDisplayElement> _noEntry;
    sorbel::TickingTimer _refreshTimer{1000};
    std::shared_ptr<platform::Timer> _next;
    platform::Shared<TournamentsModel> _tournaments;
    platform::Shared<PlayerTournamentModel> _player;
};

} // namespace brisnel
