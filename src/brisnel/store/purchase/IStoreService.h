#pragma once

#include "brisnel/store/purchase/PurchaseSaveObject.h"
#include "brisnel/store/purchase/StoreCatalog.h"

namespace brisnel {

/// Hears what the device's store has to say.
class IStoreServiceListener {
public:
    virtual ~IStoreServiceListener() = default;

    /// The service is there, and can be initialised.
    virtual void storeServiceConstructedResponse() = 0;
    /// It can be asked for prices and purchases.
    virtual void storeServiceInitializedResponse() = 0;
    virtual void billingServiceUnavailableResponse() = 0;
    virtual void storeCatalogResponse(const StoreCatalog::DevicePrices& prices) = 0;
    virtual void storeCatalogFailedResponse(const std::string& message) = 0;
    /// The purchase is paid. The store remembers it until it is finished, and may tell of it again.
    virtual void purchaseSuccessfulResponse(const PurchaseSaveObject& purchase) = 0;
    virtual void purchaseCanceledResponse() = 0;
    virtual void purchaseFailedResponse(const std::string& message) = 0;
};

/// The store of the device. It answers later, never inside a call.
class IStoreService {
public:
    virtual ~IStoreService() = default;

    /// Which one it is; none as long as that isn't known.
    virtual ClientPlatform platform() const = 0;
    virtual void initialize() = 0;
    /// The ids are separated by commas.
    virtual void requestProductInfo(const std::string& platformProductIds) = 0;
    /// The receipt will name the account, and what the player was promised.
    virtual void requestPurchaseProduct(const std::string& platformProductId, const std::string& account,
                                        const std::string& promise) = 0;

    /// A paid purchase that isn't finished. Some stores tell of those by themselves, and so have none here.
    virtual std::optional<PurchaseSaveObject> findUnfinishedPurchase() { return {}; }
    /// The game has it safe.
    virtual void finishPurchase(const std::string& orderId) = 0;
};

/// The service for this device. The listener outlives it.
std::shared_ptr<IStoreService> createStoreService(IStoreServiceListener& listener);

} // namespace brisnel
