#include "kills/Arena.h"
#include "kills/Client.h"
#include "kills/Player.h"

// Plays on a client against a server, both of which are killed again and again. After each start, the player on the
// server must be what all the changes make that the client had recorded. The one that it was recording when it was
// killed may be there or not, but not a part of it.

namespace {

class KillTest {
public:
    /// Whenever the server comes back, the tournaments of before are over.
    explicit KillTest(unsigned seed) : _arena(seed, newYear2030, 16) {}

    /// Throws when a change was lost, or came twice.
    void run(int kills) {
        while (_arena.kills() < kills)
            runClient();
        // What the last ones have left has to arrive, too.
        for (_isLoaded = false; !_isLoaded;)
            runClient();
        fmt::print("{} kills, {} loads and {} changes\n", _arena.kills(), _loads, _changes);
    }

    int kills() const { return _arena.kills(); }

private:
    void runClient() {
        _isLoaded = false;
        _arena.runClient(
            [this](int pipe, unsigned seed) { playUntilKilled(_arena.folder() / "device", _arena.port(), pipe, seed); },
            [this](int pipe) {
                read(pipe);
                return _isLoaded;
            });
    }

    /// Takes what the client has reported.
    void read(int pipe) {
        Report report;
        while (::read(pipe, &report, sizeof report) == sizeof report) {
            if (report.kind == Report::Kind::begun) {
                _begun = report.change;
            } else if (report.kind == Report::Kind::done) {
                _expected = _begun->appliedTo(*_expected);
                _begun.reset();
                ++_changes;
            } else {
                check(report.player);
            }
        }
    }

    void check(const Player& player) {
        _isLoaded = true;
        ++_loads;
        const bool isExpected = !_expected || player == *_expected;
        if (!isExpected && !(_begun && player == _begun->appliedTo(*_expected)))
            throw std::runtime_error(fmt::format("the server has {}, and not {}{}", describe(player),
                                                 describe(*_expected),
                                                 _begun ? " or " + describe(_begun->appliedTo(*_expected)) : ""));
        _expected = player;
        _begun.reset();
    }

    static std::string describe(const Player& player) {
        return fmt::format(
            "{} coins, {} diamonds, {} cards, {} packs, level {} with {} points, {} free spins, a bonus since {}",
            player.coins, player.diamonds, player.cards, player.packs, player.level, player.points, player.freeSpins,
            player.bonusTime);
    }

    static constexpr std::time_t newYear2030 = 1'893'456'000;
    Arena _arena;

    /// The player with all changes that were recorded, and the one that may have been.
    std::optional<Player> _expected;
    std::optional<Change> _begun;
    bool _isLoaded = false;
    int _loads = 0;
    int _changes = 0;
};

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: save_kills KILLS SEED\n");
        return 2;
    }
    const unsigned seed = std::stoul(arguments[2]);
    KillTest test(seed);
    try {
        test.run(std::stoi(arguments[1]));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "seed {}, after {} kills: {}\n", seed, test.kills(), error.what());
        return 1;
    }
}
