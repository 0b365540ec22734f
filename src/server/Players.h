#pragma once

#include "proto/Player.h"
#include "proto/PlayerStats.h"
#include "proto/SaveChange.h"
#include "proto/Store.h"
#include "server/Database.h"

#include <functional>

namespace server {

/// What an account has reached and owns.
struct Player {
    /// In hundredths.
    std::int64_t coins = 0;
    std::int64_t diamonds = 0;
    /// Its saveRevision is the one that the next save builds on.
    proto::PlayerStats stats;
};

/// Keeps the players, and changes them as their clients report.
class Players {
public:
    explicit Players(Database& database);

    /// What a new player has, in coins and in diamonds.
    std::vector<proto::Wallet> startWallets;
    /// Nobody gets beyond it.
    proto::XP highestXP;
    /// The highest bet that a level can place, in hundredths of a coin.
    std::function<std::int64_t(std::uint32_t level)> topBetAt = [](std::uint32_t) { return 0; };

    /// The player of an account, be it a new one.
    Player find(const std::string& account);

    /// Changes what the server itself decides.
    void change(const std::string& account, const std::function<void(Player&)>& how);
    /// Gives the player what was paid for.
    void credit(const std::string& account, const proto::RewardList& purchase);

    enum class Saving { done, ahead, outdated };
    /// Applies the changes as a whole, or none of them. Only what the server doesn't understand is left out: a client
    /// that heard of it would send it again for ever. One that is ahead of the server is followed, and one that repeats
    /// a save, because the answer was lost, is told that it is done, whoever has saved since.
    Saving save(const std::string& account, const proto::ChangeList& changeList, std::int64_t now);
    /// Hears of each change that was applied, and may change the player further. What it keeps is kept together with
    /// the player, or not at all.
    std::function<void(Player&, const proto::Change&, std::int64_t now)> onChange;

private:
    void keep(const std::string& account, const Player& player);

    Database& _database;
};

} // namespace server
