#pragma once

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// The configurations that are written as JSON, since only the server reads them. Each is made of the whole document,
// and throws an Error that says what the server couldn't work with. The packer makes them, too, so that no server gets
// one.

namespace proto {

/// What the store sells, and the sales, which come back after so many hours.
struct StoreConfig {
    struct Offer {
        std::string id;
        /// What the platforms' stores call it.
        std::string product;
        /// "coins" or "diamonds".
        std::string currency;
        /// A number of them, or of top bets, as in "100 topBets".
        std::string value;
        int percentFree;
        std::string highlight;
    };
    struct Sale {
        std::string id;
        std::string currency;
        int morePercent;
        std::int64_t everyHours;
        std::int64_t fromHour;
        std::int64_t hours;
    };

    StoreConfig() = default;
    StoreConfig(const nlohmann::json& document);

    std::vector<Offer> offers;
    std::vector<Sale> sales;
};

/// Which tournaments there are, and what they pay.
struct TournamentsConfig {
    /// Those of one kind, which begin so many minutes after the start of each period.
    struct Series {
        std::string id;
        std::vector<std::string> slots;
        std::int64_t everyMinutes;
        std::vector<std::int64_t> starts;
        std::int64_t minutes;
        int players;
        std::uint32_t weight;
    };
    /// What each of those ranks gets of all prizes.
    struct Prize {
        std::uint32_t minRank;
        std::uint32_t maxRank;
        double share;
    };

    TournamentsConfig(const nlohmann::json& document);

    std::vector<Series> series;
    /// Who the first simulated players are at Facebook.
    std::vector<std::string> people;
    double betsInPool;
    std::vector<Prize> prizes;
};

/// The texts of messages to the devices, by name and language.
struct PushMessagesConfig {
    PushMessagesConfig() = default;
    PushMessagesConfig(const nlohmann::json& document);

    std::map<std::string, std::map<std::string, std::string>> texts;
};

} // namespace proto
