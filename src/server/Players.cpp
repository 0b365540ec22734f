#include "server/Players.h"

#include "proto/Reward.h"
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

void limit(proto::XP& xp, const proto::XP& highest) {
    if (!highest.level.has() || xp.level < highest.level)
        return;
    xp.level = highest.level;
    if (highest.points.has())
        xp.points = std::min(*xp.points, *highest.points);
}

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

Players::Players(Database& database, const std::shared_ptr<const Release>& release)
    : _database(database), _release(release) {
    _database.ensureTable("player", {"account blob primary key", "coins integer", "diamonds integer", "stats blob"});
    _database.ensureTable("save", {"account blob", "revision integer", "changes blob"},
                          "primary key (account, revision)");
}

Player Players::find(const std::string& account) {
    const auto rows = _database.run("select coins, diamonds, stats from player where account = ?", {account});
    if (rows.empty())
        return newPlayer(account, _release->newPlayer.wallets);
    return {.coins = std::stoll(rows[0][0]),
            .diamonds = std::stoll(rows[0][1]),
            .stats = proto::read<proto::PlayerStats>(rows[0][2])};
}

void Players::credit(const std::string& account, const proto::RewardList& purchase) {
    change(account, [&](Player& player) {
        for (const proto::Reward& reward : purchase.rewards) {
            const proto::WalletReward& sum = *reward.walletReward;
            (sum.currencyType == "COINS" ? player.coins : player.diamonds) += sum.amount;
        }
        player.stats.purchases = player.stats.purchases + 1;
    });
}

void Players::change(const std::string& account, const std::function<void(Player&)>& how) {
    Player player = find(account);
    how(player);
    keep(account, player);
}

void Players::keep(const std::string& account, const Player& player) {
    _database.run("insert into player (account, coins, diamonds, stats) values (?, ?, ?, ?) on conflict do update "
                  "set coins = excluded.coins, diamonds = excluded.diamonds, stats = excluded.stats",
                  {account, player.coins, player.diamonds, proto::write(player.stats)});
}

Players::Saving Players::save(const std::string& account, const proto::ChangeList& changeList, std::int64_t now) {
    const std::int32_t revision = changeList.revision;
    if (revision == std::numeric_limits<std::int32_t>::max())
        throw proto::Error("No save could follow this one.");
    const std::string changes = digest(*changeList.changes);
    Database::Transaction transaction(_database);
    if (!_database
             .run("select 1 from save where account = ? and revision = ? and changes = ?", {account, revision, changes})
             .empty())
        return Saving::done;
    Player player = find(account);
    const std::int32_t expected = player.stats.saveRevision;
    if (revision < expected)
        return Saving::outdated;
    std::vector<proto::Change> all = proto::read<proto::Changes>(*changeList.changes).changes;
    if (all.size() > mostChanges)
        throw proto::Error("No device saves so many changes at once.");
    for (proto::Change& change : all) {
        if (!isUnderstood(change))
            throw proto::Error("Unknown kind of change: " + std::to_string(change.type));
        makeSound(change, proto::topBetAt(_release->catalogue, player.stats.xp->level), now);
        if (applyOrSkip(change, player) && onChange)
            onChange(player, change, now);
    }
    limit(player.stats.xp.set(), proto::highestXP(_release->catalogue));
    player.stats.saveRevision = revision + 1;
    keep(account, player);
    _database.run("replace into save (account, revision, changes) values (?, ?, ?)", {account, revision, changes});
    transaction.commit();
    return revision == expected ? Saving::done : Saving::ahead;
}

} // namespace server
