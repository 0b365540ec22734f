#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/quests/QuestCoins.h"
#include "brisnel/slots/evaluator/MachineModeRules.h"
#include "server/TournamentPlan.h"
#include "simulate/Economy.h"

#include <algorithm>

namespace simulator {
namespace {

constexpr double minutesADay = 24 * 60;

/// The factor of the last entry that the player's level has reached.
double starFactor(const proto::MachineModeDescription& mode, std::uint32_t playerLevel) {
    double factor = 1;
    for (const auto& table : mode.betMultiplierAwards)
        if (table.type == "xp")
            for (const auto& entry : table.multipliers)
                if (entry.level <= playerLevel)
                    factor = entry.multiplier;
    return factor;
}

/// What there is for the level, of things that change with some levels.
template <class T>
const T& forLevel(const std::map<std::uint32_t, T>& byLevel, std::uint32_t level) {
    return std::prev(byLevel.upper_bound(level))->second;
}

class Person {
public:
    Person(const Economy& economy, const Habits& habits, Lives& lives, std::uint64_t seed)
        : _economy(economy), _habits(habits), _lives(lives), _random(seed), _coins(economy.startCoins),
          _diamonds(economy.startDiamonds), _quests(economy.quests.size()) {}

    void live(Day& day) {
        constexpr double minutesAwake = 16 * 60;
        bool hasRunOut = false;
        for (int session = 0; session < _habits.sessionsADay; ++session) {
            _minute = _today + session * minutesAwake / _habits.sessionsADay;
            hasRunOut |= !playSession();
        }
        _today += minutesADay;
        day.levels.push_back(_level);
        day.wallets.push_back(_coins);
        day.numRanOut += hasRunOut;
    }

private:
    // ---- Playing

    /// False when the coins don't last.
    bool playSession() {
        const double end = _minute + _habits.minutesADay / _habits.sessionsADay;
        takeTimedBonus();
        while (_minute < end)
            if (!playTournament(end))
                return false;
        return true;
    }

    /// Stays on a machine until the tournament there ends, which may have begun before. False when the coins don't
    /// last.
    bool playTournament(double end) {
        constexpr double length = 15;
        chooseMachine();
        const auto& tournaments = forLevel(_economy.tournaments, _level);
        const PlayedTournament& tournament = tournaments[_random() % tournaments.size()];
        _spins = _won = _xp = 0;
        std::int64_t score = 0;
        bool canPay = true;
        end = std::min(end, (std::floor(_minute / length) + 1) * length);
        for (; _minute < end; _minute += _habits.secondsPerSpin / 60) {
            while (canPay && !canBet())
                canPay = takeTimedBonus() || hurryTimedBonus();
            if (!canPay)
                break;
            score += static_cast<std::int64_t>(playSpin()) / tournament.scoreDivisor;
        }
        takePrize(tournament, score);
        workOnQuests();
        return canPay;
    }

    /// Answers what it has won.
    double playSpin() {
        const proto::MachineModeDescription& mode = *_machine->mode;
        const proto::BetDescription& step = mode.betMultipliers[_step];
        const double win = _bet * _machine->wins[_random() % _machine->wins.size()];
        const double xp = step.xpFromSpin + _starFactor * _machine->xpFromStars * step.baseXpFromSymbols;
        _coins -= _bet;
        _lives.bets += _bet;
        earn("machines", win);
        _diamonds += _machine->diamonds;
        _points += xp;
        levelUp();
        if (std::uniform_real_distribution()(_random) < _machine->luckyPacks)
            openPack(*_machine);
        ++_spins;
        _won += win;
        _xp += xp;
        return win;
    }

    void levelUp() {
        const auto& levels = _economy.catalogue->xpLevels;
        while (_level < levels.size() && _points >= static_cast<double>(*levels[_level - 1].xpToNextLevel)) {
            _points -= static_cast<double>(*levels[_level - 1].xpToNextLevel);
            earn("levels", *levels[_level++].coinsToAward);
            _starFactor = starFactor(*_machine->mode, _level);
        }
    }

    /// The catalogue has them in the order of their unlocking.
    void chooseMachine() {
        const auto locked = std::ranges::find_if(
            _economy.machines, [this](const PlayedMachine& machine) { return machine.unlockLevel > _level; });
        _machine = &_economy.machines[_random() % static_cast<std::size_t>(locked - _economy.machines.begin())];
        _starFactor = starFactor(*_machine->mode, _level);
    }

    /// Chooses the bet. False when the player can't pay it.
    bool canBet() {
        const proto::MachineModeDescription& mode = *_machine->mode;
        const auto isWanted = [&](std::uint32_t step) {
            return mode.betMultipliers[step].level <= _level &&
                   (_habits.betsInHand <= 1 || betOf(step) * _habits.betsInHand <= _coins);
        };
        _step = static_cast<std::uint32_t>(mode.betMultipliers.size()) - 1;
        while (_step > 0 && !isWanted(_step))
            --_step;
        _bet = betOf(_step);
        return _bet <= _coins;
    }
    double betOf(std::uint32_t step) const {
        return static_cast<double>(brisnel::getBetAmountAtLevel(*_machine->mode, step));
    }

    // ---- Gifts

    void earn(std::string_view from, double coins) {
        _coins += coins;
        const auto known = _lives.income.find(from);
        Income& income = known != _lives.income.end() ? known->second : _lives.income[std::string(from)];
        ++income.times;
        income.coins += coins;
    }
    void earn(std::string_view from, const proto::Award& award) {
        using namespace brisnel::CommonIdentifiers;
        if (award.name == AWARD_COINS)
            earn(from, brisnel::amountOf(award));
        else if (award.name == AWARD_DIAMONDS)
            _diamonds += brisnel::amountOf(award);
        else if (award.name == AWARD_XP)
            _points += brisnel::amountOf(award);
    }

    bool takeTimedBonus() {
        if (_minute < _nextBonus)
            return false;
        _nextBonus = _minute + (_minute < _shortBonusEnd ? _shortBonus : _economy.timedBonus->minor().harvestDuration);
        earn("timed bonus", _economy.timedBonus->queryMinorBonus(_level));
        return true;
    }

    bool hurryTimedBonus() {
        const double price = _economy.timedBonus->queryAutoFinishAmount(_level);
        if (_diamonds < price)
            return false;
        _diamonds -= price;
        _nextBonus = 0;
        return takeTimedBonus();
    }

    void openPack(const PlayedMachine& machine) {
        const auto& packs = forLevel(machine.packs, _level);
        for (const proto::CollectiblesCardConfig& card : packs[_random() % packs.size()])
            if (card.award->name == brisnel::CommonIdentifiers::AWARD_COLLECTIBLE)
                ++_items[card.award->value];
            else
                earn("lucky packs", *card.award);
        tradeIn(machine.id);
    }

    void tradeIn(const std::string& machineId) {
        const auto& set = *_economy.collections->getSet(machineId, _timesCollected[machineId]);
        if (std::ranges::any_of(set.reqs, [this](const proto::CollectiblesItemReq& item) {
                return _items[*item.collectibleId] < *item.count;
            }))
            return;
        for (const proto::CollectiblesItemReq& item : set.reqs)
            _items[*item.collectibleId] -= *item.count;
        for (const proto::Award& award : brisnel::CollectiblesConfigModel::awardOf(set, _level))
            earn("sets", award);
        ++_timesCollected[machineId];
        moveQuests([](const sorbel::RewardData& condition) { return condition.type == "collection_trade"; });
    }

    void takePrize(const PlayedTournament& tournament, std::int64_t score) {
        if (score < server::TournamentPlan::minimumScore)
            return;
        const auto better = std::ranges::lower_bound(tournament.scores, score, std::greater());
        const auto rank = static_cast<std::uint32_t>(better - tournament.scores.begin()) + 1;
        for (const proto::Prize& prize : tournament.prizes.prizes)
            if (rank >= prize.minRank && rank <= prize.maxRank)
                earn("tournaments", *prize.award);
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
        const auto machine = static_cast<std::size_t>(_machine - _economy.machines.data());
        for (std::size_t index = 0; index < _quests.size(); ++index) {
            const PlayedQuest& quest = _economy.quests[index];
            const std::string& counted = quest.milestone.updateCondition();
            constexpr double coin = 100;
            moveQuest(index, quest.shares[machine] * (counted == "win_coins" ? _won / coin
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
        const double round = quest.days > 0 ? std::floor(_minute / (quest.days * minutesADay)) : 0;
        if (progress.round != round)
            progress = {.round = round};
        progress.steps += steps;
        if (progress.isCompleted || progress.steps < quest.target)
            return;
        progress.isCompleted = true;
        for (const sorbel::RewardData& reward : quest.milestone.rewards())
            takeReward(reward);
    }

    void takeReward(const sorbel::RewardData& reward) {
        if (reward.type == "collectible_pack")
            openPack(*std::ranges::find(_economy.machines, reward.value, &PlayedMachine::id));
        else if (reward.type == "collection_frequency")
            _shortBonus = reward.amount;
        else if (reward.type == "collection_frequency_end_time")
            _shortBonusEnd = _minute + reward.amount / 60'000;
        else if (reward.type == brisnel::CommonIdentifiers::AWARD_COINS)
            earn("quests", brisnel::questCoins(reward, _level, *_economy.catalogue));
        else
            earn("quests", proto::Award{.name = reward.type, .value = reward.value});
    }

    const Economy& _economy;
    const Habits& _habits;
    Lives& _lives;
    std::mt19937_64 _random;
    double _coins;
    double _diamonds;
    std::uint32_t _level = 1;
    double _points = 0;

    /// Since the first morning.
    double _minute = 0;
    double _today = 0;
    double _nextBonus = 0;
    /// A quest can have the timed bonus come sooner for a while.
    double _shortBonus = 0;
    double _shortBonusEnd = 0;

    std::map<std::string, std::uint32_t, std::less<>> _items;
    std::map<std::string, std::uint32_t> _timesCollected;
    std::vector<QuestProgress> _quests;

    const PlayedMachine* _machine = nullptr;
    double _starFactor = 1;
    std::uint32_t _step = 0;
    double _bet = 0;
    /// On the machine that the player is at.
    double _spins = 0;
    double _won = 0;
    double _xp = 0;
};

} // namespace

Lives live(const Economy& economy, const Habits& habits, int players, int days, std::uint64_t seed) {
    Lives lives{.days = std::vector<Day>(days), .income = {}};
    for (int number = 0; number < players; ++number) {
        Person person(economy, habits, lives, seed + number);
        for (Day& day : lives.days)
            person.live(day);
    }
    return lives;
}

} // namespace simulator
