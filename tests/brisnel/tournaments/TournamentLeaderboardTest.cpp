/*
 * Checks how a leaderboard orders its rows, which rows it picks around a player, and how points
 * scored locally are laid over what the server sent. Small messages are turned into a model and
 * read back as ranks or as rows of text. A local board starts empty, takes the server's rows
 * through mergeFrom and moves the player with trackLocalScoreDelta, so the order of these calls
 * decides what the later checks see.
 */
#include "brisnel/tournaments/model/TournamentLeaderboardModel.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;

namespace {

using Ranks = std::vector<std::uint32_t>;

/// Players named by their ranks, each with fewer points than the one before.
proto::Leaderboard boardOf(const Ranks& ranks) {
    proto::Leaderboard board;
    // The score is lowered before it is stored, so the ranks {1, 58, 59} get 990, 980 and 970
    // points.
    std::uint64_t score = 1000;
    for (const std::uint32_t rank : ranks)
        board.playerEntries.push_back({.id = std::to_string(rank), .score = score -= 10, .rank = rank});
    return board;
}

// The rows keep the order of the entries, so comparing them checks the sorting too.
std::vector<std::string> describe(const TournamentLeaderboardModel::Entries& entries) {
    std::vector<std::string> rows;
    for (const auto& entry : entries)
        rows.push_back(entry->id + " " + std::to_string(entry->score) + " #" + std::to_string(entry->rank));
    return rows;
}

} // namespace

TEST(TournamentLeaderboardTest, ShowsThePlayerAmongThoseWhoAreNext) {
    struct Case {
        Ranks board;
        const char* player;
        Ranks shown;
    };
    // At most three rows are expected. 58 stands between 57 and 59; 7 has a gap above it, so the
    // two below fill up; 58 at the end takes two from above, even the distant 3. A player who is
    // not on the board comes last with rank 0, also when the board is empty.
    for (const Case& expected : {Case{{1, 2, 3, 57, 58, 59}, "58", {57, 58, 59}},
                                 {{1, 2, 3, 57, 58, 59}, "1", {1, 2, 3}},
                                 {{1, 2, 3, 7, 8, 9}, "7", {7, 8, 9}},
                                 {{1, 2, 3, 57, 58}, "58", {3, 57, 58}},
                                 {{1, 2, 3, 58}, "58", {2, 58}},
                                 {{1, 2}, "2", {1, 2}},
                                 {{1, 3}, "3", {3}},
                                 {{1}, "1", {1}},
                                 {{1, 2, 3, 4}, "me", {3, 4, 0}},
                                 {{}, "me", {0}}}) {
        TournamentLeaderboardModel board(boardOf(expected.board));
        Ranks shown;
        for (const auto& entry : board.getPlayerEntriesAroundOrxId(expected.player, ""))
            shown.push_back(entry->rank);
        EXPECT_EQ(shown, expected.shown) << expected.player << " of " << testing::PrintToString(expected.board);
    }
}

TEST(TournamentLeaderboardTest, PutsTheBetterRankFirstAtTheSameScore) {
    const proto::Leaderboard message{.playerEntries = {{.id = "none", .score = 100},
                                                       {.id = "fifth", .score = 100, .rank = 5},
                                                       {.id = "less", .score = 90, .rank = 1},
                                                       {.id = "second", .score = 100, .rank = 2}}};
    // Points count before rank, so rank 1 with 90 points comes last. Among equals an unset rank,
    // which reads as 0, goes behind 2 and 5, not before them.
    EXPECT_THAT(describe(TournamentLeaderboardModel(message).playerEntries()),
                ElementsAre("second 100 #2", "fifth 100 #5", "none 100 #0", "less 90 #1"));
}

TEST(TournamentLeaderboardTest, WhoeverIsOvertakenGivesTheRankAway) {
    const proto::Leaderboard message{.playerEntries = {{.id = "a", .score = 100, .rank = 1},
                                                       {.id = "b", .score = 80, .rank = 2},
                                                       {.id = "c", .score = 70, .rank = 3},
                                                       {.id = "me", .score = 60, .rank = 4}}};
    const TournamentLeaderboardModel server(message);
    ClientLocalLeaderboardModel board;
    board.mergeFrom(server);
    // Fractions are dropped at each call: 0.9 leaves 60, and 30.7 then makes 90. Carried over,
    // they would add up to 31.6 and give 91.
    board.trackLocalScoreDelta("me", "", 0.9);
    EXPECT_EQ(board.getPlayerScoreByOrxId("me"), 60);
    board.trackLocalScoreDelta("me", "", 30.7);
    EXPECT_THAT(describe(board.playerEntries()), ElementsAre("a 100 #1", "me 90 #2", "b 80 #3", "c 70 #4"));
    // Moving b down on the local board must not reach the model it was merged from.
    EXPECT_EQ(server.getPlayerRankByOrxId("b"), 2u);

    // The server knows of less, and later of more.
    board.mergeFrom(server);
    EXPECT_THAT(describe(board.getPlayerEntriesAroundOrxId("me", "")), ElementsAre("a 100 #1", "me 90 #2", "b 80 #3"));
    // 130 beats the local 90, so the server's row wins and brings its external id along. It is the
    // only row of that message, and no former neighbour is shown beside it.
    board.mergeFrom(
        TournamentLeaderboardModel({.playerEntries = {{.id = "me", .score = 130, .externalId = "5001", .rank = 1}}}));
    EXPECT_THAT(describe(board.getPlayerEntriesAroundOrxId("me", "")), ElementsAre("me 130 #1"));
    EXPECT_EQ(board.find("me")->externalId, "5001") << "The player has come to Facebook meanwhile";
}

TEST(TournamentLeaderboardTest, TheFirstPointsMakeARow) {
    ClientLocalLeaderboardModel board;
    board.trackLocalScoreDelta("me", "", 0.9);
    EXPECT_TRUE(board.playerEntries().empty());
    board.trackLocalScoreDelta("me", "", 5);
    EXPECT_THAT(describe(board.playerEntries()), ElementsAre("me 5 #1"));

    ClientLocalLeaderboardModel full;
    full.mergeFrom(TournamentLeaderboardModel(boardOf({1, 58, 59})));
    full.trackLocalScoreDelta("me", "", 5);
    // The new rank follows the last one on the board, 59. Counting rows would give 4.
    EXPECT_EQ(describe(full.playerEntries()).back(), "me 5 #60");
}
