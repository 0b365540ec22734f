#include "kills/Arena.h"
#include "kills/Client.h"
#include "kills/Player.h"
#include "server/BadRequest.h"

#include <algorithm>

// Plays on a client against a server, both of which are killed again and again, while another device looks into the
// game. After each start, the player on the server must be what all the changes make that the client had recorded. The
// one that it was recording when it was killed may be there or not, but not a part of it. Half of the servers are older
// than the game, and don't know one kind of change. What it gives comes from the others.

namespace {

/// Coins that the server may not have given yet.
struct Award {
    std::int64_t coins;
    /// Whether the client had recorded it before it was killed.
    bool isCertain;
};

/// Takes the first awards out that come to that sum, and those between them that were never recorded. False when there
/// are none.
bool takeFirst(std::vector<Award>& awards, std::int64_t sum, std::size_t next = 0) {
    if (sum == 0) {
        awards.erase(awards.begin(), awards.begin() + static_cast<std::ptrdiff_t>(next));
        return true;
    }
    if (sum < 0 || next == awards.size())
        return false;
    const Award award = awards[next];
    return takeFirst(awards, sum - award.coins, next + 1) || (!award.isCertain && takeFirst(awards, sum, next + 1));
}

class KillTest : public Arena {
public:
    /// Whenever the server comes back, the tournaments of before are over.
    explicit KillTest(unsigned seed) : Arena(seed, newYear2030, 16) { beginVisits(); }

    /// Throws when a change was lost, or came twice.
    void run(int mostKills) {
        while (kills() < mostKills)
            runClient();
        // What the last ones have left has to arrive, too.
        _areServersNew = true;
        constexpr int patience = 200;
        for (_isLoaded = false; !_isLoaded || std::ranges::any_of(_awards, &Award::isCertain);) {
            if (kills() > mostKills + patience)
                throw std::runtime_error("awards that the server knows by now don't come");
            runClient();
        }
        fmt::print("{} kills, {} loads and {} changes\n", kills(), _loads, _changes);
    }

private:
    void prepare(server::Server& server) override {
        if (_areServersNew || upTo(2) == 0)
            return;
        server.use([](server::State& state) {
            state.players.onChange = [usual = state.players.onChange](auto& player, const auto& change, auto now) {
                if (change.type == proto::Change::AWARD_USER)
                    throw server::BadRequest("Unknown kind of change");
                usual(player, change, now);
            };
        });
    }

    void runClient() {
        Arena::runClient<Report>(
            [this](int pipe, unsigned seed) { playUntilKilled(folder() / "device", port(), pipe, seed); },
            [this](const Report& report) { take(report); });
    }

    void take(const Report& report) {
        if (report.kind == Report::Kind::begun) {
            _begun = report.change;
        } else if (report.kind == Report::Kind::done) {
            if (_begun->isNew)
                _awards.push_back({_begun->gain.coins, true});
            else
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
        if (_begun && _begun->isNew) {
            _awards.push_back({_begun->gain.coins, false});
            _begun.reset();
        }
        if (_expected && !isWithAwards(player, *_expected) &&
            !(_begun && isWithAwards(player, _begun->appliedTo(*_expected))))
            throw std::runtime_error(fmt::format("the server has {}, and not {}{}", describe(player),
                                                 describe(*_expected),
                                                 _begun ? " or " + describe(_begun->appliedTo(*_expected)) : ""));
        _expected = player;
        _begun.reset();
    }

    /// Whether the player is that one, with as many of the awards as the server knows.
    bool isWithAwards(const Player& player, Player expected) {
        const std::int64_t coins = player.coins - expected.coins;
        expected.coins = player.coins;
        return player == expected && takeFirst(_awards, coins);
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
    /// Those that the server hasn't given yet, in their order.
    std::vector<Award> _awards;
    bool _areServersNew = false;
    bool _isLoaded = false;
    int _loads = 0;
    int _changes = 0;
};

} // namespace

int main(int count, char** arguments) {
    return runKills<KillTest>(count, arguments);
}
