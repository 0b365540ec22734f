#include "kills/Accounts.h"

#include "kills/Arena.h"

#include <ctime>
#include <map>

// A player goes from the device's own account to another one and back, while game and server are killed again and
// again. After each start, and after each change, there must be one account or the other with all that was won in it,
// and with nothing of the other.

namespace {

class AccountKillTest : public Arena {
public:
    explicit AccountKillTest(unsigned seed) : Arena(seed, std::time(nullptr), 0) {
        server::Server server(PACKED_CONTENT "/downloads", folder() / "server.db");
        server.use([&](server::State& state) {
            const std::string other = state.accounts.signIn(server::Accounts::External{"google", accountOwner}).account;
            state.players.change(other, [](server::Player& player) { player.coins = 1; });
            _coins[other] = 1;
        });
    }

    /// Throws when an account has lost anything, or got anything of the other.
    void run(int mostKills) {
        while (kills() < mostKills)
            runClient<AccountReport>(
                [this](int pipe, unsigned seed) { changeAccountsUntilKilled(folder() / "device", port(), pipe, seed); },
                [this](const AccountReport& report) { take(report); });
        fmt::print("{} kills, {} loads of {} accounts\n", kills(), _loads, _coins.size());
    }

private:
    void take(const AccountReport& report) {
        if (report.kind == AccountReport::Kind::loaded)
            return check(report);
        // Nobody knows whether what the player was winning when the game was killed was saved.
        if (report.kind == AccountReport::Kind::winning)
            _begun[report.account] = report.coins;
        else
            _coins[report.account] += std::exchange(_begun[report.account], 0);
    }

    void check(const AccountReport& report) {
        constexpr std::size_t deviceAndOther = 2;
        ++_loads;
        const auto [known, isNew] = _coins.try_emplace(report.account, report.coins);
        const std::int64_t begun = std::exchange(_begun[report.account], 0);
        if (report.coins == known->second + begun)
            known->second = report.coins;
        if (report.coins != known->second)
            throw std::runtime_error(fmt::format("the account {} has {} coins, and not {} or {}", report.account,
                                                 report.coins, known->second, known->second + begun));
        if (_coins.size() > deviceAndOther)
            throw std::runtime_error("there is an account too many");
    }

    /// What each account has, and what it may have besides.
    std::map<std::string, std::int64_t> _coins;
    std::map<std::string, std::int64_t> _begun;
    int _loads = 0;
};

} // namespace

int main(int count, char** arguments) {
    return runKills<AccountKillTest>(count, arguments);
}
