/*
 * Keeps a page of running tournaments in step with the model. When the page is added to its parent
 * it requests an update and lists what is known already. Later updates go through the same
 * listing, which refreshes listed items and adds new ones. When an item's countdown completes, the
 * item is removed and one request for successors is scheduled. `_items`, keyed by tournament id,
 * decides whether an entry is refreshed or added, and whether the empty message and the podium are
 * visible.
 */
#include "brisnel/tournaments/dialog/TournamentsPageListView.h"

#include "brisnel/common/NumberUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

namespace brisnel {

namespace {

/// Shows how many more machines there are.
class ExpandButtonView : public Described<ExpandButtonView, View> {
public:
    static void describe(Description<ExpandButtonView>& view) {
        view.asset("element", {"tournaments", "_Buttons_Tween_SlotsIconExpand"})
            .extras<&ExpandButtonView::_expandButton>()
            .asset<&ExpandButtonView::_amount>({.name = "txtSlotsAmt"});
    }

    ExpandButtonView(std::size_t numMore, Callback<void()> onPressed)
        : _numMore(numMore), _onPressed(std::move(onPressed)) {}

protected:
    void onInitialize() override {
        _amount->setTextWithParameters("tournaments_expandNumSlots", record({{"expandNumSlots", _numMore}}));
        _expandButton->clicked.add(_onPressed);
    }

private:
    std::size_t _numMore;
    Callback<void()> _onPressed;
    std::shared_ptr<UIButton> _expandButton;
    std::shared_ptr<ITextDisplayElement> _amount;
};

/// The most important first, then the richest, and then the one that ends first.
bool comesBefore(const std::shared_ptr<TournamentEntryModel>& one, const std::shared_ptr<TournamentEntryModel>& other) {
    // Tuples compare in ascending order, so weight and prize are negated to bring the larger ones
    // first. With equal weights, a pool of 500 gives -500 and stands before one of 200. The weight
    // is widened before the minus, so that an unsigned value couldn't wrap around.
    const auto order = [](const TournamentEntryModel& tournament) {
        return std::tuple(-std::int64_t(tournament.weight),
                          -static_cast<double>(*tournament.prizeTable.cumulativePrizeTotal), tournament.serverEndDate);
    };
    return order(*one) < order(*other);
}

} // namespace

// ---- The machines of a tournament

void TournamentsExpandableSlotSelector::setSlots(std::vector<std::shared_ptr<View>> slots) {
    _slots = std::move(slots);
    // One machine needs no button. With four, the button announces three more, since the first is
    // always shown. It has to exist before setExpanded runs, which places it.
    if (_slots.size() > 1)
        _expandButton = create<ExpandButtonView>(_slots.size() - 1, bound(this, [this] { setExpanded(!_isExpanded); }));
    setExpanded(false);
}

void TournamentsExpandableSlotSelector::setExpanded(bool isExpanded) {
    _isExpanded = isExpanded;
    removeAllEntries();
    // The minimum covers a tournament without known machines: the limit is then 0 and nothing is
    // added. With four machines the folded grid takes index 0 only, the expanded one 0 to 3.
    for (std::size_t index = 0; index < (isExpanded ? _slots.size() : std::min<std::size_t>(1, _slots.size())); ++index)
        addEntry(_slots[index]);
    if (!_expandButton)
        return;
    // It stands behind the machines, whose pictures may still load.
    _slots.front()->callWhenInitialized(bound(this, [this] { addEntry(_expandButton); }));
    // The state is named after what the next press does, not after how the grid stands now.
    _expandButton->elementAsContainer()->playDisplayState(isExpanded ? "collapse" : "expand");
}

// ---- A tournament

void TournamentsPageItemView::onInitialize() {
    _name->setText(_tournament->name);
    _timer->setTimeRange(_tournament->serverStartDate, _tournament->serverEndDate);
    std::vector<std::shared_ptr<View>> slots;
    // Machines that the stats don't know are left out, so the selector may get fewer than the
    // tournament has, or none.
    for (const std::string& id : _tournament->participatingSlotIds)
        if (const auto slot = _stats->getSlot(id))
            slots.push_back(create<TournamentsSlotButtonEntryView>("tournaments", slot, _tournament->id, _place));
    _slots->setSlots(std::move(slots));
    // Both texts are finished numbers, not keys to look up. This is switched off before refresh()
    // writes the first of them.
    for (const auto& text : {_pool, _players})
        text->setTextLocalizationEnabled(false);
    refresh();
}

// Rank 0 stands for a player without a rank: among 250 players the text is then "0/250" and the
// indicator is inactive.
void TournamentsPageItemView::refresh() {
    const std::uint32_t rank = _tournament->rankOf(_stats->id);
    _players->setText(fmt::format("{}/{}", rank, _tournament->numParticipants));
    _indicator->startAnimation(rank == 0 ? "inactive" : "active");
    _pool->setText(
        BigNumberFormatter::format(static_cast<double>(*_tournament->prizeTable.cumulativePrizeTotal) / proto::coin));
}

// ---- The list

void TournamentsPageListView::onInitialize() {
    _noEntry->setText("tournaments_awaited");
    _player->updateMissed.add(bound(this, [this] { _noEntry->setText("tournaments_unreachable"); }));
    // Those that machines have told of before take their places among the others.
    _tournaments->updated.addOnce(bound(this, [this] { _list->list().removeAllEntries(); }));
    // On the first update this has to run after the clearing above. The items then have no parent
    // view, and listRunning puts them back among the new ones in sorted order.
    _tournaments->updated.add(bound<&TournamentsPageListView::update>(this));
    // The limit is in seconds, the timer counts in milliseconds: 60 becomes 60,000.
    _refreshTimer.setDelayMs(_player->limits().autoFullRefreshMinInterval * 1000);
    _refreshTimer.setTimerCallback(bound<&TournamentsPageListView::request>(this));
    _refreshTimer.start();
    addTickHandler(_refreshTimer);
}

void TournamentsPageListView::onAddedToView(View& parent) {
    Described::onAddedToView(parent);
    request();
    // What is known already needn't wait for the answer.
    callWhenInitialized(bound<&TournamentsPageListView::listRunning>(this));
}

void TournamentsPageListView::request() {
    // A recent request is reason to wait only while there is something to show. An empty page asks
    // each time.
    if (!_player->recentlyRequestedFullUpdate() || _items.empty())
        _player->requestTournamentUpdate();
}

void TournamentsPageListView::update() {
    _noEntry->setText("tournaments_none");
    listRunning();
}

/// Those that are listed keep their places.
void TournamentsPageListView::listRunning() {
    TournamentsModel::Entries tournaments = _tournaments->getTournaments();
    // Being stable, the sort leaves tournaments that are equal in all three respects in the
    // model's order.
    std::ranges::stable_sort(tournaments, comesBefore);
    // Those on machines that are newer than this game have no names here.
    const auto isHere = [this](const std::string& machine) { return _stats->getSlot(machine) != nullptr; };
    for (const auto& tournament : tournaments)
        if (const auto item = _items.find(tournament->id); item != _items.end()) {
            // This also reaches tournaments that have ended but are still listed. They aren't
            // removed here; that is left to their timers.
            item->second->refresh();
            if (!item->second->parentView())
                _list->list().addEntry(item->second);
        } else if (!tournament->hasEnded() && std::ranges::any_of(tournament->participatingSlotIds, isHere)) {
            add(tournament);
        }
    showWhatHasRoom();
}

void TournamentsPageListView::add(const std::shared_ptr<TournamentEntryModel>& tournament) {
    const auto item = create<TournamentsPageItemView>(tournament, _place);
    _items[tournament->id] = item;
    _list->list().addEntry(item);
    // The handler holds the id, not the item. An item held by a handler of its own timer would
    // keep itself alive.
    item->timer().completed.add(bound(this, [this, id = tournament->id] { remove(id); }));
}

void TournamentsPageListView::remove(const std::string& tournamentId) {
    // Taking the node out of the map keeps the item alive for the steps below, and makes a second
    // call with the same id end at the check.
    const auto item = _items.extract(tournamentId);
    if (item.empty())
        return;
    _list->list().removeEntry(*item.mapped());
    _list->scrollToTop();
    // Its timer is still telling of the end.
    after(0, [item = item.mapped()] { item->dispose(); });
    showWhatHasRoom();
    requestNext();
}

void TournamentsPageListView::showWhatHasRoom() {
    _noEntry->setVisible(_items.empty());
    // Three items still leave room for the podium, the fourth hides it.
    _podium->setVisible(_items.size() <= entriesAbovePodium);
}

/// Others begin when these end, mostly several at once.
void TournamentsPageListView::requestNext() {
    constexpr double untilAllHaveEndedMs = 1500;
    // The first end sets the alarm and those that follow share it. Ends at 0, 400 and 900 ms lead
    // to one request at 1500 ms.
    if (!_next.isSet())
        _next.set(untilAllHaveEndedMs, bound(this, [this] { _player->requestTournamentUpdate(); }));
}

} // namespace brisnel
