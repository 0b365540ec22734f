#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/store/purchase/IStoreService.h"
#include "brisnel/store/purchase/PurchaseBuyers.h"
#include "platform/core/Signal.h"
#include "proto/Store.h"
#include "sorbel/rest/RESTServiceManager.h"

#include <set>

namespace brisnel {

/// Sells what the store has: it knows the catalogue with the prices of this device, has the device's store sell, and
/// the game server verify what was paid.
///
/// What was paid is on the disk before anything else happens, under the account that bought it, and stays there until
/// the game server has decided. The server credits each order once.
class MTXController : public platform::Described<MTXController, platform::Object, IStoreServiceListener> {
public:
    /// How old a catalogue may be when the store opens, and when the game merely comes back to the foreground.
    static constexpr double STORE_UPDATE_INTERVAL_MS = StoreCatalog::soonMs;
    static constexpr double STORE_CACHE_INTERVAL_MS = 300'000;

    /// The device's store can be initialised; it can be asked; it can't sell.
    platform::Signal<> extensionConstruct;
    platform::Signal<> extensionInit;
    platform::Signal<> platformBillingServiceUnavailable;

    /// There is a catalogue to show: a new one, or still the old one when it couldn't be loaded.
    platform::Signal<> storeCatalogUpdated;
    /// It has no prices. The other signal follows.
    platform::Signal<const std::string&> storeCatalogUpdateFailed;

    /// The server has credited a purchase of the player who is there. The wallet that the game shows still lacks these
    /// rewards.
    platform::Signal<const PurchaseSaveObject&, const proto::RewardList&> purchaseComplete;
    platform::Signal<const std::string&> purchaseFailed;
    platform::Signal<> purchaseCancelled;
    /// The store shows nothing any more. It can come before or after the others, and comes alone when the purchase
    /// turns out to be another account's.
    platform::Signal<> purchaseEnd;

    void initialize() { _store->initialize(); }
    ClientPlatform platform() const { return _store->platform(); }

    void requestProductsCatalog() { requestCatalog("getStoreCatalog"); }
    void requestProductCatalogNoRetry() { requestCatalog("getStoreCatalogNoRetry"); }
    const StoreCatalog& storeCatalog() const { return _catalog; }

    /// Starts a purchase for the player who is there now.
    void requestPurchaseItem(const std::string& offerId);

    /// A paid purchase that the device's store still has, and the way to complete it.
    std::string getUnconsumedPurchases() { return _store->getUnconsumedPurchases(); }
    void consumeReceiptAndPurchase(const std::string& receipt) { _store->consumeReceiptAndPurchase(receipt); }

    /// A paid purchase of this player that waits for performPurchaseFromDisk(). None while it is being verified, or
    /// when the catalogue lacks its product.
    std::optional<PurchaseSaveObject> getSavedPurchaseData() const;
    void performPurchaseFromDisk();

    /// While this is set, the server is not asked again after a failure. The purchase waits on the disk.
    void setStopPurchase(bool isStopped) { _isStopped = isStopped; }

protected:
    void onCreated() override { _store = createStoreService(*this); }

private:
    /// Who pays for a purchase, and with which session.
    struct Buyer {
        std::string account;
        std::string sessionToken;
    };
    struct Verification {
        PurchaseSaveObject purchase;
        Buyer buyer;
        std::shared_ptr<platform::Record> request;
        int resends = 0;
    };

    void storeServiceConstructedResponse() override { extensionConstruct.dispatch(); }
    void storeServiceInitializedResponse() override { extensionInit.dispatch(); }
    void billingServiceUnavailableResponse() override { platformBillingServiceUnavailable.dispatch(); }
    void storeCatalogResponse(const StoreCatalog::DevicePrices& prices) override;
    void storeCatalogFailedResponse(const std::string& message) override;
    void purchaseSuccessfulResponse(const PurchaseSaveObject& purchase) override;
    void purchaseCanceledResponse() override { purchaseCancelled.dispatch(); }
    void purchaseFailedResponse(const std::string& message) override { purchaseFailed.dispatch(message); }
    void purchaseEndResponse() override { purchaseEnd.dispatch(); }

    void requestCatalog(const char* endpoint);
    void onCatalogAnswer(const sorbel::RestAnswer& answer);
    bool parseStoreCatalogData(const std::string& text);

    Buyer currentPlayer() const { return {_session->orxId(), _session->sessionToken()}; }
    Buyer buyerOf(const std::string& platformProductId) const;
    PurchaseBuyers buyers() const { return PurchaseBuyers(_paths->appDataDirectory()); }
    PendingPurchases pendingOf(const Buyer& buyer) const { return {_paths->appDataDirectory(), buyer.account}; }
    void complete(const PurchaseSaveObject& purchase, const Buyer& buyer);
    std::shared_ptr<platform::Record> verificationRequest(const PurchaseSaveObject& purchase, const Buyer& buyer,
                                                          const StoreProductImpl& product) const;
    void verify(const std::shared_ptr<Verification>& verification);
    void onVerificationAnswer(const std::shared_ptr<Verification>& verification, const sorbel::RestAnswer& answer);
    void onVerified(const Verification& verification, const proto::RewardList& rewards);
    void onRefused(const Verification& verification, const sorbel::RestAnswer& answer);

    platform::Shared<sorbel::RESTServiceManager> _servers;
    platform::Shared<AuthService> _session;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<BrisnelFilePaths> _paths;

    std::shared_ptr<IStoreService> _store;
    StoreCatalog _catalog;
    /// Who asked the store for the last time in this run.
    std::optional<Buyer> _lastBuyer;
    /// The orders that are being verified, or were in this run. A store may tell of one again.
    std::set<std::string> _handledOrders;
    bool _isStopped = false;
};

} // namespace brisnel
