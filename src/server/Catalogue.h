#pragma once

#include "proto/Store.h"

#include <nlohmann/json.hpp>

#include <optional>

namespace server {

/// What the store sells. The configuration "store_catalogue" lists the offers, and the sales, which come back after so
/// many hours. Times are milliseconds since the epoch.
class Catalogue {
public:
    explicit Catalogue(nlohmann::json configuration) : _configuration(std::move(configuration)) {}

    /// The document that the game reads, with each sale that is on or comes next.
    nlohmann::json document(std::int64_t now) const;

    /// What a product of the platforms' stores gives to whoever chose it then; none when it isn't sold here.
    std::optional<proto::RewardList> rewardsOf(const std::string& productId, std::int64_t time) const;

private:
    nlohmann::json _configuration;
};

} // namespace server
