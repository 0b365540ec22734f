/*
 * Fills the known tournaments from the server's answers and tells which of them run, have ended or
 * give a player a rank. An answer finds its tournament by id and updates the same object, so
 * whoever holds it sees the new state. The server's board is replaced as a whole, while the
 * client's board, once made, lives on and takes the new one in.
 */
#include "brisnel/tournaments/model/TournamentsModel.h"

#include "platform/core/Find.h"
#include "sorbel/core/ServerTime.h"

#include <algorithm>

namespace brisnel {
namespace {

double serverTime() {
    return ServerTime::instance().time();
}

template <class T, class Field>
void takeIfNamed(T& own, const Field& named) {
    if (named.has())
        own = static_cast<T>(*named);
}

} // namespace

void TournamentEntryModel::readFromMessage(const proto::Tournament& message) {
    id = message.id;
    participatingSlotIds = message.participatingSlots;
    takeIfNamed(name, message.name);
    takeIfNamed(serverStartDate, message.startTime);
    takeIfNamed(serverEndDate, message.endTime);
    takeIfNamed(numParticipants, message.noOfParticipants);
    takeIfNamed(weight, message.weight);
    takeIfNamed(minimumScoreToWin, message.minimumScoreToWin);
    takeIfNamed(scoreDivisor, message.scoreDivisor);
    // A divisor can't be 0, so the message's default takes its place.
    if (scoreDivisor == 0)
        scoreDivisor = proto::Tournament().scoreDivisor;
    if (message.prizeTable.has()) {
        std::vector<proto::Prize> former = std::move(prizeTable.prizes);
        prizeTable = message.prizeTable;
        // A table without prizes still brings its other values, but the prizes known before stay.
        // They are moved out first because the assignment would overwrite them.
        if (prizeTable.prizes.empty())
            prizeTable.prizes = std::move(former);
    }
    if (!message.leaderboard.has())
        return;
    _leaderboard = create<TournamentLeaderboardModel>(*message.leaderboard);
    if (_clientLeaderboard)
        _clientLeaderboard->mergeFrom(*_leaderboard);
}

bool TournamentEntryModel::isRunning() const {
    return serverStartDate > 0 && serverStartDate < serverTime() && !hasEnded();
}

bool TournamentEntryModel::hasEnded() const {
    return serverEndDate <= serverTime();
}

// Counts 12 seconds from the end: 5 seconds after it, 7000 are left. Later the result is negative.
double TournamentEntryModel::msUntilDecided() const {
    constexpr double decisionMs = 12'000;
    return serverEndDate + decisionMs - serverTime();
}

ClientLocalLeaderboardModel& TournamentEntryModel::clientLeaderboard() {
    if (!_clientLeaderboard) {
        _clientLeaderboard = create<ClientLocalLeaderboardModel>();
        // Without a server board this one starts empty, and readFromMessage merges the first that
        // comes.
        if (_leaderboard)
            _clientLeaderboard->mergeFrom(*_leaderboard);
    }
    return *_clientLeaderboard;
}

std::shared_ptr<TournamentLeaderboardModel> TournamentEntryModel::freshestLeaderboard() const {
    return _clientLeaderboard ? _clientLeaderboard : _leaderboard;
}

// With a minimum of 100, a score of 99 gives 0 whatever the board says. An unknown player has
// score 0 and rank 0, so the result is 0 even without a minimum.
std::uint32_t TournamentEntryModel::rankOf(std::string_view playerId) const {
    const auto board = freshestLeaderboard();
    return board && board->getPlayerScoreByOrxId(playerId) >= minimumScoreToWin ? board->getPlayerRankByOrxId(playerId)
                                                                                : 0;
}

void TournamentsModel::readFromMessage(const proto::Tournaments& answer) {
    for (const proto::Tournament& message : answer.tournaments) {
        // What has ended is passed over, so a known tournament keeps its last state and an unknown
        // one isn't added.
        if (message.endTime.has() && static_cast<double>(*message.endTime) <= serverTime())
            continue;
        auto known = std::ranges::find(*_tournaments, *message.id, [](const auto& entry) { return entry->id; });
        // Inserting can move the list's storage, so the iterator must be taken anew from insert.
        if (known == _tournaments->end())
            known = _tournaments->insert(known, create<TournamentEntryModel>());
        (*known)->readFromMessage(message);
    }
    updated.dispatch();
}

std::shared_ptr<TournamentEntryModel>
TournamentsModel::getActiveTournamentEntryModelBySlotId(const std::string& slotId) const {
    const auto found = std::ranges::find_if(*_tournaments, [&](const auto& tournament) {
        return tournament->isRunning() && findIn(tournament->participatingSlotIds, slotId);
    });
    return found == _tournaments->end() ? nullptr : *found;
}

} // namespace brisnel
