#include "simulate/Economy.h"

#include <fmt/format.h>

#include <algorithm>
#include <future>

using namespace simulator;

namespace {

constexpr const char* usage =
    "usage: economy CONFIGURATIONS [PLAYERS] [DAYS]\n"
    "Has people play from their first day on, each kind in its own way, and tells what they reach, what they have, "
    "and\n"
    "who runs out of coins. CONFIGURATIONS is the folder with brisnel_config.message and the math models.\n";

constexpr double hundredths = 100;

struct Kind {
    const char* name;
    Habits habits;
};
constexpr Kind kinds[]{
    {"10 minutes a day, careful", {.betsInHand = 50, .minutesADay = 10, .sessionsADay = 1}},
    {"10 minutes a day, always at the highest bet", {.betsInHand = 1, .minutesADay = 10, .sessionsADay = 1}},
    {"45 minutes a day, careful", {.betsInHand = 50, .minutesADay = 45, .sessionsADay = 3}},
    {"45 minutes a day, always at the highest bet", {.betsInHand = 1, .minutesADay = 45, .sessionsADay = 3}},
    {"3 hours a day, careful", {.betsInHand = 50, .minutesADay = 180, .sessionsADay = 4}},
    {"3 hours a day, always at the highest bet", {.betsInHand = 1, .minutesADay = 180, .sessionsADay = 4}},
};

/// What that share of the players has at the most.
double quantile(std::vector<double> amounts, double share) {
    const auto place = amounts.begin() + static_cast<std::ptrdiff_t>(share * static_cast<double>(amounts.size()));
    std::ranges::nth_element(amounts, place);
    return *place;
}

void printDays(const Lives& lives) {
    fmt::print("{:>5}{:>8}{:>14}{:>14}{:>12}\n", "day", "level", "wallet", "a poor one's", "ran out");
    for (std::size_t day = 1; day <= lives.days.size(); ++day) {
        constexpr std::size_t firstWeek = 7;
        if (day > firstWeek && day % firstWeek != 0 && day != lives.days.size())
            continue;
        const Day& evening = lives.days[day - 1];
        fmt::print("{:>5}{:>8.0f}{:>14.0f}{:>14.0f}{:>10.1f} %\n", day, quantile(evening.levels, 0.5),
                   quantile(evening.wallets, 0.5) / hundredths, quantile(evening.wallets, 0.1) / hundredths,
                   100.0 * evening.numRanOut / static_cast<double>(evening.wallets.size()));
    }
}

void printIncome(const Lives& lives) {
    const auto playerDays = static_cast<double>(lives.days.size() * lives.days.front().wallets.size());
    double sum = 0;
    fmt::print("\n{:<14}{:>12}{:>16}\n", "coins from", "times a day", "of all bets");
    for (const auto& [source, income] : lives.income) {
        fmt::print("{:<14}{:>12.2f}{:>14.2f} %\n", source, income.times / playerDays, 100 * income.coins / lives.bets);
        sum += income.coins;
    }
    fmt::print("{:<26}{:>14.2f} %\n", "in all", 100 * sum / lives.bets);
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
        const int players = count > 2 ? std::stoi(arguments[2]) : 600;
        const int days = count > 3 ? std::stoi(arguments[3]) : 60;
        const Economy economy = Economy::load(arguments[1], spinsPerMachine, seed);
        std::vector<std::future<Lives>> running;
        for (const Kind& kind : kinds)
            running.push_back(
                std::async(std::launch::async, live, std::cref(economy), std::cref(kind.habits), players, days, seed));
        for (std::size_t index = 0; index < running.size(); ++index) {
            const Lives lives = running[index].get();
            fmt::print("{}---- {}\n", index > 0 ? "\n" : "", kinds[index].name);
            printDays(lives);
            printIncome(lives);
        }
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
