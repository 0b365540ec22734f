/*
 * Declares a page of running tournaments, the items it lists, and the grid of machines within each
 * item. The page makes an item per listed tournament and learns of the end through the item's
 * timer. The item hands its machines to the grid, which shows the first or all of them. The
 * members named in `describe` are tied to elements of the asset, and the `onInitialize` methods
 * rely on them being set.
 */
#pragma once

#include "brisnel/tournaments/hud/TournamentTimerProgressMeter.h"
#include "brisnel/tournaments/hud/TournamentsSlotButton.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "brisnel/ui/ScrollingListView.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"

namespace brisnel {

/// The podium at the foot of a page stands there until a list needs its place.
inline constexpr std::size_t entriesAbovePodium = 3;

/// The machines of a tournament: the first one, until the player wants to see all.
class TournamentsExpandableSlotSelector : public Described<TournamentsExpandableSlotSelector, UIGridView> {
public:
    using Described::Described;

    // Takes over the machines and starts folded, whatever state the grid was in before.
    void setSlots(std::vector<std::shared_ptr<View>> slots);

private:
    // Empties the grid and fills it anew, so it can be called again with the same value without
    // listing a machine twice.
    void setExpanded(bool isExpanded);

    // Holds every machine, also those that a folded grid doesn't show, so that expanding needn't
    // create them again.
    std::vector<std::shared_ptr<View>> _slots;
    // Stays null unless setSlots gets more than one machine.
    std::shared_ptr<View> _expandButton;
    bool _isExpanded = false;
};

/// A tournament in the list.
class TournamentsPageItemView : public Described<TournamentsPageItemView, View> {
public:
    TournamentsPageItemView(std::shared_ptr<TournamentEntryModel> tournament, TournamentPlace place)
        : _tournament(std::move(tournament)), _place(std::move(place)) {}

    static void describe(Description<TournamentsPageItemView>& item) {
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
    // Usable only once the element is bound, as it dereferences the pointer.
    TournamentTimerProgressMeter& timer() const { return *_timer; }
    /// Shows the player's rank, the players and the prizes as they are now.
    void refresh();

protected:
    void onInitialize() override;

private:
    // Stays the same entry for the item's whole life. Each refresh reads its rank, player count
    // and prizes anew.
    std::shared_ptr<TournamentEntryModel> _tournament;
    TournamentPlace _place;
    std::shared_ptr<TextView> _name;
    std::shared_ptr<ITextDisplayElement> _pool;
    std::shared_ptr<ITextDisplayElement> _players;
    std::shared_ptr<TournamentTimerProgressMeter> _timer;
    std::shared_ptr<TournamentsExpandableSlotSelector> _slots;
    std::shared_ptr<IAnimatedDisplayElement> _indicator;
    Shared<PlayerStatsModel> _stats;
};

/// The tournaments that are on. Each goes when it ends.
class TournamentsPageListView : public Described<TournamentsPageListView, View> {
public:
    explicit TournamentsPageListView(TournamentPlace place) : _place(std::move(place)) {}

    static void describe(Description<TournamentsPageListView>& page) {
        page.asset("element", {"tournaments", "PanelTrnMenu"})
            .asset<&TournamentsPageListView::_list>({.name = "SwiperTrnMenu"})
            .asset<&TournamentsPageListView::_noEntry>({.name = "ComponentTrnNoEntry"})
            .extras<&TournamentsPageListView::_podium>();
    }

protected:
    void onInitialize() override;
    void onAddedToView(View& parent) override;

private:
    void request();
    void update();
    void listRunning();
    void add(const std::shared_ptr<TournamentEntryModel>& tournament);
    void remove(const std::string& tournamentId);
    void requestNext();
    void showWhatHasRoom();

    TournamentPlace _place;
    // An item stays here from add() until remove(), even while the list has been emptied and
    // doesn't show it.
    std::map<std::string, std::shared_ptr<TournamentsPageItemView>> _items;
    std::shared_ptr<ScrollingListView> _list;
    std::shared_ptr<ITextDisplayElement> _noEntry;
    std::shared_ptr<IDisplayElement> _podium;
    // The 1000 is only a placeholder: onInitialize sets the delay from the player's limits before
    // it starts the timer.
    TickingTimer _refreshTimer{1000};
    // Holds at most one waiting request, since requestNext() leaves an alarm that is set alone.
    Alarm _next;
    Shared<TournamentsModel> _tournaments;
    Shared<PlayerTournamentModel> _player;
    Shared<PlayerStatsModel> _stats;
};

} // namespace brisnel
