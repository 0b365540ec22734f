#include "simulate/Economy.h"

#include <fmt/format.h>

#include <algorithm>

using namespace simulator;

namespace {

constexpr const char* usage =
    "usage: economy CONFIGURATIONS [BETS] [PLAYERS]\n"
    "Has typical players go from the first level to the last, and tells what that takes and gives. CONFIGURATIONS is "
    "the\n"
    "folder with brisnel_config.message and the math models. A player bets what the wallet would pay BETS times.\n";

constexpr double hundredths = 100;

/// What that share of the players has at the most.
double quantile(std::vector<double> amounts, double share) {
    const auto place = amounts.begin() + static_cast<std::ptrdiff_t>(share * static_cast<double>(amounts.size()));
    std::ranges::nth_element(amounts, place);
    return *place / hundredths;
}

void print(const std::vector<Stage>& road, const Habits& habits) {
    fmt::print("{:>5}{:>10}{:>8}{:>8}{:>10}{:>12}{:>12}{:>10}{:>10}{:>10}\n", "level", "after", "spins", "bet",
               "reward", "wallet", "poor one", "returns", "in all", "ran out");
    double hours = 0, bets = 0, income = 0;
    for (const Stage& stage : road) {
        const auto players = static_cast<double>(stage.wallets.size());
        hours += stage.spins / players * habits.secondsPerSpin / 3600;
        bets += stage.bets;
        income += stage.wins + stage.rewards;
        fmt::print("{:>5}{:>8.2f} h{:>8.0f}{:>8.0f}{:>10.0f}{:>12.0f}{:>12.0f}{:>8.1f} %{:>8.1f} %{:>8.1f} %\n",
                   stage.level + 1, hours, stage.spins / players, stage.bets / stage.spins / hundredths,
                   stage.rewards / players / hundredths, quantile(stage.wallets, 0.5), quantile(stage.wallets, 0.1),
                   100 * (stage.wins + stage.rewards) / stage.bets, 100 * income / bets,
                   100 * stage.numRanOut / players);
    }
}

} // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 4) {
        fmt::print(stderr, "{}", usage);
        return 2;
    }
    constexpr std::size_t spinsPerMachine = 1'000'000;
    constexpr std::uint64_t seed = 1;
    try {
        Habits habits;
        if (count > 2)
            habits.betsInWallet = std::stod(arguments[2]);
        const int players = count > 3 ? std::stoi(arguments[3]) : 1000;
        print(playRoads(Economy::load(arguments[1], spinsPerMachine, seed), habits, players, seed), habits);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
