#pragma once

#include "brisnel/store/purchase/IStoreService.h"
#include "platform/extension/Extension.h"

#include <nlohmann/json_fwd.hpp>

#include <functional>

namespace brisnel {

/// What the services have in common that reach their store by a native extension. The events of the extension go to
/// handlers by their codes.
class ExtensionStoreService : public Described<ExtensionStoreService, Object, IStoreService> {
public:
    /// Most of them need no time for it.
    void initialize() override;

protected:
    /// Throws when the device hasn't got the extension.
    ExtensionStoreService(const char* extensionId, IStoreServiceListener& listener);

    using Handler = std::function<void(const std::string& level)>;
    void hear(const char* code, Handler handler) { _handlers[code] = std::move(handler); }
    Extension& store() { return *_store; }
    IStoreServiceListener& listener() { return _listener; }

private:
    void onStatus(std::string code, const std::string& level);

    std::shared_ptr<Extension> _store;
    IStoreServiceListener& _listener;
    std::map<std::string, Handler> _handlers;
};

/// Google Play, by the framework's billing extension.
class AndroidStoreService : public Described<AndroidStoreService, ExtensionStoreService> {
public:
    explicit AndroidStoreService(IStoreServiceListener& listener);

    /// Whether the device is one of Amazon's, which has another store.
    bool isKindle() { return store().call("isKindle").boolean(); }

    ClientPlatform platform() const override { return _platform; }
    void initialize() override { store().call("init"); }
    void requestProductInfo(const std::string& platformProductIds) override {
        store().call("getProductInfo", {platformProductIds});
    }
    void requestPurchaseProduct(const std::string& id, const std::string& account,
                                const std::string& promise) override {
        store().call("purchaseItem", {id, account, promise});
    }
    std::optional<PurchaseSaveObject> findUnfinishedPurchase() override;
    void finishPurchase(const std::string& orderId) override { store().call("finishPurchase", {orderId}); }

private:
    void onDeviceCatalogUpdated(const std::string& items);

    ClientPlatform _platform = ClientPlatform::none;
};

/// The App Store.
class IOSStoreService : public Described<IOSStoreService, ExtensionStoreService> {
public:
    explicit IOSStoreService(IStoreServiceListener& listener);

    ClientPlatform platform() const override { return ClientPlatform::IOS; }
    void requestProductInfo(const std::string& platformProductIds) override {
        store().call("requestProductDetails", {platformProductIds});
    }
    void requestPurchaseProduct(const std::string& id, const std::string& account,
                                const std::string& promise) override {
        store().call("startTransaction", {id, account, promise});
    }
    void finishPurchase(const std::string& orderId) override { store().call("finishTransaction", {orderId}); }

private:
    void onProductDetails(const std::string& products);
    void onTransactionsSucceeded(const std::string& transactions);
    /// What has come to nothing is finished at once, and then told.
    Handler finishing(std::function<void(const std::string& orderId)> tell);
};

/// The Amazon Appstore.
class KindleStoreService : public Described<KindleStoreService, ExtensionStoreService> {
public:
    explicit KindleStoreService(IStoreServiceListener& listener);

    ClientPlatform platform() const override { return ClientPlatform::ANDROID_AMAZON; }
    void requestProductInfo(const std::string& platformProductIds) override {
        store().call("loadItemData", {platformProductIds});
    }
    void requestPurchaseProduct(const std::string& id, const std::string& account,
                                const std::string& promise) override {
        store().call("purchase", {id, account, promise});
    }
    void finishPurchase(const std::string& orderId) override { store().call("finishPurchase", {orderId}); }

private:
    void onItemData(const std::string& items);
    void onPurchaseSucceeded(const std::string& receipts);
};

/// Stands in where there is no store. It has prices, and can't sell.
class DefaultStoreService : public Described<DefaultStoreService, Object, IStoreService> {
public:
    explicit DefaultStoreService(IStoreServiceListener& listener);

    ClientPlatform platform() const override { return ClientPlatform::IOS; }
    void initialize() override;
    void requestProductInfo(const std::string& platformProductIds) override;
    /// Throws.
    void requestPurchaseProduct(const std::string& platformProductId, const std::string& account,
                                const std::string& promise) override;
    void finishPurchase(const std::string&) override {}

private:
    IStoreServiceListener& _listener;
};

/// The number in a price, as in "$1,234.50" or "1.234,50 €"; 0 when there is none.
double amountInPrice(const std::string& price);

} // namespace brisnel
