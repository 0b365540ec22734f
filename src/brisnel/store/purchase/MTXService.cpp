#include "brisnel/store/purchase/MTXService.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/ride/RideConfigEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace brisnel {

using platform::bound;
using platform::create;
using sorbel::EventOf;

namespace {

bool isSaleOver(const StoreProductImpl& product, double now) {
    return product.saleEndDate <= now;
}

bool isSaleWaiting(const StoreProductImpl& product, double now) {
    return product.upcoming && product.saleStartDate <= now;
}

/// What the server has credited, as the catalogue counts it.
ProductReward toProductReward(const proto::WalletReward& reward) {
    const bool isCoins = reward.currencyType == "COINS";
    return {std::string(isCoins ? CommonIdentifiers::AWARD_COINS : CommonIdentifiers::AWARD_DIAMONDS),
            reward.amount / (isCoins ? 100. : 1.)};
}

} // namespace

void MTXService::onCreated() {
    _controller = create<MTXController>();
    _controller->extensionConstruct.addOnce(bound<&MTXController::initialize>(_controller.get()));
    _controller->extensionInit.addOnce(bound<&MTXService::cacheProductCatalog>(this));
    _controller->storeCatalogUpdated.add(bound<&MTXService::onCatalogUpdated>(this));
    _controller->purchaseComplete.add(bound<&MTXService::onPurchaseComplete>(this));
    _controller->purchaseFailed.add(bound<&MTXService::onPurchaseFailed>(this));
    _controller->purchaseCancelled.add(bound<&MTXService::onPurchaseCancelled>(this));
    _controller->purchaseEnd.add(bound<&MTXService::onStoreLeft>(this));
    _bus->addEventListener(sorbel::GameEvents::RESUMED, bound<&MTXService::cacheProductCatalog>(this));
}

// ---- The catalogue

void MTXService::cacheProductCatalog() {
    const double age = platform::Clock::current().sinceStart() - _lastCatalogTime;
    if (_isCatalogRequested || (_lastCatalogTime > 0 && age <= MTXController::STORE_CACHE_INTERVAL_MS))
        return;
    _isCatalogRequested = true;
    _controller->requestProductsCatalog();
}

void MTXService::readyCatalog() {
    const double now = sorbel::ServerTime::instance().time();
    const StoreCatalog::Products& products = catalog().allProducts();
    const double age = platform::Clock::current().sinceStart() - _lastCatalogTime;
    if (products.empty() || age > MTXController::STORE_UPDATE_INTERVAL_MS ||
        std::ranges::any_of(products, [now](const auto& product) { return isSaleOver(*product, now); })) {
        _isCatalogRequested = true;
        _controller->requestProductCatalogNoRetry();
        return;
    }
    for (const StoreCatalog::Product& product : products)
        if (isSaleWaiting(*product, now))
            product->setSaleNow();
    catalogReady.dispatch();
}

void MTXService::onCatalogUpdated() {
    _isCatalogRequested = false;
    _lastCatalogTime = platform::Clock::current().sinceStart();
    catalogReady.dispatch();
}

bool MTXService::isSaleDue() const {
    const double now = sorbel::ServerTime::instance().time();
    return std::ranges::any_of(catalog().allProducts(), [now](const StoreCatalog::Product& product) {
        return isSaleOver(*product, now) || isSaleWaiting(*product, now);
    });
}

// ---- A purchase

void MTXService::requestPurchase(const StoreCatalog::Product& product) {
    if (_progress)
        return;
    onPurchaseStart(product);
    _isResumed = false;
    try {
        _controller->requestPurchaseItem(product->id);
    } catch (const std::exception& error) {
        onPurchaseFailed(error.what());
    }
}

void MTXService::onPurchaseStart(StoreCatalog::Product product) {
    _controller->setStopPurchase(false);
    _wanted = std::move(product);
    _progress = create<PurchaseInProgressDialogView>();
    _progress->cancelled.add(bound<&MTXService::onPurchaseCancelledFromInProgressDialog>(this));
    _views->dialogManager().openDialogInFront(_progress);
}

void MTXService::onPurchaseEnd() {
    if (const auto progress = std::exchange(_progress, nullptr))
        progress->dispose();
    purchaseEnded.dispatch();
}

/// What else waits comes next, so that nobody buys while the store still has what another player has paid for.
void MTXService::onStoreLeft() {
    onPurchaseEnd();
    processUnconsumedPurchase();
}

void MTXService::onPurchaseComplete(const PurchaseSaveObject& purchase, const proto::RewardList& rewards) {
    onPurchaseEnd();
    const StoreCatalog::Product product = catalog().getProductWithDevicePlatformId(purchase.productId);
    std::optional<ProductReward> bought = product ? product->terms.reward : std::nullopt;
    for (const proto::Reward& reward : rewards.rewards)
        if (reward.walletReward.has()) {
            const proto::WalletReward& money = *reward.walletReward;
            _wallet->credit({.name = money.currencyType, .value = std::to_string(money.amount)});
            bought = toProductReward(money);
        }
    if (!product || !bought)
        return;
    _bus->dispatchEvent(RideTriggerEvent(RideConfigEvents::PURCHASE_EVENT, product->id));
    _bus->dispatchEvent(EventOf(ShowPurchaseConfirmation{.item = getPurchaseText(*bought)}));
    const PaidPurchase paid{product->id, product->price.amount, product->price.currency};
    _bus->dispatchEvent(EventOf(TrackPurchaseByMobileAppTracker{paid}));
    _bus->dispatchEvent(EventOf(TrackPurchaseByFiksu{paid}));
    processUnconsumedPurchase();
}

void MTXService::onPurchaseFailed(const std::string& message) {
    platform::logWarn("A purchase has failed: {}", message);
    onPurchaseEnd();
    // The store may refuse a purchase because an earlier one of the same product still waits.
    const bool isEarlierOneResumed = !_isResumed && findUnconsumedProduct() && processUnconsumedPurchase();
    if (!isEarlierOneResumed)
        _bus->dispatchEvent(EventOf(ShowPurchaseFailed{}));
}

void MTXService::onPurchaseCancelled() {
    if (!_progress)
        return platform::logWarn("onPurchaseCancelled called with no purchase in progress.");
    onPurchaseEnd();
    _bus->dispatchEvent(EventOf(ShowPurchaseConfirmation{
        .item = getPurchaseText(_wanted->terms.reward.value_or(ProductReward())), .isCancelled = true}));
}

void MTXService::onPurchaseCancelledFromInProgressDialog() {
    _analytics->submitEventWithAutoParameters("error_purchase_cancel_button_pressed", {"timestamp"});
    _controller->setStopPurchase(true);
    onPurchaseCancelled();
}

std::string MTXService::getPurchaseText(const ProductReward& reward) const {
    return _texts->getTextForNumber(reward.amount) + ' ' + _texts->getText(reward.currency);
}

// ---- What was paid for and hasn't arrived

StoreCatalog::Product MTXService::findUnconsumedProduct() {
    const std::string purchase = _controller->getUnconsumedPurchases();
    if (purchase.empty())
        return nullptr;
    try {
        const std::string data = nlohmann::json::parse(purchase).at("purchaseData");
        return catalog().getProductWithDevicePlatformId(nlohmann::json::parse(data).at("productId"));
    } catch (const std::exception& error) {
        _analytics->submitEventWithAutoParameters("error_unconsumed_local_purchase", {"timestamp"});
        platform::logError("The store's unconsumed purchase can't be read: {}", error.what());
        return nullptr;
    }
}

bool MTXService::pendingPurchasesReceiptsExists() {
    const bool isUnconsumed =
        catalog().isLoaded() ? findUnconsumedProduct() != nullptr : !_controller->getUnconsumedPurchases().empty();
    return isUnconsumed || _controller->getSavedPurchaseData();
}

bool MTXService::processUnconsumedPurchase() {
    if (!catalog().isLoaded() || _progress)
        return false;
    if (const StoreCatalog::Product product = findUnconsumedProduct()) {
        onPurchaseStart(product);
        _controller->consumeReceiptAndPurchase(_controller->getUnconsumedPurchases());
    } else if (const auto purchase = _controller->getSavedPurchaseData()) {
        onPurchaseStart(catalog().getProductWithDevicePlatformId(purchase->productId));
        _controller->performPurchaseFromDisk();
    } else {
        return false;
    }
    _isResumed = true;
    return true;
}

} // namespace brisnel
