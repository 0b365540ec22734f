#include "simulate/Economy.h"

#include "brisnel/slots/evaluator/MachineModeRules.h"
#include "proto/Player.h"

#include <algorithm>

namespace simulator {
namespace {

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

class Person {
public:
    Person(const Economy& economy, const Habits& habits, Lives& lives, std::uint64_t seed)
        : _economy(economy), _habits(habits), _lives(lives), _random(seed), _coins(economy.startCoins),
          _diamonds(economy.startDiamonds) {}

    void live(Day& day) {
        constexpr double minutesADay = 24 * 60, minutesAwake = 16 * 60;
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
    /// False when the coins don't last.
    bool playSession() {
        constexpr int spinsOnMachine = 100;
        const double end = _minute + _habits.minutesADay / _habits.sessionsADay;
        takeTimedBonus();
        for (int spin = 0; _minute < end; ++spin, _minute += _habits.secondsPerSpin / 60) {
            if (spin % spinsOnMachine == 0)
                chooseMachine();
            while (!canBet())
                if (!takeTimedBonus() && !hurryTimedBonus())
                    return false;
            playSpin();
        }
        return true;
    }

    void playSpin() {
        const proto::MachineModeDescription& mode = *_machine->mode;
        const proto::BetDescription& step = mode.betMultipliers[_step];
        _coins -= _bet;
        _lives.bets += _bet;
        earn("machines", _bet * _machine->wins[_random() % _machine->wins.size()]);
        _diamonds += _machine->diamonds;
        _points += step.xpFromSpin + _starFactor * _machine->xpFromStars * step.baseXpFromSymbols;
        levelUp();
    }

    void levelUp() {
        const auto& levels = _economy.catalogue->xpLevels;
        while (_level < levels.size() && _points >= static_cast<double>(*levels[_level - 1].xpToNextLevel)) {
            _points -= static_cast<double>(*levels[_level - 1].xpToNextLevel);
            earn("levels", *levels[_level++].coinsToAward);
            _starFactor = starFactor(*_machine->mode, _level);
        }
    }

    bool takeTimedBonus() {
        if (_minute < _nextBonus)
            return false;
        _nextBonus = _minute + _economy.timedBonus->minor().harvestDuration;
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

    void earn(std::string_view from, double coins) {
        _coins += coins;
        const auto known = _lives.income.find(from);
        Income& income = known != _lives.income.end() ? known->second : _lives.income[std::string(from)];
        ++income.times;
        income.coins += coins;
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

    const PlayedMachine* _machine = nullptr;
    double _starFactor = 1;
    std::uint32_t _step = 0;
    double _bet = 0;
};

} // namespace

Economy Economy::load(const std::filesystem::path& configurations, std::size_t spins, std::uint64_t seed) {
    Economy economy{.catalogue = loadMessage<proto::BrisnelConfig>(configurations / "brisnel_config.message")};
    economy.timedBonus->config = loadMessage<proto::CollectionsConfig>(configurations / "s1_collections.message");
    const auto newPlayer = loadMessage<proto::BasePlayer>(configurations / "new_player.message");
    for (const proto::Wallet& wallet : newPlayer->wallets)
        (wallet.currencyType == "COINS" ? economy.startCoins : economy.startDiamonds) =
            static_cast<double>(*wallet.balance);
    for (const proto::SuiteConfig& suite : economy.catalogue->suites)
        for (const proto::SlotConfig& slot : suite.slots) {
            const Models models = Models::load(configurations / (slot.id + "_math.message"));
            Statistics statistics;
            PlayedMachine machine{.unlockLevel = slot.unlockLevel,
                                  .wins = drawWins(models, spins, seed, statistics),
                                  .mode = models.baseGame};
            const auto perSpin = [&](const Distribution& amounts) {
                return amounts.mean() * amounts.count() / static_cast<double>(spins);
            };
            machine.diamonds = perSpin(statistics.bonusGameDiamonds);
            if (const auto stars = statistics.awards.find("xp"); stars != statistics.awards.end())
                machine.xpFromStars = perSpin(stars->second) / models.baseGame->betMultipliers.at(0).baseXpFromSymbols;
            economy.machines.push_back(std::move(machine));
        }
    return economy;
}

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
