#pragma once

#include "server/Accounts.h"
#include "server/Players.h"
#include "server/TournamentPlan.h"

#include <algorithm>

namespace server {

/// Keeps what real players win during tournaments, decides each tournament once when it has ended, and leaves the
/// prizes in the players' histories, from which they claim them.
class Tournaments {
public:
    Tournaments(Database& database, Accounts& accounts, Players& players);

    TournamentPlan plan;

    /// Decides what has ended by then. Whoever answers a player calls it first.
    void settle(std::int64_t now);

    /// Those that are on, with how the player is doing: all of them, or those of one machine.
    proto::Tournaments running(const std::string& account, std::int64_t now, const std::string& slotId = {});

private:
    /// Counts a change of the player that is being saved.
    void onChange(const Player& player, const proto::Change& change);

    /// What a player has won in a tournament.
    struct Score {
        /// That of the player's tournament. Who gets to a new level meanwhile stays in it.
        std::int64_t topBet;
        std::int64_t points = 0;
        /// By the gamble after the last spin, in hundredths of a coin. It can take back what it has given, but no more.
        std::int64_t gambled = 0;
        std::int64_t risked = 0;

        std::int64_t total(std::uint32_t divisor) const {
            return points + std::max<std::int64_t>(gambled, 0) / divisor;
        }
    };
    std::optional<Score> find(const TournamentSeries& series, std::int64_t start, const std::string& account);

    /// Everybody, the best first.
    std::vector<Standing> standings(const TournamentRound& round, std::int64_t time);
    std::vector<Standing> realPlayers(const TournamentRound& round);
    proto::PrizeTable prizes(const TournamentRound& round);
    void decide(const TournamentRound& round);

    Database& _database;
    Accounts& _accounts;
    Players& _players;
    /// What ended before is decided.
    std::int64_t _settledUntil = 0;
};

} // namespace server
