/*
 * Keeps the tournament bar of one machine in step with the models. A timer polls, and news from
 * the tournaments model lead to `render`, which finds the tournament, joins it and hands it to the
 * bar, the larger view and the leaderboard. The end comes from the countdown or from a render that
 * finds it past, and both go through `onEnded`. `_previousRows` and `_previousPlayer` hold the
 * last update, against which the animations are chosen.
 */
#include "brisnel/tournaments/hud/TournamentsHUDMediator.h"

#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"
#include "platform/core/Log.h"

#include <algorithm>

namespace brisnel {

void TournamentsHUDMediator::onRegister() {
    using Self = TournamentsHUDMediator;
    view().maxView().timer().completed.add(bound<&Self::onEnded>(this));
    view().maxView().tournamentsButton().clicked.add(bound<&Self::openTournaments>(this));
    view().maxView().moreButton().clicked.add(bound(this, [this] { bus().tell(TournamentPrizesOpened{}); }));
    view().moreView().tournamentsButton().clicked.add(bound<&Self::openTournaments>(this));
    view().bindEvent(TournamentsSlotButtonEntryView::EVENT_SLOT_BUTTON_CLICKED, bound<&Self::goToMachine>(this));
    bus().on(bound<&Self::onSpinStarted>(this));
    _tournaments->updated.add(bound<&Self::render>(this));

    const auto pause = std::make_shared<TickingTimer>(_player->limits().autoSlotOnlyRefreshMinInterval * 1000, endless,
                                                      bound<&Self::poll>(this));
    pause->start();
    // The local pointer ends with this method, so the tick handler has to keep the timer alive.
    view().addTickHandler(pause);
    poll();
}

// ---- How the tournament goes

void TournamentsHUDMediator::poll() {
    // Until the bar has appeared, a tournament that is already known is shown without a request,
    // and otherwise each poll asks. Afterwards a poll asks only if no request for a machine was
    // made recently.
    if (!_hasAppeared && findTournament())
        render();
    else if (!_hasAppeared || !_player->recentlyRequestedSlotUpdate())
        _player->requestTournamentUpdate(view().slotId());
}

std::shared_ptr<TournamentEntryModel> TournamentsHUDMediator::findTournament() const {
    // The tournament that the player is in goes before whatever the model lists for this machine.
    if (_player->isActivelyPlayingInTournamentForSlot(view().slotId()))
        return _player->activeTournament();
    return _tournaments->getActiveTournamentEntryModelBySlotId(view().slotId());
}

void TournamentsHUDMediator::render() {
    const auto tournament = findTournament();
    if (!tournament)
        return goInactive();
    if (!std::exchange(_hasAppeared, true))
        view().appear();
    // Compared before the joining below, while the player model still holds the former tournament.
    // Repeated renders of the same one thus write no log.
    if (tournament != _player->activeTournament())
        logDebug("Tournament {} is starting {} and ending {}", tournament->id, tournament->serverStartDate,
                 tournament->serverEndDate);
    // Has to come before the check for the end, because onEnded() works on the player's active
    // tournament.
    _player->startedPlayingTournamentInSlot(tournament, view().slotId());
    TournamentsMaxHUDView& bar = view().maxView();
    if (tournament->hasEnded()) {
        onEnded();
    } else {
        view().setActive(true);
        // Opens the bar again only if a spin has folded it, not if it was small already.
        if (std::exchange(_isFoldedForNow, false))
            view().showMaxView();
        bar.timer().setTimeRange(tournament->serverStartDate, tournament->serverEndDate);
    }
    bar.update(*tournament);
    view().moreView().populateSlotButtons(slotsOf(*tournament), tournament->id, {view().slotId(), tournament->id});
    view().moreView().setPrizeList(tournament->prizeTable);
    showLeaderboard(*tournament);
}

std::vector<std::shared_ptr<SlotModel>> TournamentsHUDMediator::slotsOf(const TournamentEntryModel& tournament) const {
    std::vector<std::shared_ptr<SlotModel>> slots;
    for (const std::string& id : tournament.participatingSlotIds)
        if (auto slot = _stats->getSlot(id))
            slots.push_back(std::move(slot));
    return slots;
}

void TournamentsHUDMediator::showLeaderboard(const TournamentEntryModel& tournament) {
    const auto board = tournament.freshestLeaderboard();
    // Without a leaderboard the rows are empty, yet the bar still gets the minimum score. The
    // previous rows are left as they were for the next comparison.
    const auto rows = board ? board->getPlayerEntriesAroundOrxId(_stats->id, _player->facebookId())
                            : TournamentLeaderboardModel::Entries();
    view().maxView().updateLeaderBoard({rows, _stats->id, tournament.minimumScoreToWin});
    if (!board)
        return;
    view().moreView().updateTopPlayers(tournament);
    showChanges(rows);
}

/// One after the other, those rows move where somebody else is now.
void TournamentsHUDMediator::showChanges(const TournamentLeaderboardModel::Entries& rows) {
    constexpr double firstDelay = 0.5, betweenRows = 1;
    // The delay grows only for rows that changed. If rows 0 and 2 did, they move after 1.5 and 2.5
    // seconds, and row 1 takes up no time.
    double delay = firstDelay;
    for (std::size_t index = 0; index < rows.size(); ++index) {
        const TournamentPlayerEntryModel& row = *rows[index];
        TournamentsHUDPlayerInfoView& shown = view().maxView().row(index);
        const bool isPlayer = row.id == _stats->id;
        if (isPlayer)
            showProgress(row, shown);
        // A row counts as the same only with the same player and rank at the same place. On the
        // first leaderboard there is nothing to compare with, so all rows move.
        const bool isSame = index < _previousRows.size() && _previousRows[index]->id == row.id &&
                            _previousRows[index]->rank == row.rank;
        if (!isSame)
            shown.playAnimation(delay += betweenRows);
        // Whoever is ahead of the player isn't known yet.
        shown.showSpinner(index == 0 && isPlayer && row.rank > 1);
    }
    _previousRows = rows;
}

/// Whoever wins points sees them at once, and feels it when somebody is overtaken.
void TournamentsHUDMediator::showProgress(const TournamentPlayerEntryModel& player,
                                          TournamentsHUDPlayerInfoView& shown) {
    // Stored before any return, so that the next comparison starts from this update even if
    // nothing is animated now.
    const auto previous = std::exchange(_previousPlayer, player);
    if (!previous || previous->score >= player.score)
        return;
    shown.coinUpdateAnimation(previous->score);
    // A smaller number is a better rank: going from 5 to 3 passes, staying at 3 ends here. A
    // previous rank of 0 means none, so the step from 0 to 12 passes too.
    if (!_player->hasRank() || (previous->rank > 0 && previous->rank <= player.rank))
        return;
    shown.playAnimation(0);
    view().triggerNodeEvent("overtaking", "tournament");
}

// ---- How it ends

void TournamentsHUDMediator::goInactive() {
    if (_player->isActivelyPlayingInTournamentForSlot(view().slotId())) {
        // The id is read before leaving, while the active tournament is still there to be
        // dereferenced.
        logDebug("Tournament {} went inactive.", _player->activeTournament()->id);
        _player->leftTournament();
    }
    if (_hasAppeared)
        view().setActive(false);
}

/// The countdown tells of it, or news that come first. It may also have ended while the player was in a bonus game, or
/// the phone in a pocket: once it is decided, the result alone is news.
void TournamentsHUDMediator::onEnded() {
    // A copy of the pointer, as the entry is still needed after goInactive() has made the player
    // leave.
    const auto tournament = _player->activeTournament();
    if (!tournament)
        return;
    goInactive();
    if (tournament->msUntilDecided() > 0) {
        // Only a player without a rank has missed the minimum. With a minimum of 5,000, an
        // unranked player gets 5,000 and a ranked one 0.
        const std::int64_t missedPoints = tournament->rankOf(_stats->id) == 0 ? tournament->minimumScoreToWin : 0;
        _dialogs->show(DialogQueue::Place::tournamentWin,
                       create<TournamentEndedDialogView>(view().slotId(), tournament->id, missedPoints));
    }
    // The next one may have begun.
    _player->requestTournamentUpdate(view().slotId());
}

// ---- What the player does

void TournamentsHUDMediator::onSpinStarted(const SpinStarted& event) {
    if (!event.isByHand)
        return;
    view().showMoreView(false);
    if (!_hasAppeared || _player->isActivelyPlayingInTournamentForSlot(view().slotId()))
        return;
    // Adds to the flag rather than setting it. A second spin finds the large bar hidden already,
    // and a plain assignment would forget that it has to be opened again.
    _isFoldedForNow |= view().maxView().element()->isVisible();
    view().showMinView();
}

void TournamentsHUDMediator::openTournaments() {
    // There may be no active tournament, so the pointer is checked before its id is read.
    const auto& tournament = _player->activeTournament();
    view().setBlockBackButton();
    bus().tell(ShowTournaments{.slotId = view().slotId(), .tournamentId = tournament ? tournament->id : ""});
}

void TournamentsHUDMediator::goToMachine(const IDataEvent& event) {
    bus().tell(EnterMachine{.slotId = event.get("slotId").text(),
                            .direction = DirectionConstants::FROM_TOURNAMENTS_HUD_TO_BASE_MODE});
}

} // namespace brisnel
