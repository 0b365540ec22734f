#include "server/TournamentPlan.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace server {

namespace {

constexpr std::int64_t minuteMs = 60'000;

/// A few numbers by chance, the same for the same name. It costs nothing to begin anew for each player.
class Chance {
public:
    explicit Chance(std::string_view name) {
        for (const char letter : name)
            _state = (_state ^ static_cast<unsigned char>(letter)) * 0x100000001B3;
    }

    /// From 0 to below 1.
    double next() {
        std::uint64_t mixed = _state += 0x9E3779B97F4A7C15;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        return static_cast<double>((mixed ^ (mixed >> 31)) >> 11) * 0x1p-53;
    }

private:
    std::uint64_t _state = 0xCBF29CE484222325;
};

/// What a spin wins, as a multiple of the bet: mostly nothing, and over time a little less than was bet.
double winOfSpin(Chance& chance) {
    constexpr double hits = 0.3, mean = 3.15;
    return chance.next() < hits ? -mean * std::log(1 - chance.next()) : 0;
}

/// A few play as hard as can be, so that nobody wins by endurance alone; most look in for a while, and some come late.
/// Nobody spins faster than a person does.
Standing simulatePlayer(const TournamentRound& round, int number, std::int64_t time) {
    constexpr double fastestMs = 4000, spinsInFifteenMinutes = 220;
    Standing player{.account = fmt::format("{}.{}", round.id(), number)};
    if (const auto& people = round.series.people; number <= std::ssize(people))
        player.facebookId = people[static_cast<std::size_t>(number - 1)];
    Chance chance(player.account);
    const auto length = static_cast<double>(round.series.length());
    const double joined = length * 0.85 * std::pow(chance.next(), 2);
    // Who has days for it doesn't play all the time.
    const double mostSpins = spinsInFifteenMinutes * std::sqrt(length / static_cast<double>(15 * minuteMs));
    const double spins = 5 + (mostSpins - 5) * std::pow(chance.next(), 3);
    const double atLeisureMs = (length - joined) / spins * chance.next();
    const double paceMs = std::max(fastestMs * (1 + 0.3 * chance.next()), atLeisureMs);
    const auto bet = static_cast<std::int64_t>(static_cast<double>(round.topBet) * (chance.next() < 0.5 ? 1 : 0.5));
    const double played = std::min(static_cast<double>(time - round.start), length) - joined;
    if (played < 0)
        return {};
    const std::uint32_t divisor = round.scoreDivisor();
    for (int spin = 0; spin < std::min(spins, played / paceMs); ++spin) {
        player.risked += bet;
        player.score += static_cast<std::int64_t>(winOfSpin(chance) * static_cast<double>(bet) / divisor);
    }
    return player;
}

} // namespace

std::int64_t TournamentSeries::length() const {
    return minutes * minuteMs;
}

std::optional<std::int64_t> TournamentSeries::startAt(std::int64_t time) const {
    const std::int64_t period = everyMinutes * minuteMs, begun = time - time % period;
    for (const std::int64_t startMinute : starts)
        if (const std::int64_t start = begun + startMinute * minuteMs; time >= start && time < start + length())
            return start;
    return std::nullopt;
}

std::string TournamentRound::id() const {
    return fmt::format("{}-{}-{}", series.id, start / minuteMs, topBet);
}

TournamentPlan::TournamentPlan(const proto::TournamentsConfig& configuration) {
    for (const proto::TournamentSeries& series : configuration.series)
        _series.push_back({series});
}

const TournamentSeries* TournamentPlan::find(const std::string& seriesId) const {
    const auto found = std::ranges::find(_series, seriesId, &TournamentSeries::id);
    return found == _series.end() ? nullptr : &*found;
}

std::uint32_t TournamentRound::scoreDivisorFor(std::int64_t topBet) {
    constexpr std::int64_t pointsForBet = 10;
    return static_cast<std::uint32_t>(std::max<std::int64_t>(1, topBet / pointsForBet));
}

std::vector<Standing> TournamentPlan::simulate(const TournamentRound& round, std::int64_t time) {
    std::vector<Standing> players;
    for (int number = 1; number <= round.series.players; ++number)
        if (Standing player = simulatePlayer(round, number, time); !player.account.empty())
            players.push_back(std::move(player));
    return players;
}

proto::PrizeTable TournamentPlan::prizes(const TournamentRound& round, std::int64_t risked) {
    for (const Standing& player : simulate(round, round.end()))
        risked += player.risked;
    const double pool = static_cast<double>(risked) * round.series.betsInPool;
    proto::PrizeTable table{.cumulativePrizeTotal = static_cast<std::uint64_t>(pool)};
    for (const proto::PrizeShare& prize : round.series.prizes)
        table.prizes.push_back({.award = proto::coins(std::llround(pool * prize.share / proto::coin) * proto::coin),
                                .minRank = prize.minRank,
                                .maxRank = prize.maxRank});
    return table;
}

} // namespace server
