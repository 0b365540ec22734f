#include "brisnel/store/purchase/MTXService.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/RideEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace brisnel {

using platform::bound;
using platform::create;
namespace {

/// What the server has credited, as the catalogue counts it; none for what doesn't belong into the wallet.
std::optional<ProductReward> moneyIn(const proto::Reward& reward) {
    const proto::WalletReward& money = *reward.walletReward;
    if (money.currencyType == "COINS")
        return ProductReward{std::string(CommonIdentifiers::AWARD_COINS), money.amount / 100.};
    if (money.currencyType == "DIAMONDS")
        return ProductReward{std::string(CommonIdentifiers::AWARD_DIAMONDS), static_cast<double>(money.amount)};
    return {};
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
    _bus->on<sorbel::GameResumed>(bound<&MTXService::cacheProductCatalog>(this));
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
    const bool isSaleOver = std::ranges::any_of(
        products, [now](const auto& product) { return product->onSale() && product->isSaleDue(now); });
    // Also for when the server can't be reached.
    for (const StoreCatalog::Product& product : products)
        product->setSaleNow(now);
    if (!products.empty() && age <= MTXController::STORE_UPDATE_INTERVAL_MS && !isSaleOver)
        return catalogReady.dispatch();
    _isCatalogRequested = true;
    _controller->requestProductCatalogNoRetry();
}

void MTXService::onCatalogUpdated() {
    _isCatalogRequested = false;
    _lastCatalogTime = platform::Clock::current().sinceStart();
    catalogReady.dispatch();
}

bool MTXService::isSaleDue() const {
    const double now = sorbel::ServerTime::instance().time();
    return std::ranges::any_of(catalog().allProducts(),
                               [now](const StoreCatalog::Product& product) { return product->isSaleDue(now); });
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

/// What else the store has comes next, so that nobody buys while it still has what another player has paid for.
void MTXService::onStoreLeft() {
    onPurchaseEnd();
    if (findUnconsumedProduct())
        processUnconsumedPurchase();
}

void MTXService::onPurchaseComplete(const PurchaseSaveObject& purchase, const proto::RewardList& rewards) {
    onPurchaseEnd();
    const StoreCatalog::Product product = catalog().getProductWithDevicePlatformId(purchase.productId);
    // A wallet that was loaded since has it already. Then nobody tells how much it was.
    std::string bought = product && product->terms.reward ? _texts->getText(product->terms.reward->currency) : "";
    for (const proto::Reward& reward : rewards.rewards)
        if (const auto money = moneyIn(reward)) {
            _wallet->credit({.name = money->currency, .value = std::to_string(reward.walletReward->amount)});
            bought = getPurchaseText(*money);
        }
    if (!product || bought.empty())
        return;
    _bus->tell(TriggerRide{TriggerRide::PURCHASE, product->id});
    _bus->tell(ShowPurchaseConfirmation{.item = bought});
    const PaidPurchase paid{product->id, product->price.amount, product->price.currency};
    _bus->tell(TrackPurchaseByMobileAppTracker{paid});
    _bus->tell(TrackPurchaseByFiksu{paid});
    processUnconsumedPurchase();
}

void MTXService::onPurchaseFailed(const std::string& message) {
    platform::logWarn("A purchase has failed: {}", message);
    onPurchaseEnd();
    // The store may refuse a purchase because an earlier one of the same product still waits.
    const bool isEarlierOneResumed = !_isResumed && findUnconsumedProduct() && processUnconsumedPurchase();
    if (!isEarlierOneResumed)
        _bus->tell(ShowPurchaseFailed{});
}

void MTXService::onPurchaseCancelled() {
    if (!_progress)
        return platform::logWarn("onPurchaseCancelled called with no purchase in progress.");
    onPurchaseEnd();
    _bus->tell(ShowPurchaseConfirmation{.item = getPurchaseText(_wanted->terms.reward.value_or(ProductReward())),
                                        .isCancelled = true});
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
