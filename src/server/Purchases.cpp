/*
 * Keeps three tables beside the players: the orders that were credited, the store levels an
 * account was shown, and the rewards that each offer promised it. An order and the rewards it
 * gives are written within one transaction, so that neither is kept without the other. What the
 * catalogue shows is noted when it is sent, and looked up later by the time of a sale, to tell
 * what the buyer had seen.
 */
#include "server/Purchases.h"

namespace server {

Purchases::Purchases(Database& database, Players& players) : _database(database), _players(players) {
    _database.ensureTable(
        "purchase", {"orderId blob primary key", "account blob", "rewards blob", "isInWallet integer", "device blob"});
    _database.run("create index if not exists purchaseOfAccount on purchase (account)");
    _database.ensureTable("shownLevel", {"account blob", "level integer", "time integer"});
    _database.run("create index if not exists shownLevelOfAccount on shownLevel (account)");
    // The key allows one row per offer and account, which is what lets "replace into" renew a
    // promise instead of piling up copies.
    _database.ensureTable("promise",
                          {"account blob", "productId blob", "name blob", "rewards blob", "lastShown integer"},
                          "primary key (account, productId, name)");
}

std::optional<proto::RewardList> Purchases::credit(const std::string& account, const std::string& orderId,
                                                   const proto::RewardList& rewards, const std::string& device) {
    Database::Transaction transaction(_database);
    const auto known = _database.run("select account, rewards, isInWallet from purchase where orderId = ?", {orderId});
    // A repeated order is answered from its row and not from the rewards passed in, and nothing is
    // credited again. The column decides about the wallet, whatever the stored rewards say of it.
    if (!known.empty()) {
        const Database::Row& purchase = known[0];
        if (purchase[0] != account)
            return {};
        auto credited = proto::read<proto::RewardList>(purchase[1]);
        credited.isInWallet = purchase[2] == "1";
        return credited;
    }
    _database.run("insert into purchase (orderId, account, rewards, isInWallet, device) values (?, ?, ?, 0, ?)",
                  {orderId, account, proto::write(rewards), device});
    _players.credit(account, rewards);
    transaction.commit();
    return rewards;
}

std::uint32_t Purchases::countElsewhere(const std::string& account, const std::string& device) const {
    // With "is not", a row whose device is null counts as another device; "<>" would skip it.
    const auto count =
        _database.run("select count(*) from purchase where account = ? and device is not ?", {account, device});
    return static_cast<std::uint32_t>(std::stoul(count[0][0]));
}

void Purchases::onWalletSent(const std::string& account) {
    // An order credited after this stays at 0 until the next call.
    _database.run("update purchase set isInWallet = 1 where account = ? and isInWallet = 0", {account});
}

void Purchases::onCatalogueSent(const std::string& account, std::uint32_t level, const Catalogue& catalogue,
                                std::int64_t time) {
    Database::Transaction transaction(_database);
    // A row is added only when the level changes: showing 3, 3, 4 leaves two rows. The first
    // showing compares none with a level, and so adds one.
    if (levelShown(account, time) != level)
        _database.run("insert into shownLevel (account, level, time) values (?, ?, ?)", {account, level, time});
    for (const Promise& promise : catalogue.promises())
        _database.run("replace into promise (account, productId, name, rewards, lastShown) values (?, ?, ?, ?, ?)",
                      {account, promise.productId, promise.name, proto::write(promise.rewards), time});
    transaction.commit();
}

std::optional<proto::RewardList> Purchases::promised(const std::string& account, const exchange::Sale& sale) const {
    // A game that can't reach the server goes on to show what it has.
    constexpr std::int64_t longest = 7 * 86'400'000LL;
    // The offer must have been shown no earlier than 604,800,000 ms before the sale. A later
    // showing counts too, since each one moves lastShown forward.
    const auto shown =
        _database.run("select rewards from promise where account = ? and productId = ? and name = ? and lastShown >= ?",
                      {account, sale.productId, sale.promise, sale.purchaseTime - longest});
    return shown.empty() ? std::nullopt : std::optional(proto::read<proto::RewardList>(shown[0][0]));
}

std::optional<std::uint32_t> Purchases::levelShown(const std::string& account, std::int64_t time) const {
    // With level 3 noted at 100 and level 4 at 200, the time 150 gives 3, and 50 gives none.
    const auto last = _database.run(
        "select level from shownLevel where account = ? and time <= ? order by rowid desc limit 1", {account, time});
    return last.empty() ? std::nullopt : std::optional(static_cast<std::uint32_t>(std::stoul(last[0][0])));
}

} // namespace server
