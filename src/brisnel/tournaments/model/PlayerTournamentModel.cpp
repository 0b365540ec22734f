#include "brisnel/tournaments/model/PlayerTournamentModel.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Find.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"
#include "proto/Reward.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

/// Asks how the tournaments stand that are on: those of a machine, or all of them.
struct GetTournaments {
    static constexpr auto session = Server::Session::present;
    using Answer = proto::Tournaments;

    std::string slotId;
    std::uint32_t playerLevel;
    const char* endpoint = slotId.empty() ? "tournaments_all" : "tournaments_user";

    void write(Record& values) const {
        values.set("playerLevel", playerLevel);
        values.set("slotMachineId", slotId);
    }
};

/// Asks how those have ended that the player was in.
struct GetFinishedTournaments {
    static constexpr const char* endpoint = "get_player_stats_proto";
    static constexpr auto session = Server::Session::present;
    using Answer = std::vector<proto::FinishedTournament>;

    /// Nothing else of the player's progress is used: the game knows better.
    static Answer read(const RestAnswer& answer) { return answer.as<proto::PlayerStats>()->finishedTournaments; }
};

double sinceStart() {
    return Clock::current().sinceStart();
}

bool isRecent(double requested, std::uint32_t seconds) {
    return requested > 0 && sinceStart() - requested < seconds * 1000.0;
}

} // namespace

PlayerTournamentModel::PlayerTournamentModel() {
    using Self = PlayerTournamentModel;
    // Not every way to the lobby tells that the player leaves.
    _bus->on<LeaveTournament, LobbyEntered, PlayerLeaves>(bound<&Self::leftTournament>(this));
    _bus->on<GamePaused>(bound<&Self::onPaused>(this));
    _bus->on<GameResumed>(bound<&Self::onResumed>(this));
    _bus->on<ChangesSaved>(bound<&Self::refreshSoon>(this));
    _stats->xp()->levelUpdated.add(bound<&Self::onLevel>(this));
}

proto::TournamentsBootConfig PlayerTournamentModel::limits() const {
    proto::TournamentsBootConfig limits;
    if (_config->bootstrapConfig)
        limits = _config->bootstrapConfig->tournamentsBootConfig;
    // A 0 would have each device ask all the time, so it counts as nothing said.
    proto::forEachField(
        [](std::string_view, auto& limit) {
            if (*limit == 0)
                limit.clear();
        },
        limits);
    return limits;
}

std::string PlayerTournamentModel::facebookId() const {
    const auto facebook = _logins->endpoint(LoginEndpointType::FACEBOOK);
    return facebook && facebook->isLoggedIn() ? facebook->accountId() : "";
}

// ---- Coming and going

bool PlayerTournamentModel::isActivelyPlayingInTournamentForSlot(const std::string& slotId) const {
    return _activeTournament && findIn(_activeTournament->participatingSlotIds, slotId);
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
    followLastMinute();
    _spinsTillNextSlotUpdateRequest = limits().spinCountRefreshThreshold;
}

void PlayerTournamentModel::leftTournament() {
    if (!_activeTournament)
        return;
    sendTournamentTimeSpent();
    const std::shared_ptr<TournamentEntryModel> left = std::exchange(_activeTournament, nullptr);
    _activeTournamentSlot.clear();
    _lastMoments.clear();
    _questFacts->tournamentName.clear();
    if (left->rankOf(_stats->id) == 0)
        return;
    if (!findIn(*_leftRankedTournaments, left)) {
        _leftRankedTournaments->push_back(left);
        awaitResult(left);
    }
    // The last spins count, too, and the others want to know.
    _changes->flush();
}

bool PlayerTournamentModel::hasRank() const {
    return _activeTournament && _activeTournament->rankOf(_stats->id) > 0;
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
         {fmt::format("{:.0f}", Clock::current().wallTime() - spent), "timestamp"}});
}

// ---- What the player wins

void PlayerTournamentModel::handleSpin(const std::string& slotId, double coinsWon) {
    if (!isActivelyPlayingInTournamentForSlot(slotId)) {
        if (!recentlyRequestedSlotUpdate())
            requestTournamentUpdate(slotId);
        return;
    }
    if (coinsWon > 0)
        addPoints(coinsWon);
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
    ClientLocalLeaderboardModel& board = _activeTournament->clientLeaderboard();
    const auto hasEnough = [&, enough = _activeTournament->minimumScoreToWin] {
        return board.getPlayerScoreByOrxId(_stats->id) >= enough;
    };
    const bool hadEnough = hasEnough();
    board.trackLocalScoreDelta(_stats->id, facebookId(), coins / _activeTournament->scoreDivisor);
    // The others are to hear of it soon.
    if (!hadEnough && hasEnough())
        _changes->flush();
    // The tournament may have ended meanwhile. Whoever hears of this looks, and leaves it.
    _tournaments->updated.dispatch();
}

/// From now on a point takes as much more as the player can bet more, in all tournaments that are known. The server
/// counts so at once, also when it can't be asked.
void PlayerTournamentModel::onLevel(std::uint32_t formerLevel, std::uint32_t level) {
    if (level == formerLevel || _tournaments->getTournaments().empty())
        return;
    const proto::BrisnelConfig& catalogue = *_config->config();
    const std::int64_t formerBet = proto::topBetAt(catalogue, formerLevel), bet = proto::topBetAt(catalogue, level);
    for (const auto& tournament : _tournaments->getTournaments())
        if (formerBet > 0 && bet > 0)
            tournament->scoreDivisor = static_cast<std::uint32_t>(tournament->scoreDivisor * bet / formerBet);
    requestTournamentUpdate();
}

// ---- How the others are doing

bool PlayerTournamentModel::recentlyRequestedSlotUpdate() const {
    return isRecent(*_lastSlotUpdateRequestTime, limits().autoSlotOnlyRefreshMinInterval);
}

bool PlayerTournamentModel::recentlyRequestedFullUpdate() const {
    return isRecent(*_lastFullUpdateRequestTime, limits().autoFullRefreshMinInterval);
}

void PlayerTournamentModel::requestTournamentUpdate(const std::string& slotId) {
    if (suppressUpdates || _isInBackground || !_switches->tournamentsEnabled)
        return;
    _lastSlotUpdateRequestTime = sinceStart();
    if (slotId.empty())
        _lastFullUpdateRequestTime = sinceStart();
    _slotToUpdate = slotId;
    _update->beginAnew();
    // An earlier run of the game may have left before the end.
    if (!isRecent(*_lastHistoryUpdateRequestTime, limits().autoHistoryRefreshMinInterval))
        requestTournamentHistoryUpdate();
    _spinsTillNextSlotUpdateRequest = limits().spinCountRefreshThreshold;
}

void PlayerTournamentModel::askForTournaments() {
    if (suppressUpdates)
        return _update->refused();
    const auto onAnswer = [this](const proto::Tournaments& tournaments) {
        _update->granted();
        _tournaments->readFromMessage(tournaments);
    };
    const auto onFailure = [this] {
        _update->refused();
        updateMissed.dispatch();
    };
    server().ask(GetTournaments{_slotToUpdate, _stats->xp()->level()}, bound(this, onAnswer), bound(this, onFailure));
}

/// It decides who wins what. So the players learn twice more how the others are doing, also who only watches. At the
/// end the server has to know all that counts, also while the player is in a bonus game.
void PlayerTournamentModel::followLastMinute() {
    const double leftMs = _activeTournament->serverEndDate - ServerTime::instance().time();
    _lastMoments.clear();
    for (const double beforeEndMs : {60'000, 20'000, 0}) {
        if (leftMs < beforeEndMs)
            continue;
        _lastMoments.emplace_back().set(leftMs - beforeEndMs, bound(this, [this, beforeEndMs] {
                                            _changes->flush();
                                            if (beforeEndMs > 0)
                                                refreshSoon();
                                        }));
    }
}

/// When the server has counted what was just saved, here and elsewhere.
void PlayerTournamentModel::refreshSoon() {
    constexpr double untilCountedMs = 5000;
    _refresh.set(untilCountedMs, bound(this, [this] {
                     if (_activeTournament)
                         requestTournamentUpdate(_activeTournamentSlot);
                 }));
}

// ---- How tournaments have ended

TournamentsModel::Entries PlayerTournamentModel::awaitedResults() const {
    TournamentsModel::Entries awaited = *_leftRankedTournaments;
    std::erase_if(awaited, [&](const auto& left) { return !left->hasEnded() || _history->isFinished(left->id); });
    return awaited;
}

/// Looks at the clock now and then, which may be put right meanwhile.
void PlayerTournamentModel::awaitResult(const std::shared_ptr<TournamentEntryModel>& left, int numRequests) {
    constexpr double betweenLooksMs = 30'000;
    const double leftMs = left->msUntilDecided();
    const auto lookAgain = [&](double ms, int number) {
        after(ms, bound(this, [this, left, number] { awaitResult(left, number); }));
    };
    if (leftMs > 0)
        return lookAgain(std::min(leftMs, betweenLooksMs), numRequests);
    if (numRequests == 0 || _history->isFinished(left->id))
        std::erase(*_leftRankedTournaments, left);
    if (!findIn(*_leftRankedTournaments, left))
        return;
    requestTournamentHistoryUpdate();
    lookAgain(betweenLooksMs, numRequests - 1);
}

void PlayerTournamentModel::requestTournamentHistoryUpdate() {
    _lastHistoryUpdateRequestTime = sinceStart();
    // What was won without a network counts, too, once the server has it.
    _saves->syncSaveToServer(bound(this, [this] {
        server().ask(GetFinishedTournaments{},
                     bound<&PlayerTournamentHistoryModel::readFromServerHistory>(_history.get()));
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
    if (!_leftRankedTournaments->empty())
        requestTournamentHistoryUpdate();
}

} // namespace brisnel
