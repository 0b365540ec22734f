#pragma once

#include "exchange/Signature.h"
#include "server/Catalogue.h"
#include "server/Players.h"

#include <optional>

namespace server {

/// Who has bought what, and at which prices. Each order of the platforms' stores is credited once.
class Purchases {
public:
    Purchases(Database& database, Players& players);

    /// What the order has given that the device hands in, also when it asks again because it never heard the answer;
    /// and whether the wallet that it has loaded has that already. None when the order is another account's.
    std::optional<proto::RewardList> credit(const std::string& account, const std::string& orderId,
                                            const proto::RewardList& rewards, const std::string& device);
    /// How many orders of the account other devices have handed in.
    std::uint32_t countElsewhere(const std::string& account, const std::string& device) const;

    /// The account's client is about to load the wallet as it is now.
    void onWalletSent(const std::string& account);

    /// The player is about to see what the store has for that level. Times are those of the platforms' stores, in
    /// milliseconds since the epoch.
    void onCatalogueSent(const std::string& account, std::uint32_t level, const Catalogue& catalogue,
                         std::int64_t time);
    /// What the offer has shown that was paid for, whatever has become of it since. None when the receipt doesn't say,
    /// or when the buyer was never shown that, or too long ago.
    std::optional<proto::RewardList> promised(const std::string& account, const exchange::Sale& sale) const;
    /// For which level the player saw the store then; none when it hadn't been open yet.
    std::optional<std::uint32_t> levelShown(const std::string& account, std::int64_t time) const;

private:
    Database& _database;
    Players& _players;
};

} // namespace server
