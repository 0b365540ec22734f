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
    /// The purchase is paid.
    virtual void purchaseSuccessfulResponse(const PurchaseSaveObject& purchase) = 0;
    virtual void purchaseCanceledResponse() = 0;
    virtual void purchaseFailedResponse(const std::string& message) = 0;
    /// Whatever the store showed for a purchase is gone.
    virtual void purchaseEndResponse() = 0;
};

/// The store of the device. It answers later, never inside a call.
class IStoreService {
public:
    virtual ~IStoreService() = default;

    /// Which one it is; none as long as that isn't known.
    virtual ClientPlatform platform() const = 0;
    virtual void initialize() = 0;
    virtual void requestProductInfo(const std::vector<std::string>& platformProductIds) = 0;
    virtual void requestPurchaseProduct(const std::string& platformProductId) = 0;

    /// A paid purchase that the store has yet to hand over, as the store describes it; empty when there is none. Some
    /// stores hand all over by themselves.
    virtual std::string getUnconsumedPurchases() { return {}; }
    /// Has such a purchase completed like a new one.
    virtual void consumeReceiptAndPurchase(const std::string&) {}
};

/// The service for this device. The listener outlives it.
std::shared_ptr<IStoreService> createStoreService(IStoreServiceListener& listener);

} // namespace brisnel
