/*
 * Fills the history page: first the tournaments whose points are being counted, then the finished
 * ones, and last an entry for connecting, if there is a prize to share but no Facebook login. It
 * is filled when added to a view, and again when the history or the login changes. The new rows
 * are compared with the last ones, and the entries are built anew only if they differ, so an
 * update that changes no row keeps the scroll position.
 */
#include "brisnel/tournaments/dialog/TournamentsPageHistoryView.h"

#include "brisnel/login/LoginEvents.h"
#include "brisnel/tournaments/dialog/TournamentsPageListView.h"
#include "brisnel/ui/FacebookShare.h"
#include "platform/runtime/DateFormatter.h"
#include "sorbel/core/Locale.h"

#include <algorithm>

namespace brisnel {
namespace {

// One finished tournament, with a button for sharing it if it brought a prize.
class TournamentsPageHistoryEntryView : public Described<TournamentsPageHistoryEntryView, View> {
public:
    explicit TournamentsPageHistoryEntryView(std::shared_ptr<FinishedTournamentModel> tournament)
        : _tournament(std::move(tournament)) {}

    static void describe(Description<TournamentsPageHistoryEntryView>& entry) {
        using Self = TournamentsPageHistoryEntryView;
        entry.asset("element", {"tournaments", "_Components_ComponentTrnRanking"})
            .asset<&Self::_name>({.name = "txtTournament"})
            .asset<&Self::_award>({.name = "txt_prizePool"})
            .asset<&Self::_rank>({.name = "txtRanking"})
            .assets<&Self::_txtEndDate, &Self::_fbshare>();
    }

protected:
    void onInitialize() override {
        _name->setText(_tournament->name);
        _award->setTextWithNumber(_tournament->shownAmount());
        // A rank of 0 is no place, so a dash stands for it.
        if (_tournament->rank > 0)
            _rank->setTextWithInt(_tournament->rank);
        else
            _rank->setText("–");
        // Switched off before the text is set: a formatted date is no key to look up.
        _txtEndDate->setTextLocalizationEnabled(false);
        _txtEndDate->setText(formatDate(_tournament->endTime, detectLocale().getString()));
        _share = create<FacebookShare>(_fbshare);
        // Decided once, when the entry is built. After a login the entries have to be built anew
        // for the button to appear.
        _fbshare->element()->setVisible(_share->isConnected() && _tournament->hasPrize());
        _fbshare->clicked.add(bound(this, [this] { _share->post(_tournament->result()); }));
    }

private:
    std::shared_ptr<FinishedTournamentModel> _tournament;
    std::shared_ptr<FacebookShare> _share;
    std::shared_ptr<ITextDisplayElement> _name;
    std::shared_ptr<ITextDisplayElement> _award;
    std::shared_ptr<ITextDisplayElement> _rank;
    std::shared_ptr<ITextDisplayElement> _txtEndDate;
    std::shared_ptr<UIButton> _fbshare;
};

/// What shares them all needs first.
class TournamentsPageConnectView : public Described<TournamentsPageConnectView, View> {
public:
    static void describe(Description<TournamentsPageConnectView>& entry) {
        entry.asset("element", {"tournaments", "_Components_ComponentTrnConnect"})
            .extras<&TournamentsPageConnectView::_btnConnect>();
    }

protected:
    void onInitialize() override {
        _btnConnect->clicked.add(bound(this, [this] { _bus->tell(StartLogin{LoginEndpointType::FACEBOOK, false}); }));
    }

private:
    std::shared_ptr<UIButton> _btnConnect;
    Shared<Bus> _bus;
};

/// One whose points are being counted.
class TournamentsPageCountingView : public Described<TournamentsPageCountingView, View> {
public:
    // The name is all that is shown: rank and amount belong to the finished entries.
    explicit TournamentsPageCountingView(std::string name) : _tournamentName(std::move(name)) {}

    static void describe(Description<TournamentsPageCountingView>& entry) {
        entry.asset("element", {"tournaments", "_Components_ComponentTrnCounting"})
            .asset<&TournamentsPageCountingView::_name>({.name = "txtTournament"});
    }

protected:
    void onInitialize() override { _name->setText(_tournamentName); }

private:
    std::string _tournamentName;
    std::shared_ptr<ITextDisplayElement> _name;
};

} // namespace

void TournamentsPageHistoryView::onInitialize() {
    const auto refill = bound(this, [this] {
        // Without a parent there is nothing to refresh, and onAddedToView() fills the page when it
        // comes back.
        if (parentView())
            fill();
    });
    _history->updated.add(refill);
    Shared<Bus>()->on<FacebookLoggedIn, FacebookLoggedOut>(refill);
}

void TournamentsPageHistoryView::onAddedToView(View& parent) {
    Described::onAddedToView(parent);
    // fill() needs the list, the notice and the podium, so it has to wait for them.
    callWhenInitialized(bound<&TournamentsPageHistoryView::fill>(this));
}

void TournamentsPageHistoryView::fill() {
    const TournamentsModel::Entries awaited = _player->awaitedResults();
    const auto& finished = _history->finishedTournaments();
    // A row is an id and whether the tournament is finished. One that goes from being counted to
    // finished keeps its id, but still makes the rows differ.
    std::vector<Row> listed;
    for (const auto& tournament : awaited)
        listed.push_back({tournament->id, false});
    for (const auto& tournament : finished)
        listed.push_back({tournament->id, true});
    const auto facebook = _logins->endpoint(LoginEndpointType::FACEBOOK);
    // Only a prize can be shared.
    const bool isToConnect =
        std::ranges::any_of(finished, &FinishedTournamentModel::hasPrize) && facebook && !facebook->isLoggedIn();
    // The empty row stands for the connect entry. It goes with a login, which makes the rows
    // differ, and so the share buttons appear.
    if (isToConnect)
        listed.push_back({});
    // Set before the early return, so notice and podium are right even if no row has changed.
    _noEntry->setVisible(listed.empty());
    // Exactly entriesAbovePodium rows still leave the podium visible; one more hides it.
    _podium->setVisible(listed.size() <= entriesAbovePodium);
    // exchange() stores the new rows and returns the old ones, so old is compared with new and
    // _listed is up to date either way.
    if (std::exchange(_listed, listed) == listed)
        return;
    _list->list().removeAllEntries(UIGridView::Removed::dispose);
    _list->scrollToTop();
    // The entries are added in the same order as the rows above.
    for (const auto& tournament : awaited)
        _list->list().addEntry(create<TournamentsPageCountingView>(tournament->name));
    for (const auto& tournament : finished) {
        // A prize isn't counted as read here: it stays for the dialog that celebrates and claims
        // it.
        _list->list().addEntry(create<TournamentsPageHistoryEntryView>(tournament));
        // Who reads it here needn't be told.
        if (!tournament->hasPrize())
            _wins->countAsRead(*tournament);
    }
    if (isToConnect)
        _list->list().addEntry(create<TournamentsPageConnectView>());
}

} // namespace brisnel
