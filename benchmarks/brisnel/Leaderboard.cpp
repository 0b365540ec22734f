/*
 * Compares keeping a leaderboard of a thousand players up to date with sorting as many rows. The
 * update changes one player's score, then asks for the rows around that player and for the top
 * three, as a view would need after a win. Both sides run in turn on data made beforehand, so
 * building the board isn't timed.
 */
#include "Measure.h"
#include "brisnel/tournaments/model/TournamentLeaderboardModel.h"

#include <algorithm>
#include <random>

using namespace brisnel;

namespace {

constexpr int players = 1000;

// Scores fall by 10 from place to place: player0 has 10,000 and rank 1, player500 has 5000 and
// rank 501, player999 has 10 and rank 1000.
proto::Leaderboard makeBoard() {
    proto::Leaderboard board;
    for (int place = 0; place < players; ++place)
        board.playerEntries.push_back({.id = "player" + std::to_string(place),
                                       .score = static_cast<std::uint64_t>((players - place) * 10),
                                       .rank = static_cast<std::uint32_t>(place + 1)});
    return board;
}

/// What a winning spin costs on a full leaderboard, against sorting its rows once.
double updateRatio() {
    const TournamentLeaderboardModel server(makeBoard());
    ClientLocalLeaderboardModel board;
    board.mergeFrom(server);
    double points = 15;
    const auto update = [&] {
        // Up and down, past many others.
        board.trackLocalScoreDelta("player500", "", points = -points);
        bench::DoNotOptimize(board.getPlayerEntriesAroundOrxId("player500", ""));
        bench::DoNotOptimize(board.getTopThreePlayers());
    };
    TournamentLeaderboardModel::Entries mixed = server.playerEntries();
    // The fixed seed gives the same disorder in each run of the program, which keeps the results
    // comparable.
    std::ranges::shuffle(mixed, std::mt19937(1));
    const auto sort = [&] {
        // Each run sorts a new copy, since rows that are already in order would make a different
        // baseline. The copying counts as part of it.
        TournamentLeaderboardModel::Entries rows = mixed;
        std::ranges::sort(rows, std::greater(), [](const auto& row) { return row->score; });
        bench::DoNotOptimize(rows);
    };
    return bench::ratio(update, sort);
}

const bool isLeaderboardRegistered = bench::add({"leaderboard_update", "x", 2, updateRatio});

} // namespace
