/*
 * Measures how many times longer the general evaluator takes for a spin than a machine coded by
 * hand for the same model. Both get one loaded description and draw from the same random
 * generator. Before the timing, each plays 200,000 spins from the same seed, and a single
 * differing win ends the benchmark with an exception. The order of random draws is therefore part
 * of what has to agree: five stops first, then a factor for each diamond shown.
 */
#include "Measure.h"
#include "brisnel/slots/evaluator/MachineModeEvaluator.h"
#include "simulate/Simulation.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace {

using namespace bench;
using brisnel::RandomNumberGeneratorUtil;

constexpr int spins = 200'000;

/// The machine of "machine.message", written by hand for it alone: what the evaluator is held against.
class FixedMachine {
public:
    explicit FixedMachine(const proto::MachineModeDescription& mode) {
        for (int reel = 0; reel < 5; ++reel) {
            for (int position = 0; position < 32; ++position) {
                // Symbols are kept as their index in symbolSet, so the set has to be in the order
                // of the enum Symbol and contain each id on the strips.
                const auto& id = mode.reels[reel].strip[position].symbolId;
                _strips[reel][position] =
                    std::ranges::find(mode.symbolSet, id, &proto::SymbolDescription::id) - mode.symbolSet.begin();
            }
        }
    }

    struct Win {
        int coins = 0, xp = 0, freeSpins = 0, packs = 0;
        bool operator==(const Win&) const = default;
    };

    Win spin() {
        std::array<int, 5> stops;
        for (int& stop : stops)
            stop = static_cast<int>(32 * RandomNumberGeneratorUtil::getRandom());
        std::array<int, 11> count{};
        for (int reel = 0; reel < 5; ++reel) {
            for (int row = 0; row < 3; ++row) {
                // The stop is the middle row: stop 0 shows positions 31, 0 and 1. Adding 31
                // instead of taking 1 away keeps the operand of % from going negative.
                const int symbol = _strips[reel][(stops[reel] + row + 31) % 32];
                _shown[reel][row] = symbol;
                _factors[reel][row] = symbol == diamond ? drawFactor() : 1;
                ++count[symbol];
            }
        }
        // A crown on any reel fills the middle one. Symbols were counted before, so a star it
        // covers still gives xp, and a covered diamond keeps its factor.
        if (count[crown])
            _shown[2] = {crown, crown, crown};
        Win win{.xp = count[star]};
        // This replaces the whole win, so packs and lines have to be added after it.
        if (count[wheel] == 3)
            win = {.coins = 4000, .xp = count[star], .freeSpins = 10};
        win.packs = count[luckyPack] == 3;
        for (const auto& line : lines)
            win.coins += payLine(line);
        return win;
    }

private:
    // The order matters: symbols up to seven are rows of pays, and from diamond on they substitute
    // in payLine.
    enum Symbol { cherries, lemon, grapes, melon, bell, seven, wheel, star, luckyPack, diamond, crown };

    static constexpr int lines[20][5]{{1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}, {2, 2, 2, 2, 2}, {0, 1, 2, 1, 0},
                                      {2, 1, 0, 1, 2}, {1, 0, 0, 0, 1}, {1, 2, 2, 2, 1}, {0, 0, 1, 2, 2},
                                      {2, 2, 1, 0, 0}, {1, 0, 1, 2, 1}, {1, 2, 1, 0, 1}, {0, 1, 1, 1, 0},
                                      {2, 1, 1, 1, 2}, {0, 1, 0, 1, 0}, {2, 1, 2, 1, 2}, {1, 1, 0, 1, 1},
                                      {1, 1, 2, 1, 1}, {0, 0, 2, 0, 0}, {2, 2, 0, 2, 2}, {0, 2, 2, 2, 0}};
    static constexpr int pays[6][3]{{500, 1500, 6000},   {500, 1500, 6000},   {800, 2500, 10000},
                                    {1000, 3000, 12000}, {2000, 8000, 30000}, {4000, 20000, 150000}};

    static int drawFactor() {
        const double drawn = 10 * RandomNumberGeneratorUtil::getRandom();
        return drawn < 6 ? 2 : drawn < 9 ? 3 : 5;
    }

    // Counts matching symbols from the left. Cherries, a diamond with factor 3, cherries and a
    // lemon make length 3 and pay 500 * 3 = 1500. A first symbol after seven pays nothing, as pays
    // has no row for it.
    int payLine(const int (&line)[5]) const {
        const int first = _shown[0][line[0]];
        int factor = 1;
        int length = 1;
        for (; length < 5; ++length) {
            const int symbol = _shown[length][line[length]];
            if (symbol != first && symbol < diamond)
                break;
            factor *= _factors[length][line[length]];
        }
        return length < 3 || first > seven ? 0 : pays[first][length - 3] * factor;
    }

    std::array<std::array<int, 32>, 5> _strips;
    std::array<std::array<int, 3>, 5> _shown;
    std::array<std::array<int, 3>, 5> _factors;
};

double spinning() {
    const auto model = simulator::loadMessage<proto::MachineModeDescription>(MACHINE);
    FixedMachine fixed(*model);
    const auto evaluator = simulator::evaluatorFor(model);
    const auto compute = [&] {
        evaluator->compute();
        // The evaluator's xp is halved to compare with the number of stars: 4 xp match 2.
        return FixedMachine::Win{static_cast<int>(evaluator->getTotalAward("coins")),
                                 static_cast<int>(evaluator->getTotalAward("xp")) / 2,
                                 static_cast<int>(evaluator->getTotalAward("free_spins")),
                                 static_cast<int>(evaluator->getTotalAward("collectible"))};
    };

    const auto repeat = [](const auto& spin) {
        RandomNumberGeneratorUtil::generator().setSeed(0, 1);
        std::vector<FixedMachine::Win> wins;
        for (int i = 0; i < spins; ++i)
            wins.push_back(spin());
        return wins;
    };
    if (repeat(compute) != repeat([&] { return fixed.spin(); }))
        throw std::logic_error("The evaluator and the machine written by hand differ");

    return ratio(
        [&] {
            for (int i = 0; i < spins; ++i)
                DoNotOptimize(evaluator->compute());
        },
        [&] {
            for (int i = 0; i < spins; ++i)
                DoNotOptimize(fixed.spin());
        });
}

const bool isSpinRegistered = add({"spin", "x", 3, spinning});

} // namespace
