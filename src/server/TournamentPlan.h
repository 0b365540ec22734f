#pragma once

#include "proto/Tournament.h"
#include "proto/TournamentsConfig.h"

#include <algorithm>
#include <optional>

namespace server {

/// Tournaments of one kind, which come one after the other. Times are in milliseconds since the epoch.
struct TournamentSeries : proto::TournamentSeries {
    std::int64_t length() const;
    /// Whether a machine's spins count.
    bool counts(const std::string& slotId) const { return std::ranges::find(slots, slotId) != slots.end(); }
    /// When the one began that is on; none while there is none.
    std::optional<std::int64_t> startAt(std::int64_t time) const;
};

/// One tournament. Players meet those who can bet as much as they can.
struct TournamentRound {
    /// As it was when the tournament began.
    TournamentSeries series;
    std::int64_t start;
    /// The highest bet of those who take part, in hundredths of a coin.
    std::int64_t topBet = 0;

    std::int64_t end() const { return start + series.length(); }
    std::string id() const;
    /// What a point takes for those who can bet that much, in hundredths of a coin. So a bet is worth as many points
    /// for everybody who plays as high as possible.
    static std::uint32_t scoreDivisorFor(std::int64_t topBet);
    std::uint32_t scoreDivisor() const { return scoreDivisorFor(topBet); }
};

/// How somebody is doing in a tournament.
struct Standing {
    std::string account;
    std::int64_t score = 0;
    /// The sum of the bets, in hundredths of a coin.
    std::int64_t risked = 0;
    /// Who that is at Facebook; empty for a player without an account there.
    std::string facebookId = {};
};

/// Which tournaments there are, and who plays in them besides the real players. It all follows from the configuration
/// "tournaments" and the time, so nothing has to be kept.
class TournamentPlan {
public:
    /// Below it, a player has no rank.
    static constexpr std::int64_t minimumScore = 50;

    TournamentPlan() = default;
    explicit TournamentPlan(const proto::TournamentsConfig& configuration);

    const std::vector<TournamentSeries>& series() const { return _series; }
    const TournamentSeries* find(const std::string& seriesId) const;

    /// What the simulated players have reached by then, those who have joined.
    static std::vector<Standing> simulate(const TournamentRound& round, std::int64_t time);
    /// What there is to win when the simulated players have played to the end, and the others have bet that much.
    static proto::PrizeTable prizes(const TournamentRound& round, std::int64_t risked);

private:
    std::vector<TournamentSeries> _series;
};

} // namespace server
