#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// What the store sells, and the sales, which come back after so many hours. These count from a Thursday at 00:00 UTC.
struct StoreConfig : Message<StoreConfig> {
    struct Offer : Message<Offer> {
        REQUIRED(string, id, 1);
        /// What the platforms' stores call it.
        REQUIRED(string, product, 2);
        /// "coins" or "diamonds".
        REQUIRED(string, currency, 3);
        /// A number of them, or of top bets, as in "100 topBets".
        REQUIRED(string, value, 4);
        OPTIONAL(int32, percentFree, 5);
        /// The id of a text.
        OPTIONAL(string, highlight, 6);
    };
    struct Sale : Message<Sale> {
        REQUIRED(string, id, 1);
        REQUIRED(string, currency, 2);
        REQUIRED(int32, morePercent, 3);
        REQUIRED(int64, everyHours, 4);
        REQUIRED(int64, fromHour, 5);
        REQUIRED(int64, hours, 6);
    };

    REPEATED(Offer, offers, 1);
    REPEATED(Sale, sales, 2);
};

} // namespace proto
