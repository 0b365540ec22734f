#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/store/purchase/IStoreService.h"
#include "brisnel/store/purchase/ReceiptVerification.h"

namespace brisnel {

/// Sells what the store has: it knows the catalogue with the prices of this device, has the device's store sell, and
/// the game server verify what was paid.
///
/// What was paid is on the disk before the device's store forgets it, under the account that has paid, and stays there
/// until the game server has decided. Whoever plays here hands it in; the server credits who has paid, and each order
/// once.
class MTXController : public Described<MTXController, Object, IStoreServiceListener> {
public:
    /// How old a catalogue may be when the store opens, and when the game merely comes back to the foreground.
    static constexpr double STORE_UPDATE_INTERVAL_MS = StoreCatalog::soonMs;
    static constexpr double STORE_CACHE_INTERVAL_MS = 300'000;

    /// The device's store can be initialised; it can be asked; it can't sell.
    Signal<> extensionConstruct;
    Signal<> extensionInit;
    Signal<> platformBillingServiceUnavailable;

    /// What has come of a request for the catalogue: one with all prices, one that lacks what the device's store
    /// doesn't know, or nothing new.
    enum class CatalogUpdate { whole, partial, failed };
    Signal<CatalogUpdate> storeCatalogUpdated;

    /// However a purchase of the player who is there has ended, be it one of long ago. One that waits ends again later.
    Signal<const PurchaseEnd&> purchaseEnded;

    void initialize() { _store->initialize(); }
    ClientPlatform platform() const { return _store->platform(); }

    void requestProductsCatalog() { requestCatalog("getStoreCatalog"); }
    void requestProductCatalogNoRetry() { requestCatalog("getStoreCatalogNoRetry"); }
    const StoreCatalog& storeCatalog() const { return *_catalog; }

    /// Starts a purchase for the player who is there now, and has seen that promise.
    void requestPurchaseItem(const std::string& offerId, const std::string& promise);
    /// Whether this player has paid for such a product, and the game server has yet to say so.
    bool isVerifying(const std::string& platformProductId) const;

    /// What this player has paid for earlier, and nobody takes care of in this run. Throws Unreadable.
    std::vector<PurchaseSaveObject> findWaitingPurchases();
    /// Has the game server verify a payment, if the catalogue has the product.
    void verify(const PurchaseSaveObject& purchase);

protected:
    void onCreated() override { _store = createStoreService(*this); }

private:
    void storeServiceConstructedResponse() override { extensionConstruct.dispatch(); }
    void storeServiceInitializedResponse() override { extensionInit.dispatch(); }
    void billingServiceUnavailableResponse() override { platformBillingServiceUnavailable.dispatch(); }
    void storeCatalogResponse(const StoreCatalog::DevicePrices& prices) override;
    void storeCatalogFailedResponse(const std::string& message) override;
    void purchaseSuccessfulResponse(const PurchaseSaveObject& purchase) override;
    void purchaseCanceledResponse() override { purchaseEnded.dispatch({PurchaseOutcome::cancelled}); }
    void purchaseFailedResponse(const std::string& message) override;

    void requestCatalog(const char* endpoint);
    void onCatalog(const StoreCatalog& catalog);

    PendingPurchases pendingOf(const std::string& account) const { return {_paths->appDataDirectory(), account}; }
    void keep(const PurchaseSaveObject& purchase);
    void onKept(const std::string& order);
    void recallOthers();
    void verifyTold();
    std::shared_ptr<Record> verificationRequest(const PurchaseSaveObject& purchase,
                                                const StoreProductImpl& product) const;
    void onVerificationEnded(const PurchaseSaveObject& purchase, const PurchaseEnd& end);

    Shared<AuthService> _session;
    Shared<BuildConfigModel> _build;
    Shared<BrisnelFilePaths> _paths;

    std::shared_ptr<IStoreService> _store;
    /// What it sells to this player.
    PlayersOwn<StoreCatalog> _catalog;
    // Of this run, by their orders. A store may tell of a purchase again.
    std::map<std::string, std::shared_ptr<ReceiptVerification>> _verifications;
    std::map<std::string, PurchaseSaveObject> _told;
};

} // namespace brisnel
