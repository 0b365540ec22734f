/*
 * Keeps players' scores in tournaments, ranks them among simulated players and tells them what
 * they have won. Changes arrive through onChange, which books spins, free spins and gambles into
 * one entry per player and round; running shows the rounds that are on, and settle closes ended
 * ones through decide and tell. A round's rules are stored with its first entry, so a new
 * configuration doesn't alter one that has begun. Rounds from roundsAt have no top bet yet: the
 * caller must set it from the player's entry before ranking, because it selects the group.
 */
#include "server/Tournaments.h"

#include "proto/Amount.h"
#include "proto/Reward.h"

#include <algorithm>

namespace server {

namespace {

/// What players have won until the end may still be on its way.
constexpr std::int64_t patience = 10'000;
/// Who has played without a network is ranked for so long after the end.
constexpr std::int64_t latest = 86'400'000;

// Awards of other kinds count as 0. The sum keeps its sign, so a lost gamble can come out
// negative.
std::int64_t coinsOf(const proto::Award& award) {
    return award.name == proto::coinsName ? sumOf(award) : 0;
}

/// Without the bet, which is below 0.
std::int64_t coinsWon(const proto::Awards& awards) {
    std::int64_t won = 0;
    for (const proto::Award& award : awards)
        proto::pay(won, std::max<std::int64_t>(0, coinsOf(award)));
    return won;
}

// Places count from 0 and ranks from 1, which leaves rank 0 free for "no rank".
std::uint32_t rankAt(std::size_t place) {
    return static_cast<std::uint32_t>(place + 1);
}

// Gives the size of the standings for somebody who isn't in them, so callers must compare before
// they use it as an index.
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
    // With 100 standings and the player at place 50, this sends places 0 to 19, 40 to 60, and 98
    // and 99: 43 entries. The comparisons add instead of subtracting, since an unsigned place
    // below 10 would wrap around. Somebody who isn't ranked gets only the best and the last.
    constexpr std::size_t best = 20, around = 10, last = 2;
    const std::size_t count = standings.size(), player = placeOf(standings, account);
    proto::Leaderboard board;
    for (std::size_t place = 0; place < count; ++place)
        if (place < best || place + last >= count ||
            (player < count && place + around >= player && place <= player + around))
            board.playerEntries.push_back(describe(standings, place));
    return board;
}

std::string nameOf(const TournamentRound& round) {
    return "tournament_" + round.series.id;
}

proto::FinishedTournament resultOf(const TournamentRound& round, proto::PlayerEntry player, proto::Award prize) {
    return {.id = round.id(),
            .name = nameOf(round),
            .endTime = static_cast<std::uint64_t>(round.end()),
            .playerEntry = std::move(player),
            .award = std::move(prize),
            .claimed = false};
}

// Once there are 30, the first claimed one makes room. When none is claimed, the history grows
// beyond 30 rather than lose a prize that is still to be claimed.
void add(std::vector<proto::FinishedTournament>& history, proto::FinishedTournament finished) {
    constexpr std::size_t longest = 30;
    // Of those without a prize, only the last one is news.
    for (proto::FinishedTournament& former : history)
        former.claimed = *former.claimed || sumOf(*former.award) == 0;
    const auto oldest = std::ranges::find_if(history, [](const auto& former) { return *former.claimed; });
    if (history.size() >= longest && oldest != history.end())
        history.erase(oldest);
    history.push_back(std::move(finished));
}

/// Tells the player how a tournament has ended. Points that come later can correct that. Of the prize, the player can
/// claim what wasn't told before.
void tell(std::vector<proto::FinishedTournament>& history, proto::FinishedTournament finished, std::int64_t& told) {
    // Without a rank, which is 0, nobody is worse.
    const auto place = [](const proto::FinishedTournament& one) { return *one.playerEntry->rank - 1; };
    // The sum told so far is kept with the entry, not in the history, so it holds even after the
    // result has dropped out there. If 500 were told and the prize is now 800, the news is 300; a
    // smaller prize takes nothing back.
    const std::int64_t news = std::max<std::int64_t>(0, sumOf(*finished.award) - told);
    const auto known = std::ranges::find_if(history, [&](const auto& one) { return *one.id == *finished.id; });
    if (known == history.end()) {
        // One with a prize was claimed before it left the history.
        if (news == 0 && told > 0)
            return;
        finished.award = proto::coins(news);
        add(history, std::move(finished));
    } else {
        // Only a better rank changes a result that is already known; otherwise the sum told stays
        // as it is too.
        if (place(finished) >= place(*known))
            return;
        known->playerEntry = finished.playerEntry;
        if (news == 0)
            return;
        // What is still unclaimed is carried over. With 500 told and 300 new, the award becomes
        // 800 if the 500 weren't claimed, and 300 if they were. Either way it can be claimed
        // again.
        known->award = proto::coins(news + (known->claimed ? 0 : sumOf(*known->award)));
        known->claimed = false;
    }
    told += news;
}

/// As it is kept with a tournament.
TournamentSeries seriesIn(const std::string& rules) {
    return {proto::read<proto::TournamentSeries>(rules)};
}

/// What a change has to do with tournaments: nothing, when it names no machine.
struct Play {
    std::string slotId = {};
    std::int64_t bet = 0;
    std::int64_t won = 0;
    bool isGamble = false;
};

// Free spins win without a bet, so they bring points but add nothing to the prize pool. A gamble's
// result isn't raised to 0 as coinsWon does it, because a loss must be able to cancel earlier
// gambling wins.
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

Tournaments::Tournaments(Database& database, const std::shared_ptr<const Release>& release, Players& players)
    : _database(database), _release(release), _players(players) {
    // The key allows one entry for each player and round. Its top bet isn't part of the key, as a
    // player belongs to a single group in a round.
    _database.ensureTable("tournamentEntry",
                          {"account blob", "series blob", "start integer", "topBet integer", "divisor integer",
                           "points integer", "gambled integer", "risked integer", "isOpen integer", "prize integer"},
                          "primary key (account, series, start)");
    _database.ensureTable("begunTournament", {"series blob", "start integer", "finish integer", "rules blob"},
                          "primary key (series, start)");
    // Serves the searches by finish in roundsAt and settle; the next index serves those that
    // collect a whole group.
    _database.run("create index if not exists finishOfTournament on begunTournament (finish)");
    _database.run("create index if not exists tournamentRound on tournamentEntry (series, start, topBet)");
    _database.ensureTable("lastSpin", {"account blob primary key", "time integer"});
    // The callback holds this object's address, so the object must stay where it is for as long as
    // players can report changes.
    _players.onChange = [this](Player& player, const proto::Change& change, std::int64_t now) {
        onChange(player, change, now);
    };
}

std::int64_t Tournaments::topBetAt(std::uint32_t level) const {
    return proto::topBetAt(_release->catalogue, level);
}

// ---- What players win

std::int64_t Tournaments::Entry::score() const {
    // Gambling that is down overall counts as 0 and never takes points away. The division drops
    // fractions: with a divisor of 100, 450 gambled gives 4 points. The divisor comes from
    // scoreDivisorFor, which is at least 1.
    return std::min(proto::largestBalance, points + std::max<std::int64_t>(gambled, 0) / divisor);
}

void Tournaments::onChange(Player& player, const proto::Change& change, std::int64_t now) {
    const Play play = playOf(change);
    if (play.slotId.empty())
        return;
    // The rounds are chosen by when the spin took place, not by when it arrived, so play reported
    // late still counts for the round it belongs to.
    const std::int64_t time = timeOfSpin(player.stats.id, change);
    for (TournamentRound& round : roundsAt(time)) {
        if (!round.series.counts(play.slotId))
            continue;
        Entry entry = find(player.stats.id, round).value_or(newEntry(player.stats.xp->level));
        // The group is fixed by the first entry, even if the player has reached a higher level
        // since. The round's id contains this bet, so it has to be set before a result is made.
        round.topBet = entry.topBet;
        // Too late to be ranked: the player is told of the round without a rank or a prize, and
        // the entry stays unchanged. A result with a rank that is already in the history isn't
        // replaced.
        if (round.end() + latest < now) {
            tell(player.stats.finishedTournaments, resultOf(round, {.id = player.stats.id, .rank = 0}, proto::coins(0)),
                 entry.prize);
            continue;
        }
        if (play.isGamble) {
            // Gambles are summed apart from the points until the next spin, so that wins and
            // losses in a row offset each other before they are rounded to points.
            entry.gambled = std::clamp(entry.gambled + play.won, -proto::largestBalance, proto::largestBalance);
        } else {
            // The gambled sum must be turned into points before the divisor changes, as it was won
            // under the old one. With 20 points, 450 gambled and divisor 100, this makes 24. If
            // the divisor then becomes 200, a win of 1000 adds 5, which makes 29.
            entry.points = entry.score();
            entry.gambled = 0;
            entry.divisor = TournamentRound::scoreDivisorFor(topBetAt(player.stats.xp->level));
            entry.points += play.won / entry.divisor;
        }
        // What is won here is measured by the bets of those who are in it.
        entry.risked += std::min(play.bet, entry.topBet);
        // Opens an entry again that was already settled, so that the next settle ranks it anew.
        // The prize kept in it makes sure that only the difference is told.
        entry.isOpen = true;
        keep(player.stats.id, round, entry);
    }
}

// A gamble counts at the time of the player's last spin, if that is earlier. So when a round ends
// at 12:00:00, a gamble at 12:00:05 on a spin from 11:59:58 still belongs to it. Spins and free
// spins set that time, and each account keeps just the latest one reported.
std::int64_t Tournaments::timeOfSpin(const std::string& account, const proto::Change& change) {
    const auto time = static_cast<std::int64_t>(*change.timestamp);
    if (change.type == proto::Change::GAMBLE_BONUS) {
        const auto rows = _database.run("select time from lastSpin where account = ?", {account});
        return rows.empty() ? time : std::min<std::int64_t>(time, std::stoll(rows[0][0]));
    }
    _database.run("replace into lastSpin (account, time) values (?, ?)", {account, time});
    return time;
}

Tournaments::Entry Tournaments::newEntry(std::uint32_t level) const {
    const std::int64_t topBet = topBetAt(level);
    return {.topBet = topBet, .divisor = TournamentRound::scoreDivisorFor(topBet)};
}

std::vector<TournamentRound> Tournaments::roundsAt(std::int64_t time) {
    std::vector<TournamentRound> rounds;
    // Rounds that have begun come from the database with the rules they began with. The start
    // belongs to a round and the finish doesn't, as in startAt.
    for (const Database::Row& row :
         _database.run("select rules, start from begunTournament where start <= ? and finish > ?", {time, time}))
        rounds.push_back({seriesIn(row[0]), std::stoll(row[1])});
    // Compares by series and not by start, so a changed configuration can't open a second round of
    // a series while one is still on.
    const auto isOn = [&](const TournamentSeries& series) {
        return std::ranges::any_of(rounds, [&](const auto& round) { return round.series.id == series.id; });
    };
    for (const TournamentSeries& series : plan().series())
        if (const auto start = series.startAt(time); start && !isOn(series))
            rounds.push_back({series, *start});
    return rounds;
}

std::optional<Tournaments::Entry> Tournaments::find(const std::string& account, const TournamentRound& round) {
    const auto rows = _database.run("select topBet, divisor, points, gambled, risked, isOpen, prize "
                                    "from tournamentEntry where account = ? and series = ? and start = ?",
                                    {account, round.series.id, round.start});
    if (rows.empty())
        return {};
    const auto number = [&](std::size_t column) { return std::stoll(rows[0][column]); };
    return Entry{.topBet = number(0),
                 .divisor = number(1),
                 .points = number(2),
                 .gambled = number(3),
                 .risked = number(4),
                 .isOpen = number(5) != 0,
                 .prize = number(6)};
}

// The first entry of a round fixes its rules; later calls leave them alone. On conflict, the top
// bet isn't among the updated columns, so nobody changes groups. Updating instead of replacing
// also keeps the rowid, by which realPlayers orders.
void Tournaments::keep(const std::string& account, const TournamentRound& round, const Entry& entry) {
    _database.run("insert or ignore into begunTournament (series, start, finish, rules) values (?, ?, ?, ?)",
                  {round.series.id, round.start, round.end(), proto::write<proto::TournamentSeries>(round.series)});
    _database.run("insert into tournamentEntry "
                  "(account, series, start, topBet, divisor, points, gambled, risked, isOpen, prize) "
                  "values (?, ?, ?, ?, ?, ?, ?, ?, ?, ?) on conflict do update set divisor = excluded.divisor, "
                  "points = excluded.points, gambled = excluded.gambled, risked = excluded.risked, "
                  "isOpen = excluded.isOpen, prize = excluded.prize",
                  {account, round.series.id, round.start, entry.topBet, entry.divisor, entry.points, entry.gambled,
                   entry.risked, std::int64_t(entry.isOpen), entry.prize});
}

// ---- How it stands

std::vector<Standing> Tournaments::realPlayers(const TournamentRound& round) {
    // The left joins keep players in the list who have no link to Facebook.
    std::vector<Standing> players;
    // Who has only heard of it isn't in it, and who has left Facebook isn't shown by that name.
    for (const Database::Row& row : _database.run(
             "select entry.account, divisor, points, gambled, link.id from tournamentEntry as entry "
             "left join player on player.account = entry.account "
             "left join link on link.account = entry.account and network = ? and "
             "not ifnull(hasLeftFacebook, 0) "
             "where series = ? and start = ? and topBet = ? and (risked > 0 or points > 0) order by entry.rowid",
             {std::string("facebook"), round.series.id, round.start, round.topBet})) {
        const Entry entry{.topBet = round.topBet,
                          .divisor = std::stoll(row[1]),
                          .points = std::stoll(row[2]),
                          .gambled = std::stoll(row[3])};
        players.push_back({.account = row[0], .score = entry.score(), .facebookId = row[4]});
    }
    return players;
}

std::vector<Standing> Tournaments::standings(const TournamentRound& round, std::int64_t time) {
    std::vector<Standing> all = realPlayers(round);
    std::ranges::move(TournamentPlan::simulate(round, time), std::back_inserter(all));
    // Being stable, the sort leaves equal scores in the order they were collected: real players
    // before simulated ones, and among the real ones whoever entered first.
    std::ranges::stable_sort(all, std::greater(), &Standing::score);
    return all;
}

proto::PrizeTable Tournaments::prizes(const TournamentRound& round) {
    // The simulated players are counted with all they will bet until the end, so during a round it
    // is the real players' bets that move the pool. Without entries the sum is null, hence the 0.
    const auto sum = _database.run(
        "select ifnull(sum(risked), 0) from tournamentEntry where series = ? and start = ? and topBet = ?",
        {round.series.id, round.start, round.topBet});
    return TournamentPlan::prizes(round, std::stoll(sum[0][0]));
}

proto::Tournaments Tournaments::running(const std::string& account, std::uint32_t level, std::int64_t now,
                                        const std::string& slotId) {
    proto::Tournaments answer;
    const std::uint32_t savedLevel = _players.find(account).stats.xp->level;
    // The game may be ahead of what is saved, so the higher level decides the divisor shown. The
    // group is chosen by the saved level alone.
    const std::int64_t topBet = topBetAt(std::max(level, savedLevel));
    Database::Transaction transaction(_database);
    for (TournamentRound& round : roundsAt(now)) {
        const TournamentSeries& series = round.series;
        if (!slotId.empty() && !series.counts(slotId))
            continue;
        auto entry = find(account, round);
        // Looking is enough to get an entry, which fixes the group and the round's rules. Without
        // a bet or points it doesn't show up in the standings.
        if (!entry)
            keep(account, round, entry.emplace(newEntry(savedLevel)));
        round.topBet = entry->topBet;
        const std::vector<Standing> all = standings(round, now);
        answer.tournaments.push_back({.id = round.id(),
                                      .name = nameOf(round),
                                      .startTime = static_cast<std::uint64_t>(round.start),
                                      .endTime = static_cast<std::uint64_t>(round.end()),
                                      .noOfParticipants = static_cast<std::uint32_t>(all.size()),
                                      .participatingSlots = series.slots,
                                      .leaderboard = describe(all, account),
                                      .prizeTable = prizes(round),
                                      .weight = series.weight,
                                      .minimumScoreToWin = TournamentPlan::minimumScore,
                                      .scoreDivisor = TournamentRound::scoreDivisorFor(topBet)});
    }
    transaction.commit();
    return answer;
}

// ---- How it ends

void Tournaments::settle(const std::string& account, std::int64_t now) {
    // Who has only looked at one isn't in it any more when no spin can come for it.
    _database.run("delete from tournamentEntry where account = ? and not isOpen and risked = 0 and points = 0 and "
                  "exists (select 1 from begunTournament as round where round.series = tournamentEntry.series and "
                  "round.start = tournamentEntry.start and finish < ?)",
                  {account, now - latest});
    // Others may still come back for their results.
    constexpr std::int64_t remembered = 60 * 86'400'000LL;
    _database.run("delete from tournamentEntry where account = ? and not isOpen and start < ?",
                  {account, now - remembered});
    // Must follow the deletion of entries, as an entry still holds its round here. Settling reads
    // the rules through such entries, so they stay until the last one is gone, whoever's it is.
    _database.run("delete from begunTournament where finish < ? and not exists (select 1 from tournamentEntry as entry "
                  "where entry.series = begunTournament.series and entry.start = begunTournament.start)",
                  {now - remembered});
    std::vector<TournamentRound> ended;
    // The order by start matters: results join the history oldest first, and add drops the first
    // claimed one it finds.
    for (const Database::Row& row :
         _database.run("select series, start, topBet, rules from tournamentEntry left join begunTournament "
                       "using (series, start) where account = ? and isOpen order by start",
                       {account})) {
        // Older servers haven't kept the rules.
        const TournamentSeries* const known = plan().find(row[0]);
        if (row[3].empty() && !known)
            continue;
        const TournamentRound round{row[3].empty() ? *known : seriesIn(row[3]), std::stoll(row[1]), std::stoll(row[2])};
        // A round that ends at 12:00:00 is decided from 12:00:10 on. Until then its entry stays
        // open and a later call picks it up.
        if (round.end() + patience <= now)
            ended.push_back(round);
    }
    if (ended.empty())
        return;
    // A prize is noted both in the player's history and in the entry as told. Both belong in one
    // transaction, since with only one of them kept it could be told twice or never.
    Database::Transaction transaction(_database);
    _players.change(account, [&](Player& player) {
        for (const TournamentRound& round : ended)
            decide(round, player);
    });
    transaction.commit();
}

// Expects the entry to exist, which holds because settle has just read it. Late play opens an
// entry again, so this can run more than once for the same round.
void Tournaments::decide(const TournamentRound& round, Player& player) {
    Entry entry = find(player.stats.id, round).value();
    entry.isOpen = false;
    // Taken at the round's end and not now, so the simulated players have finished and come out
    // the same each time.
    const std::vector<Standing> all = standings(round, round.end());
    const std::size_t place = placeOf(all, player.stats.id);
    // Somebody below the minimum score is told nothing, but the entry is closed all the same.
    if (place < all.size() && all[place].score >= TournamentPlan::minimumScore) {
        const proto::PrizeTable table = prizes(round);
        const proto::Award* const prize = table.prizeOf(rankAt(place));
        tell(player.stats.finishedTournaments, resultOf(round, describe(all, place), prize ? *prize : proto::coins(0)),
             entry.prize);
    }
    // Has to come after tell, which raises the entry's prize by what it has newly told.
    keep(player.stats.id, round, entry);
}

} // namespace server
