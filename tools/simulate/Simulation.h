#pragma once

#include "brisnel/slots/evaluator/MachineModeEvaluator.h"
#include "proto/Picker.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <sstream>

namespace simulator {

/// A message source, below a folder of content.
template <class T>
std::shared_ptr<const T> loadMessage(const std::filesystem::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    if (!text)
        throw std::runtime_error("Can't read " + file.string());
    return std::make_shared<const T>(proto::parse<T>(text.str(), file.string()));
}

/// A game with hidden prizes that a machine leads to.
struct BonusGame {
    /// Raining money, or what kind of pick-a-prize it is.
    std::string mode;
    std::shared_ptr<const proto::PickerConfig> rules;
};

/// The math models that a game on a machine is played with.
struct Models {
    /// Reads NAME_math.message, and what may lie beside it: the free-spin mode NAME_freespins_math.message, and the
    /// rules of the bonus games, NAME_rain_picker.message and NAME_atw_MODE.message.
    static Models load(const std::filesystem::path& baseGame);

    std::shared_ptr<const proto::MachineModeDescription> baseGame;
    /// None when the machine has no free spins of its own.
    std::shared_ptr<const proto::MachineModeDescription> freeSpins;
    /// Two dice say how many free spins there are.
    bool hasDice = false;
    /// Each is as likely as the others.
    std::vector<BonusGame> bonusGames;
};

/// An evaluator for a player on the first experience level, at the lowest bet.
std::shared_ptr<brisnel::MachineModeEvaluator> evaluatorFor(std::shared_ptr<const proto::MachineModeDescription> mode);

/// The mean and the spread of a quantity.
class Distribution {
public:
    void add(double value) {
        ++_count;
        _sum += value;
        _squares += value * value;
        _largest = std::max(_largest, value);
    }
    void add(const Distribution& other);

    double count() const { return _count; }
    double largest() const { return _largest; }
    double mean() const { return _count ? _sum / _count : 0; }
    double deviation() const { return _count ? std::sqrt(std::max(0.0, _squares / _count - mean() * mean())) : 0; }
    /// The mean of as many values lies so close to the true one 95 times out of 100.
    double confidence() const { return _count ? 1.96 * deviation() / std::sqrt(_count) : 0; }

private:
    double _count = 0;
    double _sum = 0;
    double _squares = 0;
    double _largest = 0;
};

/// What came of many paid spins. Wins are counted in bets, and one with the free spins and the bonus game that it led
/// to.
struct Statistics {
    /// The least win of each step of the histogram; the first is for spins that win nothing.
    static constexpr std::array<double, 11> steps{0, 1e-9, 1, 2, 5, 10, 20, 50, 100, 200, 500};
    static std::string nameOfStep(double leastWin);

    void add(const Statistics& other);

    Distribution win;
    /// On the reels alone.
    Distribution baseWin;
    /// Of each round of free spins, and how many there were in it.
    Distribution freeSpinWin;
    Distribution freeSpinCount;
    /// Of each bonus game, and the diamonds in it.
    Distribution bonusGameWin;
    Distribution bonusGameDiamonds;
    std::array<double, steps.size()> histogram{};
    /// What the base game paid of each award, in each spin that did.
    std::map<std::string, Distribution, std::less<>> awards;
};

/// Plays so many paid spins. The same seed gives the same spins, however many threads share them.
Statistics simulate(const Models& models, std::int64_t spins, std::uint64_t seed, int threads);

/// Some places where the reels can stop for each award, and for each size of a win of coins alone, as a ride forces
/// them.
using Stops = std::vector<std::uint32_t>;
std::map<std::string, std::vector<Stops>> findStops(const Models& models, std::uint64_t seed);

/// What so many bonus games of a machine win, in bets.
Distribution playBonusGames(const Models& models, int games, std::uint64_t seed);

/// Plays so many paid spins one after the other, and answers what each has won, in bets. The statistics tell the rest.
std::vector<double> drawWins(const Models& models, std::size_t spins, std::uint64_t seed, Statistics& statistics);

} // namespace simulator
