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

class RoadPlayer {
public:
    RoadPlayer(const Economy& economy, const Habits& habits, std::uint64_t seed)
        : _economy(economy), _habits(habits), _random(seed), _coins(economy.startCoins) {}

    /// Plays until the level is gained that follows on this one.
    void play(Stage& stage) {
        const auto& levels = _economy.catalogue->xpLevels;
        const auto needed = static_cast<double>(*levels[stage.level - 1].xpToNextLevel);
        for (int spin = 0; _points < needed; ++spin, ++stage.spins) {
            if (spin % _habits.spinsOnMachine == 0)
                _machine = &chooseMachine(stage.level);
            const PlayedMachine& machine = *_machine;
            const std::uint32_t step = chooseBet(*machine.mode, stage.level);
            const auto bet = static_cast<double>(brisnel::getBetAmountAtLevel(*machine.mode, step));
            if (_coins < bet) {
                ++stage.numRanOut;
                _coins += bet * _habits.betsInWallet;
            }
            const double win = bet * machine.wins[_random() % machine.wins.size()];
            _coins += win - bet;
            stage.bets += bet;
            stage.wins += win;
            const proto::BetDescription& multiplier = machine.mode->betMultipliers[step];
            _points += multiplier.xpFromSpin +
                       starFactor(*machine.mode, stage.level) * machine.xpFromStars * multiplier.baseXpFromSymbols;
        }
        _points -= needed;
        const double reward = *levels[stage.level].coinsToAward;
        _coins += reward;
        stage.rewards += reward;
        stage.wallets.push_back(_coins);
    }

private:
    /// The catalogue has them in the order of their unlocking.
    const PlayedMachine& chooseMachine(std::uint32_t level) {
        const auto locked = std::ranges::find_if(
            _economy.machines, [level](const PlayedMachine& machine) { return machine.unlockLevel > level; });
        return _economy.machines[_random() % static_cast<std::size_t>(locked - _economy.machines.begin())];
    }

    std::uint32_t chooseBet(const proto::MachineModeDescription& mode, std::uint32_t level) const {
        std::uint32_t step = 0;
        while (step + 1 < mode.betMultipliers.size() && mode.betMultipliers[step + 1].level <= level &&
               static_cast<double>(brisnel::getBetAmountAtLevel(mode, step + 1)) * _habits.betsInWallet <= _coins)
            ++step;
        return step;
    }

    const Economy& _economy;
    const Habits& _habits;
    std::mt19937_64 _random;
    const PlayedMachine* _machine = nullptr;
    double _coins;
    double _points = 0;
};

} // namespace

Economy Economy::load(const std::filesystem::path& configurations, std::size_t spins, std::uint64_t seed) {
    Economy economy{.catalogue = loadMessage<proto::BrisnelConfig>(configurations / "brisnel_config.message"),
                    .machines = {}};
    const auto newPlayer = loadMessage<proto::BasePlayer>(configurations / "new_player.message");
    for (const proto::Wallet& wallet : newPlayer->wallets)
        if (wallet.currencyType == "COINS")
            economy.startCoins = static_cast<double>(*wallet.balance);
    for (const proto::SuiteConfig& suite : economy.catalogue->suites)
        for (const proto::SlotConfig& slot : suite.slots) {
            const Models models = Models::load(configurations / (slot.id + "_math.message"));
            Statistics statistics;
            PlayedMachine machine{.unlockLevel = slot.unlockLevel,
                                  .wins = drawWins(models, spins, seed, statistics),
                                  .mode = models.baseGame};
            if (const auto stars = statistics.awards.find("xp"); stars != statistics.awards.end())
                machine.xpFromStars = stars->second.mean() * stars->second.count() / static_cast<double>(spins) /
                                      models.baseGame->betMultipliers.at(0).baseXpFromSymbols;
            economy.machines.push_back(std::move(machine));
        }
    return economy;
}

std::vector<Stage> playRoads(const Economy& economy, const Habits& habits, int players, std::uint64_t seed) {
    std::vector<Stage> road(economy.catalogue->xpLevels.size() - 1);
    for (std::size_t index = 0; index < road.size(); ++index)
        road[index].level = static_cast<std::uint32_t>(index + 1);
    for (int number = 0; number < players; ++number) {
        RoadPlayer player(economy, habits, seed + number);
        for (Stage& stage : road)
            player.play(stage);
    }
    return road;
}

} // namespace simulator
