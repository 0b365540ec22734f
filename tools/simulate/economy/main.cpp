/*
 * Compares ways of playing by letting simulated people live through many days in each. main loads
 * the economy once, pairs every duration with every way of betting, and has liveAll fill in the
 * lives of these kinds on several threads. It prints only after that, so the tables keep the order
 * of the kinds, whichever was done first. One kind alone decides between success and failure: the
 * exit code is 0 if findFaults has nothing to say of it, 1 if it has or something throws, and 2
 * for wrong arguments.
 */
#include "simulate/Life.h"
#include "simulate/Share.h"

#include <fmt/format.h>

using namespace simulator;

namespace {

constexpr const char* usage =
    "usage: economy CONFIGURATIONS [PLAYERS] [DAYS]\n"
    "Has people play from their first day on, each kind in its own way, and tells what they reach, what they have, "
    "and\n"
    "who runs out of coins. CONFIGURATIONS is the folder with brisnel_config.message and the math models.\n"
    "Fails when the economy doesn't hold for those who play 45 minutes a day and leave the bet to the game.\n";

constexpr int threads = 3;

constexpr Habits durations[]{{.minutesADay = 10, .sessionsADay = 1},
                             {.minutesADay = 45, .sessionsADay = 3},
                             {.minutesADay = 90, .sessionsADay = 4},
                             {.minutesADay = 180, .sessionsADay = 4}};
constexpr std::pair<Betting, const char*> bettings[]{{Betting::leftToGame, "the bet left to the game"},
                                                     {Betting::raisedWhenWinning, "the bet raised when winning"},
                                                     {Betting::fiftyInHand, "50 bets in hand"},
                                                     {Betting::alwaysHighest, "always the highest bet"}};

struct Kind {
    std::string name;
    Habits habits;
    Lives lives;
};

std::vector<Kind> everyKind() {
    std::vector<Kind> kinds;
    for (const Habits& duration : durations)
        for (const auto& [betting, name] : bettings) {
            Kind& kind =
                kinds.emplace_back(Kind{fmt::format("{} minutes a day, {}", duration.minutesADay, name), duration, {}});
            // The habits were copied from the duration, which sets no way of betting. This has to
            // happen before the next emplace_back, which may move the elements and leave the
            // reference dangling.
            kind.habits.betting = betting;
        }
    return kinds;
}

// Each call writes to the lives at its own index and the vector doesn't grow meanwhile, so there
// is no lock. All kinds get the same seed, which leaves their habits as the only difference in
// what live is given.
void liveAll(std::vector<Kind>& kinds, const Economy& economy, int players, int days) {
    constexpr std::uint64_t seed = 1;
    share(static_cast<std::int64_t>(kinds.size()), threads,
          [&](std::int64_t index) { kinds[index].lives = live(economy, kinds[index].habits, players, days, seed); });
}

// Days count from 1. The last one is told even if it isn't in the list: 100 days end with the rows
// 60, 90 and 100.
bool isTold(std::size_t day, std::size_t last) {
    constexpr std::array days{1, 2, 3, 5, 7, 14, 30, 60, 90, 120, 180, 240, 300, 365};
    return day == last || std::ranges::find(days, day) != days.end();
}

void printDays(const std::vector<Day>& days) {
    fmt::print("{:>5}{:>8}{:>20}{:>14}{:>10}{:>16}{:>14}\n", "day", "level", "wallet in top bets", "one in 20 has",
               "diamonds", "out of coins", "and diamonds");
    const auto print = [](const std::string& name, const Day& day) {
        fmt::print("{:>5}{:>8.0f}{:>20.0f}{:>14.0f}{:>10.0f}{:>14.1f} %{:>12.1f} %\n", name, quantile(day.levels, 0.5),
                   quantile(day.wallets, 0.5), quantile(day.wallets, 0.95), quantile(day.diamonds, 0.5),
                   100 * day.outOfCoins, 100 * day.outOfDiamonds);
    };
    for (std::size_t day = 1; day <= days.size(); ++day)
        if (isTold(day, days.size()))
            print(fmt::to_string(day), days[day - 1]);
    // The whole row of the day with the largest share out of coins, the first such day on a tie.
    // Its other columns aren't the worst of their own.
    print("worst", *std::ranges::max_element(days, {}, &Day::outOfCoins));
}

void printIncome(const Lives& lives) {
    // Income is a total, so it is divided by days and players alike: 365 days with 2000 wallets on
    // the first make 730,000.
    const auto playerDays = static_cast<double>(lives.days.size() * lives.days.front().wallets.size());
    fmt::print("\n{:<14}{:>14}{:>14}{:>14}{:>14}\n", "a day from", "times", "top bets", "diamonds", "of all bets");
    double sum = 0;
    for (std::size_t source = 0; source < lives.income.size(); ++source) {
        const Income& income = lives.income[source];
        fmt::print("{:<14}{:>14.2f}{:>14.2f}{:>14.2f}{:>12.2f} %\n", sourceNames[source], income.times / playerDays,
                   income.topBets / playerDays, income.diamonds / playerDays, 100 * income.topBets / lives.bets);
        sum += income.topBets;
    }
    fmt::print("{:<14}{:>14}{:>14.2f}{:>14}{:>12.2f} %\n\n", "in all", "", sum / playerDays, "",
               100 * sum / lives.bets);
}

} // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 4 || arguments[1][0] == '-') {
        fmt::print(stderr, "{}", usage);
        return 2;
    }
    try {
        const int players = count > 2 ? std::stoi(arguments[2]) : 2000;
        const int days = count > 3 ? std::stoi(arguments[3]) : 365;
        constexpr std::size_t spinsPerMachine = 1'000'000;
        const Economy economy = Economy::load(arguments[1], spinsPerMachine, 1);
        std::vector<Kind> kinds = everyKind();
        liveAll(kinds, economy, players, days);
        std::vector<std::string> faults;
        for (const Kind& kind : kinds) {
            fmt::print("---- {}\n", kind.name);
            printDays(kind.lives.days);
            printIncome(kind.lives);
            // Matches one of the 16 kinds. If 45 minutes were dropped from durations, faults would
            // stay empty and the exit code would be 0 whatever the economy does.
            if (kind.habits.minutesADay == 45 && kind.habits.betting == Betting::leftToGame)
                faults = findFaults(kind.lives);
        }
        for (const std::string& fault : faults)
            fmt::print(stderr, "The economy doesn't hold: {}\n", fault);
        return faults.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
