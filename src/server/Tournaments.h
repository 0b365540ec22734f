#pragma once

#include "server/Players.h"
#include "server/Release.h"

namespace server {

/// Counts what real players win during tournaments, and tells each of them in the player's history how it has ended.
/// From there they claim their prizes.
class Tournaments {
public:
    Tournaments(Database& database, const std::shared_ptr<const Release>& release, Players& players);

    /// Those that are on, with how the player is doing: all of them, or those of one machine. The device may know of a
    /// new level that isn't saved yet.
    proto::Tournaments running(const std::string& account, std::uint32_t level, std::int64_t now,
                               const std::string& slotId = {});

    /// Decides the player's tournaments that have ended by then. Whoever sends the history calls it first.
    void settle(const std::string& account, std::int64_t now);

private:
    const TournamentPlan& plan() const { return _release->tournaments; }
    std::int64_t topBetAt(std::uint32_t level) const;

    /// Counts a change of the player that is being saved.
    void onChange(Player& player, const proto::Change& change, std::int64_t now);

    /// How a player is doing in a tournament.
    struct Entry {
        /// Says which players the tournament is for. It holds from the first word of the tournament on, also when the
        /// player gets to a new level.
        std::int64_t topBet;
        /// What a point takes, in hundredths of a coin. Whoever can bet more has to win more.
        std::int64_t divisor;
        std::int64_t points = 0;
        /// By the gamble after the last spin, in hundredths of a coin. It can take back what it has given, but no more.
        std::int64_t gambled = 0;
        std::int64_t risked = 0;
        /// The player has to be told how it has ended.
        bool isOpen = false;
        /// What the player has been told of the prize, in hundredths of a coin. No more than that is ever paid.
        std::int64_t prize = 0;

        std::int64_t score() const;
    };
    Entry newEntry(std::uint32_t level) const;
    /// Those that are on at that time, for no players yet. What has begun goes on as it was, and pays what it has
    /// shown, whatever is released since.
    std::vector<TournamentRound> roundsAt(std::int64_t time);
    /// That of the player; none before the player has heard of the tournament.
    std::optional<Entry> find(const std::string& account, const TournamentRound& round);
    void keep(const std::string& account, const TournamentRound& round, const Entry& entry);

    /// When the player has won what this is about: a gamble belongs to the spin before it.
    std::int64_t timeOfSpin(const std::string& account, const proto::Change& change);

    /// Everybody, the best first. Of two with as many points, the one leads who has joined first.
    std::vector<Standing> standings(const TournamentRound& round, std::int64_t time);
    std::vector<Standing> realPlayers(const TournamentRound& round);
    proto::PrizeTable prizes(const TournamentRound& round);
    void decide(const TournamentRound& round, Player& player);

    Database& _database;
    const std::shared_ptr<const Release>& _release;
    Players& _players;
};

} // namespace server
