#pragma once

#include "proto/BrisnelConfig.h"
#include "proto/Store.h"
#include "proto/StoreConfig.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace server {

/// What an offer shows, by the name that a purchase has for it, as in "coins 400000".
struct Promise {
    std::string productId;
    std::string name;
    proto::RewardList rewards;
};

/// What the store sells to players of a level. Times are milliseconds since the epoch.
class Catalogue {
public:
    /// Throws when that would sell nothing for money.
    Catalogue(proto::StoreConfig configuration, const proto::BrisnelConfig& bets, std::uint32_t level);

    /// The document that the game reads, with the sales that are on or come next: one at a time for each currency.
    nlohmann::json document(std::int64_t now) const;
    /// All that the game can show by that, with its sales and without them.
    std::vector<Promise> promises() const;

    /// What a product of the platforms' stores gives to whoever chose it then; none when it isn't sold here. That is
    /// for purchases that don't name what was promised.
    std::optional<proto::RewardList> rewardsOf(const std::string& productId, std::int64_t time) const;

private:
    /// Its offers say what they give in hundredths of a coin, or in diamonds.
    proto::StoreConfig _configuration;
    std::int64_t _topBet;
};

} // namespace server
