#pragma once

#include "proto/Player.h"
#include "proto/PlayerChanges.h"
#include "proto/Store.h"
#include "server/Database.h"
#include "server/Release.h"

#include <functional>

namespace server {

/// What an account has reached and owns.
using Player = proto::PlayerState;

/// Keeps the players, and changes them as their clients report.
class Players {
public:
    Players(Database& database, const std::shared_ptr<const Release>& release);

    /// The player of an account, be it a new one.
    Player find(const std::string& account);

    /// Changes what the server itself decides.
    void change(const std::string& account, const std::function<void(Player&)>& how);
    /// Gives the player what was paid for.
    void credit(const std::string& account, const proto::RewardList& purchase);

    enum class Saving { done, ahead, outdated };
    /// Applies the changes as a whole, or none of them. Throws a BadRequest when one is of a kind that the server
    /// doesn't know: what isn't understood isn't confirmed, so the client keeps it. Only what is unsound is left out: a
    /// client that heard of it would send it again for ever. One that is ahead of the server is followed, and one that
    /// repeats a save, because the answer was lost, is told that it is done, whoever has saved since.
    Saving save(const std::string& account, const proto::ChangeList& changeList, std::int64_t now);
    /// Hears of each change that was applied, and may change the player further. What it keeps is kept together with
    /// the player, or not at all.
    std::function<void(Player&, const proto::Change&, std::int64_t now)> onChange;
    /// The digest of the save that has brought the player to the revision there. Empty when none is known.
    std::string lastSave(const proto::PlayerStats& progress);

private:
    void apply(std::vector<proto::Change> changes, Player& player, std::int64_t now);
    /// Returns how large the record is.
    std::size_t keep(const std::string& account, const Player& player);

    Database& _database;
    const std::shared_ptr<const Release>& _release;
};

} // namespace server
