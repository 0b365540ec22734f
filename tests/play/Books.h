#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "server/Server.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <set>

/// Keeps the books of every account that plays, by what the game tells of wins, costs and gifts. They go on when the
/// game is started again.
class Books {
public:
    /// The time is that of all runs together.
    explicit Books(std::function<double()> now) : _now(std::move(now)) {}

    /// Follows a run of the game.
    void follow(platform::Bus& bus);
    void addCoins(double coins) { account().coins += coins; }
    /// Throws when the player has something else. What was bought, the server knows.
    void check(const brisnel::BasePlayerModel& wallet, server::Server& server);

    std::size_t numAccounts() const { return _accounts.size(); }

    struct Account {
        double coins;
        double diamonds;
        std::int64_t level;
        double nextTimedBonus = 0;
        /// How many saves the server had accepted when another device found it.
        std::int32_t revision = 0;

        NLOHMANN_DEFINE_TYPE_INTRUSIVE(Account, coins, diamonds, level, nextTimedBonus, revision)
    };
    using Accounts = std::map<std::string, Account>;

    const Accounts& accounts() const { return _accounts; }

    // Each device has its own books. They don't ask the game what becomes of changes that it hasn't saved when another
    // device is taken up.

    /// What another device finds now: all that is in these books if the player has saved it, and else what the server
    /// has.
    Accounts found(server::Server& server, bool isSaved) const;
    /// Goes on with that there.
    void takeOver(const Accounts& accounts) { _accounts = accounts; }
    /// Hears here what the other device has left. If it has saved anything, that is all that the player has from the
    /// next load on, and hears of what is lost. If not, all that is in these books is still to be saved.
    void comeBack(server::Server& server, const Accounts& found, const Accounts& left);

private:
    /// An account in which somebody has saved elsewhere since it was loaded here.
    struct Elsewhere {
        Account found;
        Account left;
    };

    void openAccount();
    Account& account();
    void add(const proto::Awards& awards);
    void addLevels(std::int64_t reached);
    void addTimedBonus();
    void addSaved(const std::string& save);

    std::function<double()> _now;
    Accounts _accounts;
    std::map<std::string, Elsewhere> _elsewhere;
    /// Whether the player was told that something is lost, since the last load.
    bool _isLossTold = false;
    /// The changes that were counted when they were saved, as their bytes. A save can be repeated.
    std::set<std::string> _savedChanges;
};
