#include "server/Tournaments.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace server {

namespace {

/// What players have won until the end may still be on its way.
constexpr std::int64_t patience = 10'000;

std::int64_t coinsOf(const proto::Award& award) {
    double amount = 0;
    std::from_chars(award.value.data(), award.value.data() + award.value.size(), amount);
    return award.name == "coins" && std::isfinite(amount) ? std::llround(amount) : 0;
}

/// Without the bet, which is below 0.
std::int64_t coinsWon(const proto::Awards& awards) {
    std::int64_t won = 0;
    for (const proto::Award& award : awards)
        won += std::max<std::int64_t>(0, coinsOf(award));
    return won;
}

std::uint32_t rankAt(std::size_t place) {
    return static_cast<std::uint32_t>(place + 1);
}

std::size_t placeOf(const std::vector<Standing>& standings, const std::string& account) {
    return static_cast<std::size_t>(std::ranges::find(standings, account, &Standing::account) - standings.begin());
}

proto::PlayerEntry describe(const std::vector<Standing>& standings, std::size_t place) {
    return {.id = standings[place].account,
            .score = static_cast<std::uint64_t>(standings[place].score),
            .externalId = standings[place].facebookId,
            .rank = rankAt(place)};
}

/// The best, those around the player, and the last two.
proto::Leaderboard describe(const std::vector<Standing>& standings, const std::string& account) {
    constexpr std::size_t best = 20, around = 10, last = 2;
    const std::size_t count = standings.size(), player = placeOf(standings, account);
    proto::Leaderboard board;
    for (std::size_t place = 0; place < count; ++place)
        if (place < best || place + last >= count ||
            (player < count && place + around >= player && place <= player + around))
            board.playerEntries.push_back(describe(standings, place));
    return board;
}

const proto::Award* prizeOf(const proto::PrizeTable& table, std::uint32_t rank) {
    const auto found = std::ranges::find_if(
        table.prizes, [rank](const proto::Prize& prize) { return rank >= prize.minRank && rank <= prize.maxRank; });
    return found == table.prizes.end() ? nullptr : &*found->award;
}

/// The list doesn't grow for ever, but what is still to be claimed stays.
void addOnce(std::vector<proto::FinishedTournament>& history, proto::FinishedTournament finished) {
    constexpr std::size_t most = 30;
    const auto isClaimed = [](const proto::FinishedTournament& one) { return *one.claimed; };
    if (std::ranges::any_of(history, [&](const auto& one) { return *one.id == *finished.id; }))
        return;
    if (const auto oldest = std::ranges::find_if(history, isClaimed); history.size() >= most && oldest != history.end())
        history.erase(oldest);
    history.push_back(std::move(finished));
}

/// What a change has to do with tournaments: nothing, when it names no machine.
struct Play {
    std::string slotId = {};
    std::int64_t bet = 0;
    std::int64_t won = 0;
    bool isGamble = false;
};

Play playOf(const proto::Change& change) {
    if (change.type == proto::Change::SPIN)
        return {change.spinChange->machineId, change.spinChange->betAmount, coinsWon(change.spinChange->awards)};
    if (change.type == proto::Change::FREE_SPIN_BONUS)
        return {.slotId = change.freeSpinBonusChange->machineId, .won = coinsWon(change.freeSpinBonusChange->awards)};
    if (change.type == proto::Change::GAMBLE_BONUS)
        return {.slotId = change.gambleBonusChange->modeId,
                .won = coinsOf(change.gambleBonusChange->result.award),
                .isGamble = true};
    return {};
}

} // namespace

Tournaments::Tournaments(Database& database, Accounts& accounts, Players& players)
    : _database(database), _accounts(accounts), _players(players) {
    _database.run("create table if not exists tournamentScore (series blob, start integer, "
                  "account blob, topBet integer, points integer, gambled integer, risked integer, primary key (series, "
                  "start, account))");
    _players.onChange = [this](const Player& player, const proto::Change& change) { onChange(player, change); };
}

// ---- What players win

void Tournaments::onChange(const Player& player, const proto::Change& change) {
    const auto time = static_cast<std::int64_t>(*change.timestamp);
    const Play play = playOf(change);
    for (const TournamentSeries& series : plan.series()) {
        const auto start = series.startAt(time);
        if (!start || !series.counts(play.slotId) || *start + series.length + patience <= _settledUntil)
            continue;
        Score score = find(series, *start, *player.stats.id).value_or(Score{plan.topBetAt(player.stats.xp->level)});
        const std::uint32_t divisor = TournamentRound{&series, *start, score.topBet}.scoreDivisor();
        if (play.isGamble) {
            score.gambled += play.won;
        } else {
            score.points = score.total(divisor) + play.won / divisor;
            score.gambled = 0;
        }
        score.risked += play.bet;
        _database.run("replace into tournamentScore values (?, ?, ?, ?, ?, ?, ?)",
                      {series.id, *start, *player.stats.id, score.topBet, score.points, score.gambled, score.risked});
    }
}

std::optional<Tournaments::Score> Tournaments::find(const TournamentSeries& series, std::int64_t start,
                                                    const std::string& account) {
    const auto rows = _database.run("select topBet, points, gambled, risked from tournamentScore "
                                    "where series = ? and start = ? and account = ?",
                                    {series.id, start, account});
    if (rows.empty())
        return std::nullopt;
    const auto number = [&](std::size_t column) { return std::stoll(rows[0][column]); };
    return Score{.topBet = number(0), .points = number(1), .gambled = number(2), .risked = number(3)};
}

// ---- How it stands

std::vector<Standing> Tournaments::realPlayers(const TournamentRound& round) {
    std::vector<Standing> players;
    for (const Database::Row& row : _database.run("select account, points, gambled, risked from tournamentScore "
                                                  "where series = ? and start = ? and topBet = ? order by rowid",
                                                  {round.series->id, round.start, round.topBet})) {
        const Score score{.topBet = round.topBet, .points = std::stoll(row[1]), .gambled = std::stoll(row[2])};
        const auto facebook = _accounts.linkOf(row[0], "facebook");
        players.push_back({.account = row[0],
                           .score = score.total(round.scoreDivisor()),
                           .risked = std::stoll(row[3]),
                           .facebookId = facebook ? facebook->id : ""});
    }
    return players;
}

std::vector<Standing> Tournaments::standings(const TournamentRound& round, std::int64_t time) {
    std::vector<Standing> all = realPlayers(round);
    std::ranges::move(TournamentPlan::simulate(round, time), std::back_inserter(all));
    std::ranges::stable_sort(all, std::greater(), &Standing::score);
    return all;
}

proto::PrizeTable Tournaments::prizes(const TournamentRound& round) {
    std::int64_t risked = 0;
    for (const Standing& player : realPlayers(round))
        risked += player.risked;
    return plan.prizes(round, risked);
}

proto::Tournaments Tournaments::running(const std::string& account, std::int64_t now, const std::string& slotId) {
    proto::Tournaments answer;
    const std::uint32_t level = _players.find(account).stats.xp->level;
    for (const TournamentSeries& series : plan.series()) {
        const auto start = series.startAt(now);
        if (!start || !(slotId.empty() || series.counts(slotId)))
            continue;
        const auto score = find(series, *start, account);
        const TournamentRound round{&series, *start, score ? score->topBet : plan.topBetAt(level)};
        const std::vector<Standing> all = standings(round, now);
        answer.tournaments.push_back({.id = round.id(),
                                      .name = "tournament_" + series.id,
                                      .startTime = static_cast<std::uint64_t>(round.start),
                                      .endTime = static_cast<std::uint64_t>(round.end()),
                                      .noOfParticipants = static_cast<std::uint32_t>(all.size()),
                                      .participatingSlots = series.slots,
                                      .leaderboard = describe(all, account),
                                      .prizeTable = prizes(round),
                                      .weight = series.weight,
                                      .minimumScoreToWin = TournamentPlan::minimumScore,
                                      .scoreDivisor = round.scoreDivisor()});
    }
    return answer;
}

// ---- How it ends

void Tournaments::settle(std::int64_t now) {
    _settledUntil = now;
    for (const Database::Row& row : _database.run("select distinct series, start, topBet from tournamentScore")) {
        const TournamentSeries* const series = plan.find(row[0]);
        // The plan may have changed since.
        if (!series)
            continue;
        const TournamentRound round{series, std::stoll(row[1]), std::stoll(row[2])};
        if (round.end() + patience <= now)
            decide(round);
    }
}

void Tournaments::decide(const TournamentRound& round) {
    Database::Transaction transaction(_database);
    const std::vector<Standing> all = standings(round, round.end());
    const proto::PrizeTable table = prizes(round);
    for (const Standing& player : realPlayers(round)) {
        const std::size_t place = placeOf(all, player.account);
        if (player.score < TournamentPlan::minimumScore)
            continue;
        const proto::Award* const prize = prizeOf(table, rankAt(place));
        _players.change(player.account, [&](Player& winner) {
            addOnce(winner.stats.finishedTournaments, {.id = round.id(),
                                                       .name = "tournament_" + round.series->id,
                                                       .endTime = static_cast<std::uint64_t>(round.end()),
                                                       .playerEntry = describe(all, place),
                                                       .award = prize ? *prize : proto::coins(0),
                                                       .claimed = !prize});
        });
    }
    _database.run("delete from tournamentScore where series = ? and start = ? and topBet = ?",
                  {round.series->id, round.start, round.topBet});
    transaction.commit();
}

} // namespace server
