/*
 * Keeps the catalogue with the device's prices and takes payments from the device's store to the
 * game server. requestCatalog fetches the catalogue, onCatalog asks the device for prices, and
 * storeCatalogResponse announces the result and then hands in payments that wait. A payment goes
 * through keep, verify and onVerificationEnded. Two maps, both keyed by order, steer this: _told
 * has the payments heard of, _verifications those handed in, so that verifyTold passes over an
 * order that is under way or decided.
 */
#include "brisnel/store/purchase/MTXController.h"

#include "brisnel/common/rest/Server.h"
#include "platform/core/Log.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace brisnel {

namespace {

/// Asks what the store sells to the player, and for how many coins.
struct GetCatalog {
    const char* endpoint;
    /// It may learn only meanwhile which one it is.
    std::shared_ptr<IStoreService> store;
    static constexpr auto session = Server::Session::present;
    using Answer = StoreCatalog;

    Answer read(const RestAnswer& answer) const {
        const Shared<BuildConfigModel> build;
        return {nlohmann::json::parse(answer.body),
                {store->platform(), build->devicePlatformRegion(), build->clientVersionWithSnapshotRemoved()}};
    }
};

} // namespace

// ---- The catalogue

void MTXController::requestCatalog(const char* endpoint) {
    server().ask(GetCatalog{endpoint, _store}, bound<&MTXController::onCatalog>(this),
                 bound(this, [this] { storeCatalogUpdated.dispatch(CatalogUpdate::failed); }));
}

void MTXController::onCatalog(const StoreCatalog& catalog) {
    _catalog = catalog;
    std::vector<std::string> ids;
    for (const StoreCatalog::Product& product : _catalog->allProducts())
        if (product->platformProductId)
            ids.push_back(*product->platformProductId);
    _store->requestProductInfo(fmt::to_string(fmt::join(ids, ",")));
}

void MTXController::storeCatalogResponse(const StoreCatalog::DevicePrices& prices) {
    const bool isWhole = _catalog->updateWithDevicePrices(prices);
    storeCatalogUpdated.dispatch(isWhole ? CatalogUpdate::whole : CatalogUpdate::partial);
    // Comes before verifyTold, which goes through _told and so hands in other players' payments
    // too. Both wait for the prices, as the request to the server names the product's price.
    recallOthers();
    verifyTold();
}

void MTXController::storeCatalogFailedResponse(const std::string& message) {
    logWarn("The device's store tells no prices: {}", message);
    storeCatalogUpdated.dispatch(CatalogUpdate::failed);
}

// ---- A purchase

void MTXController::requestPurchaseItem(const std::string& offerId, const std::string& promise) {
    const StoreCatalog::Product product = _catalog->getProductWithId(offerId);
    if (product && product->platformProductId)
        return _store->requestPurchaseProduct(*product->platformProductId, _session->orxId(), promise);
    logError("Error: no {} found.", product ? "product.platformProductId" : "product");
    // Dispatched within the call, unlike the answers of the device's store, so whoever wants to
    // hear of it has to be connected before.
    purchaseEnded.dispatch({PurchaseOutcome::refused});
}

void MTXController::purchaseSuccessfulResponse(const PurchaseSaveObject& purchase) {
    if (const auto known = _verifications.find(purchase.orderId); known != _verifications.end()) {
        logInfo("The store tells of a purchase again");
        // A decided order that is told again is still open at the store, so it is finished once
        // more. One that is undecided is left to onVerificationEnded.
        if (known->second->isDecided())
            _store->finishPurchase(purchase.orderId);
        return;
    }
    keep(purchase);
    verifyTold();
}

void MTXController::purchaseFailedResponse(const std::string& message) {
    logWarn("A purchase has failed: {}", message);
    purchaseEnded.dispatch({PurchaseOutcome::refused});
}

// ---- What was paid

/// The device's store may forget a payment when the disk itself has it.
void MTXController::keep(const PurchaseSaveObject& purchase) {
    // Kept in memory first, so that a payment whose file can't be written is still found by
    // verifyTold and findWaitingPurchases.
    _told[purchase.orderId] = purchase;
    if (const auto file = pendingOf(purchase.account).savePurchase(purchase))
        files::syncLater(*file, bound(this, [this, order = purchase.orderId](bool isSafe) {
            // If the sync fails, finishPurchase isn't called here and the store goes on
            // remembering the payment.
            if (isSafe)
                onKept(order);
        }));
}

/// The store hands over one after the other, each when the one before is finished.
void MTXController::onKept(const std::string& order) {
    _store->finishPurchase(order);
    // The store may still name the order just finished; taking it again could save and finish it
    // in a circle.
    if (const auto next = _store->findUnfinishedPurchase(); next && next->orderId != order)
        purchaseSuccessfulResponse(*next);
}

/// Those who have paid may not come back to this device. This player's own are shown as they are verified.
void MTXController::recallOthers() try {
    for (const PurchaseSaveObject& purchase : PendingPurchases::loadNamed(_paths->appDataDirectory()))
        if (purchase.account != _session->orxId())
            _told.try_emplace(purchase.orderId, purchase);
} catch (const files::Unreadable& error) {
    logWarn("What others have paid for waits for the next catalogue: {}", error.what());
}

/// What nobody has taken over yet waits, and so does a product that the catalogue hasn't got yet.
void MTXController::verifyTold() {
    // verify adds to _verifications and leaves _told alone, so the loop may call it. If the
    // catalogue lacks the product, no entry is made and the next catalogue brings another try.
    for (const auto& [order, purchase] : _told)
        if (!purchase.account.empty() && !_verifications.contains(order))
            verify(purchase);
}

std::vector<PurchaseSaveObject> MTXController::findWaitingPurchases() {
    if (const auto unfinished = _store->findUnfinishedPurchase())
        keep(*unfinished);
    std::vector<PurchaseSaveObject> waiting = pendingOf(_session->orxId()).loadPurchases();
    // The disk may have been full.
    for (const auto& [order, purchase] : _told)
        if (_session->isHere(purchase.account) && std::ranges::count(waiting, order, &PurchaseSaveObject::orderId) == 0)
            waiting.push_back(purchase);
    std::erase_if(waiting, [this](const PurchaseSaveObject& purchase) {
        // Without a loaded catalogue nothing can be ruled out, so everything counts as sold; with
        // one, a payment for an unknown product is held back.
        const bool isSold = !_catalog->isLoaded() || _catalog->getProductWithDevicePlatformId(purchase.productId);
        return !isSold || _verifications.contains(purchase.orderId);
    });
    return waiting;
}

void MTXController::verify(const PurchaseSaveObject& purchase) {
    const StoreCatalog::Product product = _catalog->getProductWithDevicePlatformId(purchase.productId);
    if (!product)
        return;
    const auto verification = create<ReceiptVerification>(purchase, verificationRequest(purchase, *product));
    // Entered before ask, so that a purchase told again meanwhile finds it and isn't handed in
    // twice.
    _verifications[purchase.orderId] = verification;
    verification->ended.add(bound<&MTXController::onVerificationEnded>(this));
    verification->ask();
}

std::shared_ptr<Record> MTXController::verificationRequest(const PurchaseSaveObject& purchase,
                                                           const StoreProductImpl& product) const {
    const auto& [formatted, currency, amount] = product.price;
    // The amount goes as text: 4.99 as "4.99", and an unknown price as "NaN", since JSON has no
    // such number. productId is the id at the device's store, item_id the catalogue's own.
    return record({{"receipt", purchase.jsonReceipt},
                   {"platform", nameOf(_store->platform())},
                   {"deviceRegion", _build->devicePlatformRegion()},
                   {"currencyCode", currency.empty() ? Value() : currency},
                   {"amount", std::isnan(amount) ? "NaN" : fmt::to_string(amount)},
                   {"purchaseType", "GOODS"},
                   {"invoiceId", purchase.orderId},
                   {"productId", purchase.productId},
                   {"item_id", product.id}});
}

bool MTXController::isVerifying(const std::string& platformProductId) const {
    return std::ranges::any_of(_verifications, [&](const auto& entry) {
        const PurchaseSaveObject& purchase = entry.second->purchase();
        // Decided entries stay in the map, and other players' payments are in it too, so both have
        // to be ruled out.
        return !entry.second->isDecided() && purchase.account == _session->orxId() &&
               purchase.productId == platformProductId;
    });
}

void MTXController::onVerificationEnded(const PurchaseSaveObject& purchase, const PurchaseEnd& end) {
    // Another player's wallet has it already when that player comes back.
    if (_session->isHere(purchase.account))
        purchaseEnded.dispatch(end);
    if (end.outcome == PurchaseOutcome::waiting)
        return;
    // From here the order is decided. Its file goes, and the store is told to finish even if
    // onKept did so before, because a payment that never reached the disk wasn't finished there.
    pendingOf(purchase.account).deletePurchase(purchase.orderId);
    _store->finishPurchase(purchase.orderId);
}

} // namespace brisnel
