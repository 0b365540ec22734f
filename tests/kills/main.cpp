#include "kills/Arena.h"
#include "kills/Client.h"
#include "kills/Player.h"

// Plays on a client against a server, both of which are killed again and again, while another device looks into the
// game. After each start, the player on the server must be what all the changes make that the client had recorded. The
// one that it was recording when it was killed may be there or not, but not a part of it.

namespace {

class KillTest : public Arena {
public:
    /// Whenever the server comes back, the tournaments of before are over.
    explicit KillTest(unsigned seed) : Arena(seed, newYear2030, 16) { beginVisits(); }

    /// Throws when a change was lost, or came twice.
    void run(int mostKills) {
        while (kills() < mostKills)
            runClient();
        // What the last ones have left has to arrive, too.
        for (_isLoaded = false; !_isLoaded;)
            runClient();
        fmt::print("{} kills, {} loads and {} changes\n", kills(), _loads, _changes);
    }

private:
    void runClient() {
        Arena::runClient<Report>(
            [this](int pipe, unsigned seed) { playUntilKilled(folder() / "device", port(), pipe, seed); },
            [this](const Report& report) { take(report); });
    }

    void take(const Report& report) {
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
    /// The player with all changes that were recorded, and the one that may have been.
    std::optional<Player> _expected;
    std::optional<Change> _begun;
    bool _isLoaded = false;
    int _loads = 0;
    int _changes = 0;
};

} // namespace

int main(int count, char** arguments) {
    return runKills<KillTest>(count, arguments);
}
