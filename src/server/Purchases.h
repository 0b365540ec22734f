#pragma once

#include "proto/Store.h"
#include "server/Players.h"

#include <optional>

namespace server {

/// Who has bought what, and at which prices. Each order of the platforms' stores is credited once.
class Purchases {
public:
    Purchases(Database& database, Players& players);

    /// What the order has given, also when the client asks again because it never heard the answer; and whether the
    /// wallet that it has loaded has that already. None when the order is another account's.
    std::optional<proto::RewardList> credit(const std::string& account, const std::string& orderId,
                                            const proto::RewardList& rewards);

    /// The account's client is about to load the wallet as it is now.
    void onWalletSent(const std::string& account);

    /// The player is about to see what the store has for that level. Times are those of the platforms' stores, in
    /// milliseconds since the epoch.
    void onCatalogueSent(const std::string& account, std::uint32_t level, std::int64_t time);
    /// For which level the player saw the store then; none when it hadn't been open yet.
    std::optional<std::uint32_t> levelShown(const std::string& account, std::int64_t time) const;

private:
    Database& _database;
    Players& _players;
};

} // namespace server
