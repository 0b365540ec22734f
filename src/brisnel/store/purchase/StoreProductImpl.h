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
    /// The same in hundredths of a coin, or in diamonds, as in "coins 400000". A purchase names it, so that the payment
    /// brings what the player has seen, however long it takes.
    std::string promise;

    static ProductReward of(const std::string& promise);
};

/// An offer of the store.
struct StoreProductImpl : Described<StoreProductImpl, Object> {
    /// What a sale changes.
    struct Terms {
        std::optional<ProductReward> reward;
        std::string highlight;
        std::string icon;
        /// How much one gets for nothing, compared with the smallest offer.
        int percentageFree = 0;
    };

    std::string id;
    /// By which the device's store sells it; none when it doesn't.
    std::optional<std::string> platformProductId;
    Terms terms;
    DevicePrice price;

    /// A sale takes the place of an earlier one. Its terms hold from its start to its end, by the server's clock.
    void setSale(double start, double end, Terms saleTerms);
    /// Has the terms be those of now.
    void setSaleNow(double now);
    bool onSale() const { return _isOnSale; }
    /// Whether the terms are no longer, or not yet, those of now.
    bool isSaleDue(double now) const { return _isOnSale != (_saleStartDate <= now && now < _saleEndDate); }

private:
    bool _isOnSale = false;
    double _saleStartDate = std::numeric_limits<double>::quiet_NaN();
    double _saleEndDate = std::numeric_limits<double>::quiet_NaN();
    /// Those of the sale, or while it is on, those without it.
    Terms _otherTerms;
};

inline void StoreProductImpl::setSale(double start, double end, Terms saleTerms) {
    if (std::exchange(_isOnSale, false))
        std::swap(terms, _otherTerms);
    _saleStartDate = start;
    _saleEndDate = end;
    _otherTerms = std::move(saleTerms);
}

inline void StoreProductImpl::setSaleNow(double now) {
    if (!isSaleDue(now))
        return;
    _isOnSale = !_isOnSale;
    std::swap(terms, _otherTerms);
}

} // namespace brisnel
