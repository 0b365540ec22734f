#include "brisnel/tournaments/dialog/TournamentsPageHistoryView.h"

#include "brisnel/ui/FacebookShare.h"
#include "platform/runtime/DateFormatter.h"
#include "sorbel/core/Locale.h"

namespace brisnel {
namespace {

using platform::bound;
using platform::create;

class TournamentsPageHistoryEntryView : public platform::Described<TournamentsPageHistoryEntryView, sorbel::View> {
public:
    explicit TournamentsPageHistoryEntryView(std::shared_ptr<FinishedTournamentModel> tournament)
        : _tournament(std::move(tournament)) {}

    static void describe(platform::Description<TournamentsPageHistoryEntryView>& entry) {
        using Self = TournamentsPageHistoryEntryView;
        entry.asset("element", {"tournaments", "_Components_ComponentTrnRanking"})
            .asset<&Self::_name>({.name = "txtTournament"})
            .asset<&Self::_award>({.name = "txt_prizePool"})
            .asset<&Self::_rank>({.name = "txtRanking"})
            .asset<&Self::_date>({.name = "txtEndDate"})
            .asset<&Self::_shareButton>({.name = "fbshare"});
    }

protected:
    void onInitialize() override {
        _name->setText(_tournament->name);
        _award->setTextWithNumber(_tournament->shownAmount());
        _rank->setTextWithInt(_tournament->rank);
        _date->setTextLocalizationEnabled(false);
        _date->setText(platform::formatDate(_tournament->endTime, sorbel::detectLocale().getString()));
        _share = create<FacebookShare>(_shareButton);
        _shareButton->clicked.add(bound(this, [this] { _share->post(_tournament->result()); }));
    }

private:
    std::shared_ptr<FinishedTournamentModel> _tournament;
    std::shared_ptr<FacebookShare> _share;
    std::shared_ptr<sorbel::ITextDisplayElement> _name;
    std::shared_ptr<sorbel::ITextDisplayElement> _award;
    std::shared_ptr<sorbel::ITextDisplayElement> _rank;
    std::shared_ptr<sorbel::ITextDisplayElement> _date;
    std::shared_ptr<sorbel::UIButton> _shareButton;
};

} // namespace

void TournamentsPageHistoryView::onAddedToView(sorbel::View& parent) {
    Described::onAddedToView(parent);
    callWhenInitialized(bound<&TournamentsPageHistoryView::fill>(this));
}

void TournamentsPageHistoryView::fill() {
    for (const auto& tournament : _history->finishedTournaments())
        if (_listed.insert(tournament->id).second)
            _list->list().addEntry(create<TournamentsPageHistoryEntryView>(tournament));
    _noEntry->setVisible(_listed.empty());
}

} // namespace brisnel
