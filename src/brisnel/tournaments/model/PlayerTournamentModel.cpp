#include "brisnel/tournaments/model/PlayerTournamentModel.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/rest/RestServiceCommandEvent.h"
#include "brisnel/save/SaveResponseEvent.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace brisnel {

using platform::bound;
using Request = RestServiceCommandEvent;

namespace {

double sinceStart() {
    return platform::Clock::current().sinceStart();
}

bool isRecent(double requested, std::uint32_t seconds) {
    return requested > 0 && sinceStart() - requested < seconds * 1000.0;
}

} // namespace

PlayerTournamentModel::PlayerTournamentModel() {
    using Self = PlayerTournamentModel;
    // Not every way to the lobby tells that the player leaves.
    for (const char* type : {LeaveTournament::TYPE, LobbyEntered::TYPE})
        _bus->addEventListener(type, bound<&Self::leftTournament>(this));
    _bus->addEventListener(sorbel::GameEvents::PAUSED, bound<&Self::onPaused>(this));
    _bus->addEventListener(sorbel::GameEvents::RESUMED, bound<&Self::onResumed>(this));
    _bus->addEventListener(SaveResponseEvent::SAVE_SUCCESSFUL, bound<&Self::refreshAfterSave>(this));
    _history->playerChanged.add(bound<&Self::reset>(this));
}

const proto::TournamentsBootConfig& PlayerTournamentModel::limits() const {
    static const proto::TournamentsBootConfig defaults;
    return _config->bootstrapConfig ? *_config->bootstrapConfig->tournamentsBootConfig : defaults;
}

std::string PlayerTournamentModel::facebookId() const {
    const auto facebook = _logins->endpoint(LoginEndpointType::FACEBOOK);
    return facebook && facebook->isLoggedIn() ? facebook->accountId() : "";
}

// ---- Coming and going

bool PlayerTournamentModel::isActivelyPlayingInTournamentForSlot(const std::string& slotId) const {
    if (!_activeTournament)
        return false;
    const auto& slots = _activeTournament->participatingSlotIds;
    return std::ranges::find(slots, slotId) != slots.end();
}

void PlayerTournamentModel::startedPlayingTournamentInSlot(std::shared_ptr<TournamentEntryModel> tournament,
                                                           const std::string& slotId) {
    if (tournament == _activeTournament && slotId == _activeTournamentSlot)
        return;
    if (tournament == _activeTournament)
        sendTournamentTimeSpent();
    else
        leftTournament();
    _playingSince = sinceStart();
    _activeTournament = std::move(tournament);
    _activeTournamentSlot = slotId;
    _questFacts->tournamentName = _activeTournament->name;
    _spinsTillNextSlotUpdateRequest = limits().spinCountRefreshThreshold;
}

void PlayerTournamentModel::leftTournament() {
    if (!_activeTournament)
        return;
    if (hasRank()) {
        if (std::ranges::find(_leftRankedTournaments, _activeTournament) == _leftRankedTournaments.end())
            _leftRankedTournaments.push_back(_activeTournament);
        // The last spins count, too, if the server hears of them soon. After the end it takes its time to decide.
        constexpr double untilDecidedMs = 12'000;
        const double untilEndMs = _activeTournament->serverEndDate - sorbel::ServerTime::instance().time();
        _changes->flush();
        awaitResult(std::max(untilEndMs, 0.0) + untilDecidedMs);
    }
    sendTournamentTimeSpent();
    _activeTournament = nullptr;
    _activeTournamentSlot.clear();
    _questFacts->tournamentName.clear();
}

void PlayerTournamentModel::reset() {
    leftTournament();
    _leftRankedTournaments.clear();
}

void PlayerTournamentModel::awaitResult(double delayMs, int numRequests) {
    constexpr double betweenRequestsMs = 30'000;
    platform::after(delayMs, bound(this, [this, numRequests] {
                        if (!isResultDue())
                            return;
                        requestTournamentHistoryUpdate();
                        if (numRequests > 1)
                            awaitResult(betweenRequestsMs, numRequests - 1);
                    }));
}

bool PlayerTournamentModel::hasRank() const {
    const auto board = _activeTournament ? _activeTournament->freshestLeaderboard() : nullptr;
    const auto player = board ? board->find(_stats->id) : nullptr;
    return player && player->rank > 0 && player->score >= _activeTournament->minimumScoreToWin;
}

void PlayerTournamentModel::sendTournamentTimeSpent() {
    if (!_activeTournament)
        return;
    constexpr double second = 1000;
    const double now = sinceStart(), spent = now - std::exchange(_playingSince, now);
    if (spent < second)
        return;
    _analytics->submitEventWithAutoParameters(
        AnalyticsEvents::TOURNAMENTS_TIME_SPENT, {"level", "xp", "coins", "diamonds"},
        {{_activeTournament->name, "name"},
         {_activeTournament->id, "id"},
         {_activeTournamentSlot, "machine"},
         {fmt::format("{:.0f}", std::floor(spent / second)), "elapsedTime"},
         {fmt::format("{:.0f}", platform::Clock::current().wallTime() - spent), "timestamp"}});
}

// ---- What the player wins

void PlayerTournamentModel::handleSpin(const std::string& slotId, double coinsWon) {
    if (!isActivelyPlayingInTournamentForSlot(slotId)) {
        if (!recentlyRequestedSlotUpdate())
            requestTournamentUpdate(slotId);
        return;
    }
    if (coinsWon > 0) {
        const auto hasEnough = [&] {
            return _activeTournament->clientLeaderboard().getPlayerScoreByOrxId(_stats->id) >=
                   _activeTournament->minimumScoreToWin;
        };
        const bool hadEnough = hasEnough();
        addPoints(coinsWon);
        // The others are to hear of it soon.
        if (!hadEnough && hasEnough())
            _changes->flush();
    }
    if (_spinsTillNextSlotUpdateRequest <= 1)
        requestTournamentUpdate(slotId);
    else
        --_spinsTillNextSlotUpdateRequest;
}

void PlayerTournamentModel::handleGamble(const std::string& slotId, double balanceChange) {
    if (isActivelyPlayingInTournamentForSlot(slotId) && balanceChange > 0) {
        addPoints(balanceChange);
        _changes->flush();
    }
    suppressUpdates = false;
}

void PlayerTournamentModel::addPoints(double coins) {
    _activeTournament->clientLeaderboard().trackLocalScoreDelta(_stats->id, facebookId(),
                                                                coins / _activeTournament->scoreDivisor);
    _tournaments->updated.dispatch();
}

// ---- How the others are doing

bool PlayerTournamentModel::recentlyRequestedSlotUpdate() const {
    return isRecent(_lastSlotUpdateRequestTime, limits().autoSlotOnlyRefreshMinInterval);
}

bool PlayerTournamentModel::recentlyRequestedFullUpdate() const {
    return isRecent(_lastFullUpdateRequestTime, limits().autoFullRefreshMinInterval);
}

void PlayerTournamentModel::requestTournamentUpdate(const std::string& slotId) {
    if (suppressUpdates || _isInBackground || !_switches->tournamentsEnabled)
        return;
    _lastSlotUpdateRequestTime = sinceStart();
    if (slotId.empty()) {
        _lastFullUpdateRequestTime = _lastSlotUpdateRequestTime;
        _bus->dispatchEvent(Request(Request::GET_TOURNAMENTS_ALL));
    } else {
        _bus->dispatchEvent(Request(Request::GET_TOURNAMENTS_BY_USER, platform::record({{"slotMachineId", slotId}})));
    }
    if (isResultDue() && !isRecent(_lastHistoryUpdateRequestTime, limits().autoHistoryRefreshMinInterval))
        requestTournamentHistoryUpdate();
    _spinsTillNextSlotUpdateRequest = limits().spinCountRefreshThreshold;
}

bool PlayerTournamentModel::isResultDue() {
    std::erase_if(_leftRankedTournaments, [&](const auto& left) { return _history->isFinished(left->id); });
    return std::ranges::any_of(_leftRankedTournaments, [](const auto& left) { return left->hasEnded(); });
}

void PlayerTournamentModel::requestTournamentHistoryUpdate() {
    _lastHistoryUpdateRequestTime = sinceStart();
    _bus->dispatchEvent(Request(Request::TOURNAMENT_HISTORY));
}

void PlayerTournamentModel::refreshAfterSave() {
    constexpr double untilCountedMs = 5000;
    platform::after(untilCountedMs, bound(this, [this] {
                        if (_activeTournament)
                            requestTournamentUpdate(_activeTournamentSlot);
                    }));
}

// ---- The game goes to the background, and comes back

void PlayerTournamentModel::onPaused() {
    _isInBackground = true;
    sendTournamentTimeSpent();
}

void PlayerTournamentModel::onResumed() {
    _isInBackground = false;
    if (_stats->id.empty())
        return;
    _playingSince = sinceStart();
    requestTournamentUpdate(_activeTournamentSlot);
}

} // namespace brisnel
