/*
 * Keeps the players of a tournament ordered by score, with a second board that runs ahead of the
 * server by the player's own points. That board works on copies of the server's entries, so its
 * changes of rank never reach the first. Points and server answers mark it dirty; sorting and
 * ranking follow at once after points, but after an answer they wait until they are next needed.
 */
#include "brisnel/tournaments/model/TournamentLeaderboardModel.h"

#include <algorithm>
#include <cmath>

namespace brisnel {

using Entry = TournamentPlayerEntryModel;

TournamentLeaderboardModel::TournamentLeaderboardModel(const proto::Leaderboard& leaderboard) {
    for (const proto::PlayerEntry& entry : leaderboard.playerEntries)
        _entries.push_back(std::make_shared<Entry>(entry));
    sort();
}

void TournamentLeaderboardModel::sort() {
    // Rank 0 is the last one: below it, the numbers begin anew at the highest.
    std::ranges::stable_sort(_entries, [](const auto& one, const auto& other) {
        return one->score != other->score ? one->score > other->score : one->rank - 1 < other->rank - 1;
    });
}

std::shared_ptr<Entry> TournamentLeaderboardModel::find(std::string_view id) const {
    const auto found = std::ranges::find(_entries, id, [](const auto& entry) -> std::string_view { return entry->id; });
    return found == _entries.end() ? nullptr : *found;
}

std::uint32_t TournamentLeaderboardModel::getPlayerRankByOrxId(std::string_view id) const {
    const auto entry = find(id);
    return entry ? entry->rank : 0;
}

std::int64_t TournamentLeaderboardModel::getPlayerScoreByOrxId(std::string_view id) const {
    const auto entry = find(id);
    return entry ? entry->score : 0;
}

TournamentLeaderboardModel::Entries TournamentLeaderboardModel::getTopThreePlayers() const {
    return {_entries.begin(), _entries.begin() + std::min<std::ptrdiff_t>(3, std::ssize(_entries))};
}

TournamentLeaderboardModel::Entries
TournamentLeaderboardModel::getPlayerEntriesAroundOrxId(const std::string& id, const std::string& externalId) {
    const std::ptrdiff_t count = std::ssize(_entries);
    const std::ptrdiff_t player = std::ranges::find(_entries, find(id)) - _entries.begin();
    // An unknown id gives null from find, which matches no entry. The row made for it has no score
    // or rank and isn't added to the board.
    if (player == count) {
        Entries rows(_entries.end() - std::min<std::ptrdiff_t>(2, count), _entries.end());
        rows.push_back(std::make_shared<Entry>(id, externalId));
        return rows;
    }
    // Somebody far ahead isn't the next to overtake.
    const auto isNext = [&](const Entry& above) {
        const std::int64_t rank = _entries[player]->rank;
        return rank == 0 || rank - above.rank <= 1;
    };
    // One of rank 10 right behind rank 3 gets no row above, as 10 - 3 is more than 1.
    std::ptrdiff_t first = player > 0 && isNext(*_entries[player - 1]) ? player - 1 : player;
    Entries rows(_entries.begin() + first, _entries.begin() + std::min(player + 2, count));
    // With five players of neighbouring ranks, the third gets rows 2 to 4, the first 1 to 3 and
    // the last 3 to 5.
    if (player == count - 1 && player >= 2)
        rows.insert(rows.begin(), _entries[player - 2]);
    else if (rows.size() == 2 && player + 2 < count)
        rows.push_back(_entries[player + 2]);
    return rows;
}

void ClientLocalLeaderboardModel::mergeFrom(const TournamentLeaderboardModel& leaderboard) {
    _entries.clear();
    if (_localEntry)
        _entries.push_back(_localEntry);
    for (const auto& entry : leaderboard.playerEntries()) {
        if (_localEntry && _localEntry->id == entry->id) {
            // The object is filled in place because the board holds the same one. The higher score
            // stays: 90 here beats 80 from the server.
            const std::int64_t score = std::max(_localEntry->score, entry->score);
            *_localEntry = *entry;
            _localEntry->score = score;
        } else {
            _entries.push_back(std::make_shared<Entry>(*entry));
        }
    }
    _isDirty = true;
}

void ClientLocalLeaderboardModel::trackLocalScoreDelta(const std::string& id, const std::string& externalId,
                                                       double points) {
    // Rounds down, so 2.7 counts as 2 and -0.5 as -1. The fraction isn't carried to the next call.
    const auto delta = static_cast<std::int64_t>(std::floor(points));
    if (delta == 0)
        return;
    if (!_localEntry || _localEntry->id != id)
        _localEntry = find(id);
    if (!_localEntry) {
        _localEntry = std::make_shared<Entry>(id, externalId);
        // Starts level with the last rank, so that the check below can make it the next: behind
        // rank 5, a newcomer with points gets 6.
        _localEntry->rank = _entries.empty() ? 0 : _entries.back()->rank;
        _entries.push_back(_localEntry);
    }
    _localEntry->score = std::max<std::int64_t>(0, _localEntry->score + delta);
    _isDirty = true;
    checkLeaderboardRanks();
}

ClientLocalLeaderboardModel::Entries
ClientLocalLeaderboardModel::getPlayerEntriesAroundOrxId(const std::string& id, const std::string& externalId) {
    checkLeaderboardRanks();
    return Described::getPlayerEntriesAroundOrxId(id, externalId);
}

void ClientLocalLeaderboardModel::checkLeaderboardRanks() {
    if (!std::exchange(_isDirty, false))
        return;
    sort();
    takeRankOfNext();
    // An entry with points whose rank equals the one above moves down by one, and this carries on:
    // 1, 2, 2, 3 becomes 1, 2, 3, 4. Gaps stay, so 1, 2, 2, 7 becomes 1, 2, 3, 7.
    std::uint32_t previousRank = 0;
    for (const auto& entry : _entries) {
        if (entry->score > 0 && entry->rank == previousRank)
            ++entry->rank;
        previousRank = entry->rank;
    }
}

// Needs the sorted order. If the player's 3 now stands before a 2, both have 2 afterwards, and the
// walk in checkLeaderboardRanks moves the other to 3.
void ClientLocalLeaderboardModel::takeRankOfNext() {
    const auto local = std::ranges::find(_entries, _localEntry);
    if (local == _entries.end() || local + 1 == _entries.end())
        return;
    (*local)->rank = std::min((*local)->rank, local[1]->rank);
}

} // namespace brisnel
