#pragma once

#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/store/purchase/StoreProductImpl.h"

#include <nlohmann/json_fwd.hpp>

#include <map>
#include <vector>

namespace brisnel {

/// What the store sells on this device, and its sales. One without any contents stands for a catalogue that has yet to
/// be loaded.
class StoreCatalog {
public:
    using Product = std::shared_ptr<StoreProductImpl>;
    using Products = std::vector<Product>;

    /// Whom the catalogue is read for.
    struct Client {
        ClientPlatform platform;
        /// One of DevicePlatformRegion.
        std::string region;
        std::string version;
    };
    /// A sale that begins within this time is already known to its products.
    static constexpr double soonMs = 1'200'000;

    StoreCatalog() = default;
    /// Reads the server's document. Throws when something is missing there.
    StoreCatalog(const nlohmann::json& document, const Client& client);

    bool isLoaded() const { return _isLoaded; }
    /// The player's highest bet, which the offers of coins were made for, in hundredths; 0 when the server doesn't say.
    std::int64_t topBet() const { return _topBet; }
    /// In the order of the server.
    const Products& allProducts() const { return _products; }
    /// None when there is no such product.
    Product getProductWithId(const std::string& id) const;
    Product getProductWithDevicePlatformId(const std::string& id) const;
    /// Those that give that currency.
    Products getProductsWithMatchingTag(const std::string& currency) const;

    /// Until when more diamonds, or else coins, are given, if they are at that time.
    std::optional<double> findSaleEnd(double now, bool isPremiumCurrency) const;

    /// By the ids of the device's store.
    using DevicePrices = std::map<std::string, DevicePrice>;
    /// Takes away what the device's store should sell and doesn't know. True when there is no such product.
    bool updateWithDevicePrices(const DevicePrices& prices);

private:
    struct StoreSale {
        double start;
        double end;
        bool containsCoins;
        bool containsDiamonds;

        bool isOnAt(double time) const { return start <= time && time < end; }
    };

    void addSale(const nlohmann::json& sale, const Client& client);
    void applySale(const nlohmann::json& items, const StoreSale& sale, double now);

    bool _isLoaded = false;
    std::int64_t _topBet = 0;
    Products _products;
    std::vector<StoreSale> _sales;
};

/// A version such as "1.4.2" as a number that grows with it.
std::int32_t versionNumber(const std::string& version);

} // namespace brisnel
