#pragma once

#include "proto/BrisnelConfig.h"
#include "proto/JsonConfigs.h"
#include "proto/Store.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace server {

/// What the store sells to players of a level. Times are milliseconds since the epoch.
class Catalogue {
public:
    Catalogue(proto::StoreConfig configuration, const proto::BrisnelConfig& bets, std::uint32_t level);

    /// The document that the game reads, with each sale that is on or comes next.
    nlohmann::json document(std::int64_t now) const;

    /// What a product of the platforms' stores gives to whoever chose it then; none when it isn't sold here.
    std::optional<proto::RewardList> rewardsOf(const std::string& productId, std::int64_t time) const;

private:
    /// Its offers say what they give in hundredths of a coin, or in diamonds.
    proto::StoreConfig _configuration;
    std::int64_t _topBet;
};

} // namespace server
