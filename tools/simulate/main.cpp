/*
 * Plays a slot machine many times and sets what came of it beside what is computed from its math
 * models. main reads the options and hands them to run, which loads the models, simulates all
 * spins once and passes the same statistics to one printing function after another. Tables go to
 * the standard output, complaints and errors to stderr. The exit code is 2 for arguments that
 * can't be read and 1 when the run throws.
 */
#include "platform/core/Log.h"
#include "simulate/Return.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <chrono>
#include <random>
#include <thread>

using namespace simulator;

namespace {

constexpr const char* usage =
    "usage: simulate MODEL SPINS [--seed N] [--threads N]\n"
    "Plays a slot machine, with its free spins if their model lies beside MODEL, and tells how it pays.\n";

/// Tells what the evaluator complains of.
class Complaints : public platform::LogTarget {
public:
    void log(const platform::LogEntry& entry) override { fmt::print(stderr, "{}\n", entry.message); }
};

struct Options {
    std::filesystem::path model;
    std::int64_t spins = 0;
    // Differs from run to run unless --seed is given. run prints it, so that the same spins can be
    // played again.
    std::uint64_t seed = std::random_device()();
    // hardware_concurrency may answer 0 when it can't tell, and read refuses fewer than 1 thread.
    int threads = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
};

// MODEL and SPINS come first, then pairs of an option and its value, hence the even count. stoll,
// stoull and stoi throw invalid_argument or out_of_range, which are logic errors like those thrown
// here, so main answers them all with the usage.
Options read(std::vector<std::string> arguments) {
    Options options;
    if (arguments.size() < 2 || arguments.size() % 2)
        throw std::invalid_argument("arguments");
    options.model = arguments[0];
    options.spins = std::stoll(arguments[1]);
    for (std::size_t i = 2; i < arguments.size(); i += 2) {
        if (arguments[i] == "--seed")
            options.seed = std::stoull(arguments[i + 1]);
        else if (arguments[i] == "--threads")
            options.threads = std::stoi(arguments[i + 1]);
        else
            throw std::invalid_argument("arguments");
    }
    if (options.spins < 1 || options.threads < 1)
        throw std::invalid_argument("arguments");
    return options;
}

void printReturns(const Models& models, const Statistics& statistics, int threads) {
    const Return counted = computeReturn(models, statistics.bonusGameWin, threads);
    const double spins = statistics.win.count();
    fmt::print("{:<22}{:>10}{:>22}\n", "return", "counted", "played");
    const auto print = [&](std::string_view name, double share, const Distribution& wins) {
        // Turns a mean for each round or game into a percentage of the bets: 5,000 rounds of 20
        // bets in 1,000,000 spins give 0.5 here, and 20 * 0.5 = 10 %. The margin is scaled alike.
        const double perSpin = 100 * wins.count() / spins;
        fmt::print("{:<22}{:>8.3f} %{:>12.3f} % +- {:.3f}\n", name, 100 * share, wins.mean() * perSpin,
                   wins.confidence() * perSpin);
    };
    print("  base game", counted.baseGame, statistics.baseWin);
    print("  free spins", counted.freeSpins, statistics.freeSpinWin);
    print("  bonus games", counted.bonusGames, statistics.bonusGameWin);
    print("  in all", counted.sum(), statistics.win);
    // The first step holds the spins that won nothing: 750,000 of 1,000,000 leave 250,000 wins,
    // one spin in 4.00.
    fmt::print("{:<22}one spin in {:.2f}\n", "wins", spins / (spins - statistics.histogram[0]));
    fmt::print("{:<22}{:.2f} bets\n", "volatility", statistics.win.deviation());
}

/// What a spin can win at the most is counted. A round or a game may win more, as the longest ones have.
void printLargestWins(const Models& models, const Statistics& statistics, int threads) {
    fmt::print("\n{:<22}{:>10}{:>12}\n", "largest win in bets", "of a spin", "played");
    fmt::print("{:<22}{:>10.0f}{:>12.0f}\n", "  base game", computeLargestWin(models.baseGame, threads),
               statistics.baseWin.largest());
    if (models.freeSpins)
        fmt::print("{:<22}{:>10.0f}{:>12.0f}\n", "  free spins", computeLargestWin(models.freeSpins, threads),
                   statistics.freeSpinWin.largest());
    // The width of 22 spans both columns, 10 and 12, so that the figure stands under "played";
    // none is computed for these games.
    fmt::print("{:<22}{:>22.0f}\n", "  bonus games", statistics.bonusGameWin.largest());
}

void printAwards(const Statistics& statistics) {
    const double spins = statistics.win.count();
    fmt::print("\n{:<26}{:>14}{:>14}\n", "award", "one spin in", "on average");
    // Both figures rest on the spins that paid the award: if 2,000 of 1,000,000 did, it came once
    // in 500.0, and the mean leaves the others out.
    for (const auto& [awardId, paid] : statistics.awards)
        fmt::print("{:<26}{:>14.1f}{:>14.1f}\n", awardId, spins / paid.count(), paid.mean());
    if (statistics.freeSpinWin.count() > 0)
        fmt::print("\nA round of free spins has {:.1f} of them and pays {:.1f} bets.\n",
                   statistics.freeSpinCount.mean(), statistics.freeSpinWin.mean());
    if (statistics.bonusGameWin.count() > 0)
        fmt::print("A bonus game pays {:.1f} bets, and {:.1f} diamonds.\n", statistics.bonusGameWin.mean(),
                   statistics.bonusGameDiamonds.mean());
}

void printHistogram(const Statistics& statistics) {
    constexpr double widest = 50;
    fmt::print("\n{:<14}{:>10}\n", "win in bets", "spins");
    for (std::size_t i = 0; i < Statistics::steps.size(); ++i) {
        const double share = statistics.histogram[i] / statistics.win.count();
        // An empty string padded with # draws the bar. Rounding up gives even the rarest win one
        // mark; a share of 0.25 makes 12.5, so 13 marks.
        fmt::print("{:<14}{:>9.4f}% {:#<{}}\n", Statistics::nameOfStep(Statistics::steps[i]), 100 * share, "",
                   static_cast<int>(std::ceil(widest * share)));
    }
}

/// They are counted from 0, and the strip's symbol there is in the middle row.
void printStops(const Models& models, std::uint64_t seed) {
    fmt::print("\nstops that bring an award, or a win of so many bets alone\n");
    for (const auto& [brought, stops] : findStops(models, seed))
        fmt::print("{:<14}{}\n", brought, fmt::join(stops, " "));
}

void run(const Options& options) {
    const Models models = Models::load(options.model);
    const auto start = std::chrono::steady_clock::now();
    const Statistics statistics = simulate(models, options.spins, options.seed, options.threads);
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    fmt::print("{} spins in {:.1f} s, seed {}\n\n", options.spins, taken.count(), options.seed);
    printReturns(models, statistics, options.threads);
    printLargestWins(models, statistics, options.threads);
    printAwards(statistics);
    printHistogram(statistics);
    printStops(models, options.seed);
    // Checked last, so that the tables are out before it throws. It goes by the awards paid in
    // these spins, so a short run may not meet one.
    const auto wins = [&](const char* game) { return statistics.awards.contains(game); };
    if (models.bonusGames.empty() && (wins("raining_money") || wins("atw_picker")))
        throw std::runtime_error(
            "The bonus games are missing: their rules are no _rain_picker or _atw_… beside the model");
}

} // namespace

int main(int count, char** arguments) {
    // Declared outside both try blocks, so that the installed target lives as long as anything in
    // them can log.
    Complaints complaints;
    platform::LogTarget::install(&complaints, platform::LogLevel::warn);
    Options options;
    try {
        options = read({arguments + 1, arguments + count});
    } catch (const std::logic_error&) {
        fmt::print(stderr, "{}", usage);
        return 2;
    }
    // Kept apart from the reading, since a logic_error out of the run has nothing to do with the
    // arguments and must not bring the usage.
    try {
        run(options);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
