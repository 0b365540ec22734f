#pragma once

#include "platform/core/Class.h"

#include <limits>
#include <optional>
#include <utility>

namespace brisnel {

/// What a device's store takes for a product.
struct DevicePrice {
    /// As the store writes it.
    std::string formatted;
    /// As in "USD"; empty until the store has told.
    std::string currency;
    double amount = std::numeric_limits<double>::quiet_NaN();
};

/// What a product gives.
struct ProductReward {
    /// "coins" or "diamonds".
    std::string currency;
    /// In whole coins or diamonds.
    double amount = 0;
};

/// An offer of the store.
struct StoreProductImpl : platform::Described<StoreProductImpl, platform::Object> {
    /// What a sale changes.
    struct Terms {
        std::optional<ProductReward> reward;
        std::string highlight;
        std::string icon;
    };

    std::string id;
    /// By which the device's store sells it; none when it doesn't.
    std::optional<std::string> platformProductId;
    Terms terms;
    DevicePrice price;
    /// How much one gets for nothing, compared with the smallest offer.
    int percentageFree = 0;

    bool onSale = false;
    /// By the server's clock; not-a-number without a sale.
    double saleStartDate = std::numeric_limits<double>::quiet_NaN();
    double saleEndDate = std::numeric_limits<double>::quiet_NaN();
    /// Those of a sale that has yet to begin. setSaleNow() is for the moment when it does.
    std::optional<Terms> upcoming;
    void setSaleNow() {
        onSale = true;
        if (upcoming)
            terms = *std::exchange(upcoming, std::nullopt);
    }
};

} // namespace brisnel
