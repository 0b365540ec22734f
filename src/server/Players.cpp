/*
 * Keeps each player's wallet and progress in the database and brings in what devices save. A save
 * carries a revision: save() recognizes repetitions, refuses outdated ones, applies the changes in
 * order and stores the result in one transaction. Other callers go through credit() or change(),
 * which read the player, alter the copy and write it back. The progress is one packed blob, so
 * each write replaces it whole.
 */
#include "server/Players.h"

#include "proto/Amount.h"
#include "proto/PlayerChanges.h"
#include "proto/Reward.h"
#include "server/BadRequest.h"
#include "server/Digest.h"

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

void limit(proto::XP& xp, const proto::XP& highest) {
    // With a highest level of 50 and 1000 points there, level 52 with 3000 points becomes 50 with
    // 1000, while level 50 with 400 points stays as it is.
    if (!highest.level.has() || xp.level < highest.level)
        return;
    xp.level = highest.level;
    if (highest.points.has())
        xp.points = std::min(*xp.points, *highest.points);
}

} // namespace

Players::Players(Database& database, const std::shared_ptr<const Release>& release)
    : _database(database), _release(release) {
    // The last column repeats a field from within the stats. keep() writes both in one statement,
    // so they agree.
    _database.ensureTable("player", {"account blob primary key", "coins integer", "diamonds integer", "stats blob",
                                     "hasLeftFacebook integer"});
    _database.ensureTable("save", {"account blob", "revision integer", "changes blob"},
                          "primary key (account, revision)");
}

Player Players::find(const std::string& account) {
    const auto rows = _database.run("select coins, diamonds, stats from player where account = ?", {account});
    // Nothing is stored for an unknown account here; its row comes with the first keep().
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
            proto::pay(sum.currencyType == "COINS" ? player.coins : player.diamonds, sum.amount);
        }
    });
}

void Players::change(const std::string& account, const std::function<void(Player&)>& how) {
    Player player = find(account);
    // When this throws, the player stays as stored.
    how(player);
    keep(account, player);
}

std::size_t Players::keep(const std::string& account, const Player& player) {
    const std::string stats = proto::write(player.stats);
    _database.run("insert into player (account, coins, diamonds, stats, hasLeftFacebook) values (?, ?, ?, ?, ?) "
                  "on conflict do update set coins = excluded.coins, diamonds = excluded.diamonds, "
                  "stats = excluded.stats, hasLeftFacebook = excluded.hasLeftFacebook",
                  {account, player.coins, player.diamonds, stats, std::int64_t(*player.stats.hasLeftFacebook)});
    return stats.size();
}

Players::Saving Players::save(const std::string& account, const proto::ChangeList& changeList, std::int64_t now) {
    const std::int32_t revision = changeList.revision;
    // The revision after this one is stored below, and adding 1 to the largest number would
    // overflow.
    if (revision == std::numeric_limits<std::int32_t>::max())
        throw BadRequest("No save could follow this one.");
    const std::string changes = digest(*changeList.changes);
    Database::Transaction transaction(_database);
    // A device that got no answer sends the same save again. The same revision with the same
    // digest is reported as done without paying twice.
    if (!_database
             .run("select 1 from save where account = ? and revision = ? and changes = ?", {account, revision, changes})
             .empty())
        return Saving::done;
    Player player = find(account);
    const std::int32_t expected = player.stats.saveRevision;
    // When 5 is expected, a different save with revision 4 is outdated, 5 is done, and 7 is ahead:
    // it is applied too, and 8 is expected next.
    if (revision < expected)
        return Saving::outdated;
    apply(readRequest<proto::Changes>(*changeList.changes).changes, player, now);
    // Comes after all the changes, as both payments and level-ups can lift the player beyond the
    // top of the catalogue.
    limit(player.stats.xp.set(), proto::highestXP(_release->catalogue));
    player.stats.saveRevision = revision + 1;
    // Each request reads and writes it whole.
    constexpr std::size_t largestRecord = 1 << 20;
    // The size is known once the record is written. The throw comes before commit(), so the
    // transaction never confirms that record.
    if (keep(account, player) > largestRecord)
        throw BadRequest("Nobody who plays has so much.");
    _database.run("replace into save (account, revision, changes) values (?, ?, ?)", {account, revision, changes});
    // A device repeats only its last one, though it can be away for long.
    constexpr int remembered = 1000;
    // At revision 1500, all up to 500 go and 501 to 1500 stay.
    _database.run("delete from save where account = ? and revision <= ?", {account, revision - remembered});
    transaction.commit();
    return revision == expected ? Saving::done : Saving::ahead;
}

std::string Players::lastSave(const proto::PlayerStats& progress) {
    // The stored revision is the one expected next, so the last save is one below. A new player
    // asks for -1 and gets an empty text.
    const auto rows = _database.run("select lower(hex(changes)) from save where account = ? and revision = ?",
                                    {*progress.id, progress.saveRevision - 1});
    return rows.empty() ? "" : rows[0][0];
}

/// What is no sound change is left out, so that it doesn't hold up the others.
void Players::apply(std::vector<proto::Change> changes, Player& player, std::int64_t now) {
    int refusals = 0;
    std::string reason;
    for (proto::Change& change : changes) {
        // Unlike a change that is merely unsound, an unknown kind refuses the whole save, because
        // this exception leaves save() before its commit().
        if (!proto::isUnderstood(change))
            throw BadRequest("Unknown kind of change: " + std::to_string(change.type));
        // The level is read anew for each change, so a level-up earlier in the list already counts
        // for the bets after it.
        proto::makeSound(change, proto::topBetAt(_release->catalogue, player.stats.xp->level), now);
        try {
            proto::apply(change, player);
        } catch (const proto::Error& error) {
            ++refusals;
            reason = error.what();
            continue;
        }
        // Hears of a change after it has been applied and trimmed. Those left out don't get here.
        if (onChange)
            onChange(player, change, now);
    }
    if (refusals > 0)
        std::fprintf(stderr, "brisnel_server: %d changes of the player %s are left out. %s\n", refusals,
                     player.stats.id->c_str(), reason.c_str());
}

} // namespace server
