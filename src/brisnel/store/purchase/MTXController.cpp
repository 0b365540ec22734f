#include "brisnel/store/purchase/MTXController.h"

#include "brisnel/common/rest/RestServiceCommand.h"
#include "platform/core/Log.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace brisnel {
namespace {

using platform::bound;
using sorbel::RestAnswer;

constexpr int mostResends = 4;
constexpr int lastGoodStatus = 300;

bool isRefusal(int status) {
    return status >= HTTP_400_BAD_REQUEST && status < HTTP_500_INTERNAL_SERVER_ERROR;
}

/// A refusal that says nothing about the purchase: the session is over or elsewhere, or the server has no time.
bool isTemporary(int status) {
    constexpr int requestTimeout = 408, tooManyRequests = 429;
    return status == HTTP_401_UNAUTHORIZED || status == HTTP_409_CONFLICT || status == requestTimeout ||
           status == tooManyRequests;
}

} // namespace

void MTXController::requestCatalog(const char* endpoint) {
    const auto onAnswer = bound<&MTXController::onCatalogAnswer>(this);
    _servers->callEndpoint(endpoint, nullptr, platform::Callback<void(const RestAnswer&)>(onAnswer),
                           platform::Callback<void(const RestAnswer&)>(onAnswer));
}

void MTXController::onCatalogAnswer(const RestAnswer& answer) {
    if (answer.isSuccess() && parseStoreCatalogData(answer.body))
        return;
    platform::logWarn("The store's catalogue can't be loaded: status {}. {}", answer.status, answer.failure);
    if (!_catalog.allProducts().empty())
        storeCatalogUpdated.dispatch();
}

bool MTXController::parseStoreCatalogData(const std::string& text) {
    try {
        _catalog = StoreCatalog(nlohmann::json::parse(text), {_store->platform(), _build->devicePlatformRegion(),
                                                              _build->clientVersionWithSnapshotRemoved()});
    } catch (const std::exception& error) {
        platform::logError("The store's catalogue can't be read: {}", error.what());
        return false;
    }
    std::vector<std::string> ids;
    for (const StoreCatalog::Product& product : _catalog.allProducts())
        if (product->platformProductId)
            ids.push_back(*product->platformProductId);
    _store->requestProductInfo(ids);
    return true;
}

void MTXController::storeCatalogResponse(const StoreCatalog::DevicePrices& prices) {
    _catalog.updateWithDevicePrices(prices);
    storeCatalogUpdated.dispatch();
}

void MTXController::storeCatalogFailedResponse(const std::string& message) {
    storeCatalogUpdateFailed.dispatch(message);
    storeCatalogUpdated.dispatch();
}

void MTXController::requestPurchaseItem(const std::string& offerId) {
    const StoreCatalog::Product product = _catalog.getProductWithId(offerId);
    if (!product)
        return platform::logError("Error: no product found.");
    if (!product->platformProductId)
        return platform::logError("Error: no product.platformProductId found.");
    _lastBuyer = currentPlayer();
    buyers().remember(*product->platformProductId, _lastBuyer->account);
    _store->requestPurchaseProduct(*product->platformProductId);
}

std::optional<PurchaseSaveObject> MTXController::getSavedPurchaseData() const {
    for (const PurchaseSaveObject& purchase : pendingOf(currentPlayer()).loadPurchases()) {
        const bool isSold = !_catalog.isLoaded() || _catalog.getProductWithDevicePlatformId(purchase.productId);
        if (isSold && !_handledOrders.contains(purchase.orderId))
            return purchase;
    }
    return {};
}

void MTXController::performPurchaseFromDisk() {
    if (const auto purchase = getSavedPurchaseData())
        complete(*purchase, currentPlayer());
}

/// Another player than the one who is there may be without a session by now.
MTXController::Buyer MTXController::buyerOf(const std::string& platformProductId) const {
    const Buyer current = currentPlayer();
    const std::string account = buyers().find(platformProductId);
    if (account.empty() || account == current.account)
        return current;
    return _lastBuyer && _lastBuyer->account == account ? *_lastBuyer : Buyer{account, ""};
}

void MTXController::purchaseSuccessfulResponse(const PurchaseSaveObject& purchase) {
    if (_handledOrders.contains(purchase.orderId))
        return platform::logInfo("The store tells of a purchase again");
    complete(purchase, buyerOf(purchase.productId));
}

void MTXController::complete(const PurchaseSaveObject& purchase, const Buyer& buyer) {
    pendingOf(buyer).savePurchase(purchase);
    if (buyer.sessionToken.empty() && buyer.account != _session->orxId()) {
        platform::logInfo("A purchase waits until its player comes back");
        return purchaseEnd.dispatch();
    }
    const StoreCatalog::Product product = _catalog.getProductWithDevicePlatformId(purchase.productId);
    if (!product)
        return platform::logInfo("A purchase waits until the catalogue has its product: {}", purchase.productId);
    _handledOrders.insert(purchase.orderId);
    verify(std::make_shared<Verification>(purchase, buyer, verificationRequest(purchase, buyer, *product)));
}

std::shared_ptr<platform::Record> MTXController::verificationRequest(const PurchaseSaveObject& purchase,
                                                                     const Buyer& buyer,
                                                                     const StoreProductImpl& product) const {
    const char* const platform = nameOf(_store->platform());
    const auto& [formatted, currency, amount] = product.price;
    return platform::record({{"responseType", "application/x-protobuf"},
                             {"accessToken", buyer.sessionToken},
                             {"receipt", purchase.jsonReceipt},
                             {"platform", platform},
                             {"device_platform", platform},
                             {"deviceRegion", _build->devicePlatformRegion()},
                             {"currencyCode", currency.empty() ? platform::Value() : currency},
                             {"amount", std::isnan(amount) ? "NaN" : fmt::to_string(amount)},
                             {"purchaseType", "GOODS"},
                             {"invoiceId", purchase.orderId},
                             {"productId", purchase.productId},
                             {"item_id", product.id},
                             {"version", _build->clientVersionWithSnapshotRemoved()}});
}

void MTXController::verify(const std::shared_ptr<Verification>& verification) {
    const platform::Callback<void(const RestAnswer&)> onAnswer =
        bound(this, [this, verification](const RestAnswer& answer) { onVerificationAnswer(verification, answer); });
    if (!_servers->callEndpoint("verifyReceipt", verification->request, onAnswer, onAnswer))
        _handledOrders.erase(verification->purchase.orderId);
}

void MTXController::onVerificationAnswer(const std::shared_ptr<Verification>& verification, const RestAnswer& answer) {
    if (answer.isSuccess() && answer.status <= lastGoodStatus)
        return onVerified(*verification, *answer.as<proto::RewardList>());
    if (isRefusal(answer.status))
        return onRefused(*verification, answer);
    if (!_isStopped && verification->resends++ < mostResends)
        return verify(verification);
    platform::logWarn("A purchase waits to be verified: status {}. {}", answer.status, answer.failure);
    _handledOrders.erase(verification->purchase.orderId);
}

void MTXController::onVerified(const Verification& verification, const proto::RewardList& rewards) {
    // Another player's wallet has them already when that player comes back.
    if (verification.buyer.account == _session->orxId())
        purchaseComplete.dispatch(verification.purchase, rewards);
    else
        purchaseEnd.dispatch();
    pendingOf(verification.buyer).deletePurchase(verification.purchase.orderId);
}

void MTXController::onRefused(const Verification& verification, const RestAnswer& answer) {
    if (!isTemporary(answer.status))
        pendingOf(verification.buyer).deletePurchase(verification.purchase.orderId);
    _handledOrders.erase(verification.purchase.orderId);
    purchaseFailed.dispatch("receipt verification failed for item: " + answer.failure);
}

} // namespace brisnel
