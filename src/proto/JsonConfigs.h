#pragma once

#include "proto/runtime/Error.h"
#include "proto/runtime/Message.h"

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// The configurations that are written as JSON, since only the server reads them. Each is made of the whole document,
// and throws an Error that says what the server couldn't work with. The packer makes them, too, so that no server gets
// one.

namespace proto {

/// An entry that the server can't work with.
struct EntryError : Error {
    EntryError(const std::string& problem, std::string in, std::size_t which)
        : Error(problem), list(std::move(in)), number(which) {}

    /// The name of the list that has it, and its place there.
    std::string list;
    std::size_t number;
};

/// What the store sells, and the sales, which come back after so many hours. These count from a Thursday at 00:00 UTC:
/// a weekend is every 168 hours from hour 48 on.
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

/// What each of those ranks gets of all prizes.
struct PrizeShare : Message<PrizeShare> {
    REQUIRED(uint32, minRank, 1);
    REQUIRED(uint32, maxRank, 2);
    REQUIRED(double, share, 3);
};

/// Tournaments of one kind, which begin so many minutes after the start of each period. The server keeps it with each
/// tournament that has begun by it.
struct TournamentSeries : Message<TournamentSeries> {
    REQUIRED(string, id, 1);
    REPEATED(string, slots, 2);
    REQUIRED(int64, everyMinutes, 3);
    REPEATED(int64, starts, 4);
    REQUIRED(int64, minutes, 5);
    REQUIRED(int32, players, 6);
    REQUIRED(uint32, weight, 7);
    /// Who the first simulated players are at Facebook.
    REPEATED(string, people, 8);
    /// How much of what is bet is paid as prizes.
    REQUIRED(double, betsInPool, 9);
    REPEATED(PrizeShare, prizes, 10);
};

/// Which tournaments there are, and what they pay.
struct TournamentsConfig {
    TournamentsConfig(const nlohmann::json& document);

    std::vector<TournamentSeries> series;
};

/// The texts of messages to the devices, by name and language.
struct PushMessagesConfig {
    PushMessagesConfig() = default;
    PushMessagesConfig(const nlohmann::json& document);

    std::map<std::string, std::map<std::string, std::string>> texts;
};

} // namespace proto
