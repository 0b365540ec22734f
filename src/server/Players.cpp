#include "server/Players.h"

#include "server/Digest.h"
#include "server/PlayerChanges.h"

#include <algorithm>
#include <cstdio>
#include <limits>

namespace server {

namespace {

Player newPlayer(const std::string& account, const std::vector<proto::Wallet>& wallets) {
    Player player;
    for (const proto::Wallet& wallet : wallets)
        (wallet.currencyType == "COINS" ? player.coins : player.diamonds) = wallet.balance;
    player.stats.id = account;
    player.stats.saveRevision = 0;
    player.stats.xp = proto::XP{.level = 1, .points = 0};
    return player;
}

/// Everybody waits while a save is applied. Devices send some hundreds at the most.
constexpr std::size_t mostChanges = 50'000;

bool applyOrSkip(const proto::Change& change, Player& player) {
    try {
        apply(change, player);
        return true;
    } catch (const proto::Error& error) {
        std::fprintf(stderr, "brisnel_server: a change of the player %s is left out. %s\n", player.stats.id->c_str(),
                     error.what());
        return false;
    }
}

} // namespace

Players::Players(Database& database) : _database(database) {
    _database.ensureTable(
        "player", {"account blob primary key", "coins integer", "diamonds integer", "stats blob", "lastChanges blob"});
}

Player Players::find(const std::string& account) {
    const auto rows = _database.run("select coins, diamonds, stats from player where account = ?", {account});
    if (rows.empty())
        return newPlayer(account, startWallets);
    return {.coins = std::stoll(rows[0][0]),
            .diamonds = std::stoll(rows[0][1]),
            .stats = proto::read<proto::PlayerStats>(rows[0][2])};
}

void Players::credit(const std::string& account, const proto::WalletReward& reward) {
    change(account,
           [&](Player& player) { (reward.currencyType == "COINS" ? player.coins : player.diamonds) += reward.amount; });
}

void Players::change(const std::string& account, const std::function<void(Player&)>& how) {
    Player player = find(account);
    how(player);
    _database.run("insert into player (account, coins, diamonds, stats) values (?, ?, ?, ?) on conflict do update "
                  "set coins = excluded.coins, diamonds = excluded.diamonds, stats = excluded.stats",
                  {account, player.coins, player.diamonds, proto::write(player.stats)});
}

Players::Saving Players::save(const std::string& account, const proto::ChangeList& changeList, std::int64_t now) {
    Database::Transaction transaction(_database);
    Player player = find(account);
    const std::int32_t expected = player.stats.saveRevision;
    const std::int32_t revision = changeList.revision;
    if (revision == std::numeric_limits<std::int32_t>::max())
        throw proto::Error("No save could follow this one.");
    const std::string changes = digest(changeList.changes);
    const bool isRepeated =
        !_database.run("select 1 from player where account = ? and lastChanges = ?", {account, changes}).empty();
    if (!isRepeated) {
        if (revision < expected)
            return Saving::outdated;
        std::vector<proto::Change> all = proto::read<proto::Changes>(*changeList.changes).changes;
        if (all.size() > mostChanges)
            throw proto::Error("No device saves so many changes at once.");
        for (proto::Change& change : all) {
            makeSound(change, topBetAt(player.stats.xp->level), now);
            if (applyOrSkip(change, player) && onChange)
                onChange(player, change, now);
        }
    }
    player.stats.saveRevision = std::max(expected, revision + 1);
    _database.run("replace into player (account, coins, diamonds, stats, lastChanges) values (?, ?, ?, ?, ?)",
                  {account, player.coins, player.diamonds, proto::write(player.stats), changes});
    transaction.commit();
    return isRepeated || revision == expected ? Saving::done : Saving::ahead;
}

} // namespace server
