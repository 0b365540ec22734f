/*
 * Lets simulated players live through a number of days in an economy whose spins, packs and
 * tournaments were sampled beforehand. live() takes one Person after another through all days; a
 * day has sessions, a session has stays on machines, and a stay ends with the tournament's prize
 * and progress in quests. Coins and diamonds that a player gains pass through earn(), which also
 * books them by source in the Lives that all players share. Coins are booked in top bets of the
 * player's level, which makes levels comparable. findFaults() then checks the result against fixed
 * limits.
 */
#include "simulate/Life.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/evaluator/MachineModeRules.h"
#include "proto/Reward.h"
#include "server/TournamentPlan.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

namespace simulator {
namespace {

constexpr double minutesADay = 24 * 60;

/// The factor of the last entry that the player's level has reached.
double starFactor(const proto::MachineModeDescription& mode, std::uint32_t playerLevel) {
    // Stays 1 without a table for stars. Entries have to rise by level, as each one reached
    // replaces the one before.
    double factor = 1;
    for (const auto& table : mode.betMultiplierAwards)
        if (table.type == proto::xpName)
            for (const auto& entry : table.multipliers)
                if (entry.level <= playerLevel)
                    factor = entry.multiplier;
    return factor;
}

/// What there is for the level, of things that change with some levels.
template <class T>
const T& forLevel(const std::map<std::uint32_t, T>& byLevel, std::uint32_t level) {
    // With keys 1, 10 and 20, level 12 gets what is under 10. A key at or below the level has to
    // exist, since there is nothing before the first one.
    return std::prev(byLevel.upper_bound(level))->second;
}

// One player with a clock, a wallet and a generator of random numbers. It only refers to the
// economy, the habits and the lives, so these have to outlive it.
class Person {
public:
    Person(const Economy& economy, const Habits& habits, Lives& lives, std::uint64_t seed)
        : _economy(economy), _habits(habits), _lives(lives), _random(seed), _coins(economy.startCoins),
          _diamonds(static_cast<double>(economy.startDiamonds)), _quests(economy.quests.size()) {
        // Sets the top bet and the star factor as well. Amounts are divided by the top bet, so
        // this has to come before anything is earned.
        reachLevel(1);
    }

    void live(Day& day) {
        constexpr double minutesAwake = 16 * 60;
        // Kept for each day, so a player counts once a day at most, however often the coins run
        // out.
        _wasOutOfCoins = _wasOutOfDiamonds = false;
        for (int session = 0; session < _habits.sessionsADay; ++session) {
            // Spreads the sessions over the waking hours: four a day start at minutes 0, 240, 480
            // and 720.
            _minute = _today + session * minutesAwake / _habits.sessionsADay;
            playSession();
        }
        _today += minutesADay;
        day.levels.push_back(_level);
        day.wallets.push_back(static_cast<double>(_coins) / _topBet);
        day.diamonds.push_back(_diamonds);
        day.outOfCoins += _wasOutOfCoins;
        day.outOfDiamonds += _wasOutOfDiamonds;
    }

private:
    // ---- Playing

    void playSession() {
        const double end = _minute + _habits.minutesADay / _habits.sessionsADay;
        // Comes before the first spin, so a bonus that is due brings its lucky spins to this
        // session.
        takeTimedBonus();
        while (_minute < end && playMachine(end))
            ;
    }

    /// Stays on a machine until the tournament there ends, which may have begun before. False when the coins don't
    /// last.
    bool playMachine(double end) {
        constexpr double tournamentLength = 15, minutesPerSpin = 4 / 60.0;
        enterMachine();
        const auto& tournaments = forLevel(_economy.tournaments, _level);
        const PlayedTournament& tournament = tournaments[_random() % tournaments.size()];
        std::int64_t score = 0;
        bool canGoOn = true;
        // Tournaments end at multiples of 15 minutes: who comes at minute 20 plays until 30, who
        // comes at 30 until 45. So there is always time left on entering.
        end = std::min(end, (std::floor(_minute / tournamentLength) + 1) * tournamentLength);
        // The bet is chosen before each spin, because the last one changed the coins. Time is
        // checked first, so running out of it leaves canGoOn true.
        for (; _minute < end && (canGoOn = chooseBet()); _minute += minutesPerSpin)
            score += playSpin() / tournament.scoreDivisor;
        // Prize and quests are settled even if the coins ran out, as they go by what was played
        // until then.
        takePrize(tournament, score);
        workOnQuests();
        return canGoOn;
    }

    /// The catalogue has the machines in the order of their unlocking.
    void enterMachine() {
        const auto locked = std::ranges::find_if(
            _economy.machines, [this](const PlayedMachine& machine) { return machine.unlockLevel > _level; });
        // Any unlocked machine is as likely as another. At least one has to be open at level 1, or
        // there would be nothing to choose from.
        _machine = &_economy.machines[_random() % static_cast<std::size_t>(locked - _economy.machines.begin())];
        _nextWin = _random() % _machine->wins.size();
        // These count for one stay only; workOnQuests() reads them at its end.
        _spins = _won = _xp = 0;
        _step = highestStep();
        // Begins two steps below the highest. The minimum keeps the unsigned step from going below
        // 0: from 5 to 3, but from 1 to 0.
        if (_habits.betting == Betting::raisedWhenWinning)
            _step -= std::min<std::size_t>(_step, 2);
    }

    /// False when there is none that the player can pay.
    bool chooseBet() {
        constexpr std::int64_t betsInHand = 50;
        // These two try the highest step anew for each spin. Otherwise the step stays where it
        // was, apart from going down for lack of coins and up after a big win.
        if (_habits.betting == Betting::alwaysHighest || _habits.betting == Betting::fiftyInHand)
            _step = highestStep();
        const std::int64_t wanted = _habits.betting == Betting::fiftyInHand ? betsInHand : 1;
        // With bets of 10, 20 and 50 and 1000 in hand, fiftyInHand ends at 20, since 50 * 50 is
        // too much and 20 * 50 just fits. The lowest step is taken without such a reserve.
        while (_step > 0 && bet() * wanted > _coins)
            --_step;
        return bet() <= _coins || findCoins();
    }

    // Needs steps in the order of their levels, the first of them open from level 1, or
    // subtracting 1 would wrap around.
    std::size_t highestStep() const {
        const auto& steps = _machine->mode->betMultipliers;
        const auto locked = std::ranges::find_if(steps, [this](const auto& step) { return step.level > _level; });
        return static_cast<std::size_t>(locked - steps.begin()) - 1;
    }
    std::int64_t bet() const {
        return brisnel::getBetAmountAtLevel(*_machine->mode, static_cast<std::uint32_t>(_step));
    }

    /// Whoever has collected the timed bonus is lucky for a while.
    std::optional<std::int64_t> drawLuckyWin() {
        // The index stops at the end of the list until takeTimedBonus() sets it back to 0. An
        // outcome that the machine doesn't know uses up its lucky spin, and an ordinary win is
        // drawn instead.
        if (_luckySpin == _economy.luckySpins.size())
            return std::nullopt;
        const auto wins = _machine->forcedWins.find(_economy.luckySpins[_luckySpin++]);
        if (wins == _machine->forcedWins.end())
            return std::nullopt;
        return wins->second[_random() % wins->second.size()];
    }

    /// Answers what it has won.
    std::int64_t playSpin() {
        const auto& steps = _machine->mode->betMultipliers;
        const proto::BetDescription& step = steps[_step];
        const std::optional<std::int64_t> lucky = drawLuckyWin();
        // The argument of value_or is evaluated in any case, so a lucky spin moves _nextWin on,
        // too.
        const std::int64_t drawn = lucky.value_or(_machine->wins[_nextWin++ % _machine->wins.size()]);
        // Wins are sampled at the lowest bet: 250 at a bet of 10 becomes 1250 at 50. Multiplying
        // first keeps the integer division from losing more than the last fraction.
        const std::int64_t win = drawn * step.bet / steps.front().bet;
        const double xp = step.xpFromSpin + _starFactor * _machine->xpFromStars * step.baseXpFromSymbols;
        _lives.bets += static_cast<double>(bet()) / _topBet;
        _coins -= whole(bet());
        earn(lucky ? Source::luckySpins : Source::machines, win, _machine->diamonds);
        // A win of ten bets raises the bet by one step for the next spin, up to the highest that
        // the level allows.
        if (_habits.betting == Betting::raisedWhenWinning && win >= 10 * bet())
            _step = std::min(_step + 1, highestStep());
        // Comes after the win is booked, since a new level changes the top bet in which it is
        // measured.
        gainXp(xp);
        if (std::uniform_real_distribution()(_random) < _machine->luckyPacks)
            openPack(*_machine);
        ++_spins;
        _won += static_cast<double>(win);
        _xp += xp;
        return win;
    }

    // One gain can pass several levels: 250 points where 100 and then 120 are needed go up two
    // levels and leave 30. At the last level the points just pile up.
    void gainXp(double points) {
        const auto& levels = _economy.catalogue->xpLevels;
        _points += points;
        while (_level < levels.size() && _points >= static_cast<double>(*levels[_level - 1].xpToNextLevel)) {
            _points -= static_cast<double>(*levels[_level - 1].xpToNextLevel);
            // The level comes first, so that the coins are those of the new level and are measured
            // in its top bet.
            reachLevel(_level + 1);
            earn(Source::levels, *levels[_level - 1].coinsToAward);
        }
    }
    // The top bet and the star factor are kept from here on, so the level must not be changed in
    // any other way. The factor comes from the first machine and is used on all of them.
    void reachLevel(std::uint32_t level) {
        _level = level;
        _topBet = static_cast<double>(proto::topBetAt(*_economy.catalogue, level));
        _starFactor = starFactor(*_economy.machines.front().mode, level);
    }

    // ---- Gifts

    std::int64_t whole(std::int64_t coins) {
        // Passes the amount through unchanged and only counts those with a fraction of a coin,
        // which findFaults() reports.
        _lives.numFractions += coins % proto::coin != 0;
        return coins;
    }

    // A spin without a win gets here with 0 coins, so the times of machines and lucky spins count
    // spins, not wins.
    void earn(Source source, std::int64_t coins, double diamonds = 0) {
        _coins += whole(coins);
        _diamonds += diamonds;
        Income& income = _lives.income[static_cast<std::size_t>(source)];
        ++income.times;
        income.topBets += static_cast<double>(coins) / _topBet;
        income.diamonds += diamonds;
    }
    // Experience isn't booked as income, and awards of other names are ignored here; openPack()
    // handles collectibles itself.
    void earn(Source source, const proto::Award& award) {
        using namespace brisnel::CommonIdentifiers;
        const double amount = brisnel::amountOf(award);
        if (award.name == AWARD_COINS)
            earn(source, std::llround(amount));
        else if (award.name == AWARD_DIAMONDS)
            earn(source, 0, amount);
        else if (award.name == AWARD_XP)
            gainXp(amount);
    }

    /// The timed bonus is all that there is without paying.
    bool findCoins() {
        // A bonus that is due costs nothing, so it is tried before the player counts as out of
        // coins. Paying with diamonds afterwards doesn't take that mark away.
        if (takeTimedBonus())
            return true;
        _wasOutOfCoins = true;
        const double price = _economy.timedBonus->queryAutoFinishAmount(_level);
        if (_diamonds < price) {
            _wasOutOfDiamonds = true;
            return false;
        }
        _diamonds -= price;
        // Makes the bonus due at once, so the call below succeeds.
        _nextBonus = 0;
        return takeTimedBonus();
    }

    // Collected only at the start of a session or when coins run out, so a bonus that gets due in
    // between waits. Lucky spins left from the last one are lost, as the list starts over.
    bool takeTimedBonus() {
        if (_minute < _nextBonus)
            return false;
        _nextBonus = _minute + (_minute < _shortBonusEnd ? _shortBonus : _economy.timedBonus->minor().harvestDuration);
        earn(Source::timedBonus, std::llround(_economy.timedBonus->queryMinorBonus(_level)));
        _luckySpin = 0;
        return true;
    }

    // The machine can be another one than the player is on, as a quest's reward names its own. At
    // most one set is traded in for each pack.
    void openPack(const PlayedMachine& machine) {
        const auto& packs = forLevel(machine.packs, _level);
        for (const proto::CollectiblesCardConfig& card : packs[_random() % packs.size()])
            if (card.award->name == brisnel::CommonIdentifiers::AWARD_COLLECTIBLE)
                ++_items[card.award->value];
            else
                earn(Source::luckyPacks, *card.award);
        tradeIn(machine.id);
    }

    void tradeIn(const std::string& machineId) {
        const auto& set = *_economy.collections->getSet(machineId, _timesCollected[machineId]);
        // Checks all requirements before taking any item, so an incomplete set costs nothing.
        // Items never found are entered with 0 here.
        if (std::ranges::any_of(set.reqs, [this](const proto::CollectiblesItemReq& item) {
                return _items[*item.collectibleId] < *item.count;
            }))
            return;
        for (const proto::CollectiblesItemReq& item : set.reqs)
            _items[*item.collectibleId] -= *item.count;
        for (const proto::Award& award : _economy.collections->awardOf(set, _level))
            earn(Source::sets, award);
        ++_timesCollected[machineId];
        // Has to come last: a quest completed by this can open another pack and trade in again,
        // which needs the items and the count to be up to date.
        moveQuests([](const sorbel::RewardData& condition) { return condition.type == "collection_trade"; });
    }

    void takePrize(const PlayedTournament& tournament, std::int64_t score) {
        if (score < server::TournamentPlan::minimumScore)
            return;
        // Finds the first score that isn't better, so a tie goes to the player: 70 among 90, 70
        // and 50 is rank 2.
        const auto better = std::ranges::lower_bound(tournament.scores, score, std::greater());
        const auto rank = static_cast<std::uint32_t>(better - tournament.scores.begin()) + 1;
        for (const proto::Prize& prize : tournament.prizes.prizes)
            if (rank >= prize.minRank && rank <= prize.maxRank)
                earn(Source::tournaments, *prize.award);
        moveQuests([rank](const sorbel::RewardData& condition) {
            return condition.type == "tournament_rank" && rank <= condition.amount;
        });
    }

    // ---- Quests

    struct QuestProgress {
        double round = 0;
        double steps = 0;
        bool isCompleted = false;
    };

    /// By what was done on the machine.
    void workOnQuests() {
        // The shares of a quest are in the order of the machines, so the position of the current
        // one finds its share.
        const auto machine = static_cast<std::size_t>(_machine - _economy.machines.data());
        for (std::size_t index = 0; index < _quests.size(); ++index) {
            const PlayedQuest& quest = _economy.quests[index];
            const std::string& counted = quest.milestone.updateCondition();
            // Moves the quest by the expected amount, not by single spins: a share of 0.1 and 200
            // spins make 20 steps, and fractions add up over the stays.
            moveQuest(index, quest.shares[machine] * (counted == "win_coins" ? _won / proto::coin
                                                      : counted == "earn_xp" ? _xp
                                                                             : _spins));
        }
    }
    /// Those that have such a condition.
    template <class Condition>
    void moveQuests(Condition isMet) {
        for (std::size_t index = 0; index < _quests.size(); ++index)
            if (std::ranges::any_of(_economy.quests[index].milestone.conditions(), isMet))
                moveQuest(index, 1);
    }

    void moveQuest(std::size_t index, double steps) {
        const PlayedQuest& quest = _economy.quests[index];
        QuestProgress& progress = _quests[index];
        // Numbers the repetitions: a quest of 7 days is in round 0 until day 7 begins, then in
        // round 1. A new round drops the steps and the completion of the old one.
        const double round = quest.days > 0 ? std::floor(_minute / (quest.days * minutesADay)) : 0;
        if (progress.round != round)
            progress = {.round = round};
        progress.steps += steps;
        if (progress.isCompleted || progress.steps < quest.target)
            return;
        // Set before the rewards are taken, since a pack among them can lead back here and would
        // otherwise pay them again.
        progress.isCompleted = true;
        for (const sorbel::RewardData& reward : quest.milestone.rewards())
            takeReward(reward);
    }

    // The shorter wait and its end come as two rewards, and takeTimedBonus() needs both. The end
    // is given in milliseconds from now: 3,600,000 is an hour. A pack has to name a machine of the
    // catalogue.
    void takeReward(const sorbel::RewardData& reward) {
        if (reward.type == "collectible_pack")
            openPack(*std::ranges::find(_economy.machines, reward.value, &PlayedMachine::id));
        else if (reward.type == "collection_frequency")
            _shortBonus = reward.amount;
        else if (reward.type == "collection_frequency_end_time")
            _shortBonusEnd = _minute + reward.amount / 60'000;
        else
            earn(Source::quests,
                 proto::rewardAt(*_economy.catalogue, _level, {.name = reward.type, .value = reward.value}));
    }

    const Economy& _economy;
    const Habits& _habits;
    Lives& _lives;
    std::mt19937_64 _random;
    /// In hundredths.
    std::int64_t _coins;
    double _diamonds;
    std::uint32_t _level = 1;
    double _points = 0;
    double _topBet = 0;
    double _starFactor = 1;

    /// Since the first morning.
    double _minute = 0;
    // The minute at which the current day began. Sessions are placed from here, however long the
    // last one took.
    double _today = 0;
    bool _wasOutOfCoins = false;
    bool _wasOutOfDiamonds = false;
    // The minute from which the timed bonus can be collected; 0 makes it ready at the start.
    double _nextBonus = 0;
    /// How many of the lucky spins the player has had since the last one.
    std::size_t _luckySpin = 0;
    /// A quest can have the timed bonus come sooner for a while.
    double _shortBonus = 0;
    double _shortBonusEnd = 0;

    std::map<std::string, std::uint32_t, std::less<>> _items;
    std::map<std::string, std::uint32_t> _timesCollected;
    // In the order of the economy's quests, so one index serves both.
    std::vector<QuestProgress> _quests;

    /// Where the player is, the step of the bet, and what came of it there.
    const PlayedMachine* _machine = nullptr;
    // Runs on past the last win; playSpin() wraps it around.
    std::size_t _nextWin = 0;
    std::size_t _step = 0;
    double _spins = 0;
    double _won = 0;
    double _xp = 0;
};

} // namespace

Lives live(const Economy& economy, const Habits& habits, int players, int days, std::uint64_t seed) {
    Lives lives{.days = std::vector<Day>(days)};
    for (int number = 0; number < players; ++number) {
        // Each player has a seed of their own, so the same arguments give the same lives, and more
        // players don't change those before them.
        Person person(economy, habits, lives, seed + number);
        for (Day& day : lives.days)
            person.live(day);
    }
    // Turns the number of players who ran out into a share, which needs at least one player.
    for (Day& day : lives.days) {
        day.outOfCoins /= players;
        day.outOfDiamonds /= players;
    }
    return lives;
}

// Takes a copy, since nth_element reorders it. Of 5 amounts a share of 0.5 gives the third
// smallest, of 4 the upper one of the middle two. The amounts must not be empty and the share has
// to be below 1, or the place would be past the end.
double quantile(std::vector<double> amounts, double share) {
    const auto place = amounts.begin() + static_cast<std::ptrdiff_t>(share * static_cast<double>(amounts.size()));
    std::ranges::nth_element(amounts, place);
    return *place;
}

std::vector<std::string> findFaults(const Lives& lives) {
    // Wallets are measured in top bets, and it is the median that has to lie between the limits,
    // so a few very rich or poor players don't matter.
    constexpr double mostOutOfCoins = 0.1, smallestWallet = 300, largestWallet = 4000;
    std::vector<std::string> faults;
    for (std::size_t day = 0; day < lives.days.size(); ++day) {
        const Day& evening = lives.days[day];
        if (evening.outOfCoins > mostOutOfCoins)
            faults.push_back(fmt::format("{:.1f} % run out of coins on day {}", 100 * evening.outOfCoins, day + 1));
        const double wallet = quantile(evening.wallets, 0.5);
        if (wallet < smallestWallet || wallet > largestWallet)
            faults.push_back(fmt::format("half of the wallets have {:.0f} top bets on day {}", wallet, day + 1));
    }
    if (lives.numFractions > 0)
        faults.push_back(fmt::format("{} bets, wins and gifts aren't whole coins", lives.numFractions));
    return faults;
}

} // namespace simulator
