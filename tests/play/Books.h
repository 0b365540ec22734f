#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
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
    /// All that stands in them, for another device.
    nlohmann::json accounts() const { return _accounts; }
    /// Goes on with what another device has written. What is won here before the game knows of that may be lost.
    void takeOver(const nlohmann::json& accounts);

private:
    struct Account {
        double coins;
        double diamonds;
        std::int64_t level;
        double nextTimedBonus = 0;

        NLOHMANN_DEFINE_TYPE_INTRUSIVE(Account, coins, diamonds, level, nextTimedBonus)
    };

    void openAccount();
    Account& account() { return _accounts.at(_player->id); }
    void add(const proto::Awards& awards);
    void addLevels(std::int64_t reached);
    void addTimedBonus();
    void addSaved(const std::string& save);

    std::function<double()> _now;
    std::shared_ptr<brisnel::PlayerStatsModel> _player;
    std::map<std::string, Account> _accounts;
    std::map<std::string, Account> _takenOver;
    /// The changes that were counted when they were saved, as their bytes. A save can be repeated.
    std::set<std::string> _savedChanges;
};
