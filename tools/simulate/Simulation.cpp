/*
 * Plays machines with random draws and gathers what they pay. Models::load finds the files that
 * belong to a base game, and a Player made from them spins, goes on to free spins or a bonus game,
 * and notes each win in the Statistics that it is handed. Long runs are cut into parts with their
 * own player, seed and statistics, which are merged at the end; the shorter runs use one player or
 * evaluator. Before anything is drawn, the platform's random source has to be redirected and the
 * generator seeded.
 */
#include "simulate/Simulation.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/picker/PickerGenerator.h"
#include "brisnel/slots/action/FlowActions.h"
#include "platform/runtime/Random.h"
#include "proto/BrisnelConfig.h"
#include "simulate/Share.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>
#include <set>

namespace simulator {
namespace {

using brisnel::ActualAward;
using brisnel::MachineModeEvaluator;
using brisnel::RandomNumberGeneratorUtil;

constexpr std::string_view coins = brisnel::CommonIdentifiers::AWARD_COINS;
constexpr std::string_view freeSpinAward = brisnel::CommonIdentifiers::AWARD_FREESPINS;

/// What a bonus game has brought, at the lowest bet.
struct Prizes {
    double coins = 0;
    double diamonds = 0;
};

// Order matters, since a multiplier works on everything summed before it: 100 coins, a multiplier
// of 3 and then 50 coins make 350. Where the bet is the start, 25 with multipliers 2 and 3 makes
// 150.
Prizes sumOf(const brisnel::PickerModel& game, double firstCoins) {
    Prizes sum{.coins = firstCoins};
    for (const auto* awards : {&game.awards, &game.awardedThisLevel()})
        for (const brisnel::PickerAward& award : *awards)
            if (award.name == coins)
                sum.coins += award.count;
            else if (award.name == brisnel::CommonIdentifiers::AWARD_DIAMONDS)
                sum.diamonds += award.count;
            else if (award.name == brisnel::CommonIdentifiers::AWARD_MULTIPLIER)
                sum.coins *= award.count;
    return sum;
}

/// Picks one item after the other until the game is over. They lie in any order, so that one is as good as another.
Prizes pickAll(brisnel::PickerModel& game, double firstCoins) {
    std::uint32_t level = game.pickerLevel;
    for (std::size_t next = 0; !game.isPickerOver(); ++next) {
        // The exchange stores the new level and returns the old one. When they differ, picking
        // starts again at the first item, because the index counts within a level.
        if (std::exchange(level, game.pickerLevel) != game.pickerLevel)
            next = 0;
        game.pick(next);
    }
    return sumOf(game, firstCoins);
}

/// One who plays a machine, with the free spins and the bonus games that it leads to.
class Player {
public:
    // The free spin mode may be null, which spin checks before it plays any. The models must
    // outlive the player, which keeps a reference to their bonus games.
    explicit Player(const Models& models)
        : _baseGame(evaluatorFor(models.baseGame)), _freeSpins(evaluatorFor(models.freeSpins)),
          _hasDice(models.hasDice), _bonusGames(models.bonusGames), _bet(_baseGame->bet()) {}

    /// Answers what it has won, in bets.
    double spin(Statistics& statistics) {
        if (!_baseGame->compute())
            throw std::runtime_error("The machine can't be played");
        const std::vector<ActualAward>& awards = _baseGame->lastResult()->awards;
        for (const ActualAward& award : awards) {
            // However often a spin pays an award, it counts once, with the sum.
            if (&award != &*std::ranges::find(awards, award.awardId, &ActualAward::awardId))
                continue;
            // Looks the award up first, so that a string for the key is made only when the award
            // is new to the statistics.
            const auto known = statistics.awards.find(award.awardId);
            Distribution& paid =
                known != statistics.awards.end() ? known->second : statistics.awards[std::string(award.awardId)];
            paid.add(_baseGame->getTotalAward(award.awardId));
        }
        double win = _baseGame->getTotalAward(coins) / _bet;
        // Noted before free spins and bonus games are added, so this holds the base game alone,
        // while the win noted further down holds the whole spin.
        statistics.baseWin.add(win);
        const double freeSpins = _baseGame->getTotalAward(freeSpinAward);
        if (freeSpins > 0 && _freeSpins->model())
            win += playFreeSpins(freeSpins, statistics);
        // Without bonus games the award pays nothing here, since there is none to choose from. A
        // spin leads to one game, even if it brings both awards.
        if (!_bonusGames.empty() && (_baseGame->getTotalAward(brisnel::CommonIdentifiers::AWARD_RAINMONEY) > 0 ||
                                     _baseGame->getTotalAward(brisnel::CommonIdentifiers::AWARD_ATW_PICKER) > 0))
            win += playBonusGame(statistics);
        statistics.win.add(win);
        // Finds the last step that isn't above the win. If the steps began with 0, 1 and 2, a win
        // of 1.5 would count at index 1, and so would one of exactly 1. No win may be below the
        // first step, or the index would fall before the start.
        ++statistics.histogram[std::ranges::upper_bound(Statistics::steps, win) - Statistics::steps.begin() - 1];
        return win;
    }

    /// Never pays for another try, but takes the free ones as long as it has won less than on average.
    double playBonusGame(Statistics& statistics) {
        // Needs at least one bonus game. The spin checks that itself; whoever calls this directly
        // has to see to it.
        const auto chosen = RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(_bonusGames.size()));
        const BonusGame& game = _bonusGames[static_cast<std::size_t>(chosen)];
        const auto items = platform::create<brisnel::PickerGenerator>(game.rules)->generatePickerModel();
        // Picks that are won have to be added while the game runs, as they decide when it is over.
        // The callback captures the game by plain reference, not the pointer that holds it.
        items->pickerAwarded.add([&items = *items](const brisnel::PickerAward& award) {
            if (award.name == brisnel::CommonIdentifiers::AWARD_PICKS)
                items.picksAvailable += static_cast<std::int32_t>(award.count);
        });
        // There, the bet itself is multiplied.
        const double firstCoins = game.mode == "multiplier" ? _bet : 0;
        Prizes prizes = pickAll(*items, firstCoins);
        // The average comes from the games already in these statistics and is in bets, so it is
        // turned into coins: at a mean of 8 and a bet of 25, fewer than 200 coins lead to another
        // try. The last try counts, even if it is worse than the one before.
        while (items->retriesAllowed > static_cast<std::int64_t>(items->retriesUsed()) &&
               prizes.coins < statistics.bonusGameWin.mean() * _bet) {
            items->useRetry();
            items->redrawLevel();
            prizes = pickAll(*items, firstCoins);
        }
        statistics.bonusGameWin.add(prizes.coins / _bet);
        statistics.bonusGameDiamonds.add(prizes.diamonds);
        return prizes.coins / _bet;
    }

private:
    double playFreeSpins(double remaining, Statistics& statistics) {
        const std::uint32_t maxRetriggers = _freeSpins->model()->freeSpin->maxRetriggers;
        // Thrown once for the round. The same sum replaces the number that the base game awarded
        // and is added again with each retrigger.
        const double dice = _hasDice ? rollDie() + rollDie() : 0;
        if (_hasDice)
            remaining = dice;
        std::uint32_t retriggers = 0;
        double win = 0;
        double count = 0;
        // Retriggers lengthen the loop while it runs: 5 spins with one retrigger of 5 end with a
        // count of 10.
        for (; remaining > 0; --remaining, ++count) {
            _freeSpins->compute();
            win += _freeSpins->getTotalAward(coins) / _bet;
            const double more = _freeSpins->getTotalAward(freeSpinAward);
            // Once the retriggers are used up, further free spin awards are ignored. computeReturn
            // counts rounds under the same limit.
            if (more > 0 && retriggers < maxRetriggers) {
                ++retriggers;
                remaining += _hasDice ? dice : more;
            }
        }
        // Only rounds that took place are noted, so these averages are per round and not per spin
        // of the base game.
        statistics.freeSpinWin.add(win);
        statistics.freeSpinCount.add(count);
        return win;
    }

    static double rollDie() { return RandomNumberGeneratorUtil::getRandomIntInRange(1, 6); }

    // Has to stay ahead of the bet, because members are initialised in this order and the bet is
    // read from this evaluator.
    std::shared_ptr<MachineModeEvaluator> _baseGame;
    std::shared_ptr<MachineModeEvaluator> _freeSpins;
    bool _hasDice;
    const std::vector<BonusGame>& _bonusGames;
    double _bet;
};

/// A seed for each part, far from those of its neighbours.
void seedGenerator(std::uint64_t seed, std::int64_t part) {
    // Mixes both halves of the seed with the number of the part, so that parts 0 and 1 get quite
    // different words, yet the same seed and part give the same ones each time.
    std::seed_seq mixer{std::uint32_t(seed), std::uint32_t(seed >> 32), std::uint32_t(part)};
    std::array<std::uint32_t, 2> words;
    mixer.generate(words.begin(), words.end());
    RandomNumberGeneratorUtil::generator().setSeed(words[0], words[1]);
}

/// What is drawn besides the outcomes of spins follows from the seed, too.
void drawAllFromGenerator() {
    // This holds for the whole program and not for one player. Each function here that starts a
    // run calls it before the first draw, and simulate does so before its threads start.
    platform::Random::setSource(&RandomNumberGeneratorUtil::getRandom);
}

/// What the catalogue beside the math models says of the machine.
bool rollsDice(const std::filesystem::path& file, std::string_view machine) {
    // The first slot with this id decides. A machine that the catalogue doesn't list rolls no
    // dice.
    const auto catalogue = loadMessage<proto::BrisnelConfig>(file);
    for (const proto::SuiteConfig& suite : catalogue->suites)
        for (const proto::SlotConfig& slot : suite.slots)
            if (slot.id == machine)
                return *slot.freespinSlotConfig->freeSpinType ==
                       brisnel::FreeSpinAwardAction::VARIABLE_FREESPIN_POPUP_MODE;
    return false;
}

} // namespace

Models Models::load(const std::filesystem::path& baseGame) {
    constexpr std::string_view suffix = "_math";
    // From "x_math" only "x" is kept, and the free spins are then looked for in "x_freespins_math"
    // with the same extension. A name without the suffix is used whole.
    std::string name = baseGame.stem().string();
    if (name.ends_with(suffix))
        name.resize(name.size() - suffix.size());
    std::filesystem::path freeSpins = baseGame;
    freeSpins.replace_filename(name + "_freespins" + std::string(suffix) + baseGame.extension().string());
    using Mode = proto::MachineModeDescription;
    Models models{.baseGame = loadMessage<Mode>(baseGame)};
    // Without such a file the mode stays null, by which computeReturn and Player::spin tell that
    // there are no free spins to play.
    if (exists(freeSpins))
        models.freeSpins = loadMessage<Mode>(freeSpins);
    if (const auto catalogue = baseGame.parent_path() / "brisnel_config.message"; exists(catalogue))
        models.hasDice = rollsDice(catalogue, name);
    // The file is found by the full name, but only the part behind the first underscore is kept:
    // "atw_multiplier" becomes "multiplier", the mode that playBonusGame asks for.
    for (const std::string mode :
         {"rain_picker", "atw_standard", "atw_match", "atw_multiplier", "atw_strike", "atw_reject"})
        if (const auto rules = baseGame.parent_path() / (name + "_" + mode + ".message"); exists(rules))
            models.bonusGames.push_back({mode.substr(mode.find('_') + 1), loadMessage<proto::PickerConfig>(rules)});
    return models;
}

// Each call makes a new evaluator with a player of its own, so that threads share nothing but the
// constant mode. The level is fixed at 1 to have all of them start alike. The mode may be null, as
// Player passes it for machines without free spins.
std::shared_ptr<MachineModeEvaluator> evaluatorFor(std::shared_ptr<const proto::MachineModeDescription> mode) {
    const auto player = platform::create<brisnel::BasePlayerModel>();
    const auto rides = platform::create<brisnel::RideModel>(
        player,
        platform::create<brisnel::PlayerStatsModel>(platform::create<brisnel::BrisnelConfigModel>(), nullptr, nullptr),
        platform::create<brisnel::SaveDeltaHelper>(nullptr, player));
    const auto evaluator = platform::create<MachineModeEvaluator>(rides);
    evaluator->setModel(std::move(mode));
    evaluator->setXpLevel(1);
    return evaluator;
}

// A step of 0 is called "none" and one of 0.5 "below 1". From 1 on the number itself is shown,
// padded to three places. findStops uses these names as keys.
std::string Statistics::nameOfStep(double leastWin) {
    return leastWin == 0 ? "none" : leastWin < 1 ? "below 1" : fmt::format("from {:>3}", leastWin);
}

// Only running totals are kept, so merging needs no single amounts: 2 amounts with a sum of 10 and
// 3 with a sum of 5 become 5 with a sum of 15.
void Distribution::add(const Distribution& other) {
    _count += other._count;
    _sum += other._sum;
    _squares += other._squares;
    _largest = std::max(_largest, other._largest);
}

void Statistics::add(const Statistics& other) {
    win.add(other.win);
    baseWin.add(other.baseWin);
    freeSpinWin.add(other.freeSpinWin);
    freeSpinCount.add(other.freeSpinCount);
    bonusGameWin.add(other.bonusGameWin);
    bonusGameDiamonds.add(other.bonusGameDiamonds);
    // All statistics share the same steps, so the histograms can be added place by place.
    std::ranges::transform(histogram, other.histogram, histogram.begin(), std::plus());
    for (const auto& [awardId, paid] : other.awards)
        awards[awardId].add(paid);
}

Statistics simulate(const Models& models, std::int64_t spins, std::uint64_t seed, int threads) {
    // A fixed size, whatever the number of threads, keeps the split and the seeds of the parts the
    // same on every computer.
    constexpr std::int64_t partSize = 1'000'000;
    drawAllFromGenerator();
    // Rounded up, so that 2,500,000 spins make three parts, the last with 500,000. No spins make
    // no parts, and the result stays empty.
    std::vector<Statistics> parts((spins + partSize - 1) / partSize);
    share(parts.size(), threads, [&](std::int64_t part) {
        Player player(models);
        // Seeded inside the work, since any thread may take any part, and after the player is
        // built, right before the first spin.
        seedGenerator(seed, part);
        Statistics statistics;
        for (std::int64_t spin = part * partSize; spin < std::min(spins, (part + 1) * partSize); ++spin)
            player.spin(statistics);
        parts[part] = std::move(statistics);
    });
    // Merged in the order of the parts and not as they finish, so that rounding in the sums
    // doesn't depend on the threads.
    Statistics all;
    for (const Statistics& part : parts)
        all.add(part);
    return all;
}

// Spins the base game alone and keeps up to four reel positions for each kind of outcome. Rare
// outcomes may have fewer or be absent, as the number of spins is limited.
std::map<std::string, std::vector<Stops>> findStops(const Models& models, std::uint64_t seed) {
    constexpr int spins = 300'000;
    constexpr std::size_t enough = 4;
    const auto game = evaluatorFor(models.baseGame);
    drawAllFromGenerator();
    seedGenerator(seed, 0);
    std::map<std::string, std::vector<Stops>> found;
    for (int spin = 0; spin < spins && game->compute(); ++spin) {
        const brisnel::Result& result = *game->lastResult();
        // What only has the player wait for a reel is no award.
        std::set<std::string_view> awards;
        // A set, so that the same award paid twice still counts as one kind. Coins are left out,
        // so a spin with free spins and coins is listed under the free spins.
        for (const ActualAward& award : result.awards)
            if (award.awardId != coins && !award.awardId.ends_with("anticipation"))
                awards.insert(award.awardId);
        // One that brings several things stands for none of them.
        if (awards.size() > 1)
            continue;
        const double bets = game->getTotalAward(coins) / game->bet();
        // The highest step that the win reaches, found as for the histogram in Player::spin. It
        // names the outcome only if there is no other award.
        const double step = *std::prev(std::ranges::upper_bound(Statistics::steps, bets));
        std::vector<Stops>& stops = found[awards.empty() ? Statistics::nameOfStep(step) : std::string(*awards.begin())];
        if (stops.size() < enough)
            stops.push_back(result.reelPositions);
    }
    return found;
}

Distribution playBonusGames(const Models& models, int games, std::uint64_t seed) {
    Player player(models);
    drawAllFromGenerator();
    seedGenerator(seed, 0);
    // Shared by all games, because the average so far decides whether a free retry is taken. The
    // models need at least one bonus game.
    Statistics statistics;
    for (int game = 0; game < games; ++game)
        player.playBonusGame(statistics);
    return statistics.bonusGameWin;
}

// Answers the wins in bets and in the order drawn. The statistics are the caller's and are added
// to, so averages of bonus games already in them affect the retries. All spins run on this thread,
// with the seed of the first part in simulate.
std::vector<double> drawWins(const Models& models, std::size_t spins, std::uint64_t seed, Statistics& statistics) {
    Player player(models);
    drawAllFromGenerator();
    seedGenerator(seed, 0);
    std::vector<double> wins(spins);
    std::ranges::generate(wins, [&] { return player.spin(statistics); });
    return wins;
}

} // namespace simulator
