/*
 * Runs the open store: it asks the service for a catalogue, fills the chosen tab with offers, and
 * passes purchases on. _isLoaded ties this together: until a catalogue with offers has come,
 * refresh keeps asking and showLoadError may speak; afterwards errors are held back and refresh
 * waits for a sale to be due.
 */
#include "brisnel/store/dialog/StoreMediator.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace brisnel {

namespace {

/// The currencies of the tabs.
constexpr std::string_view categories[] = {CommonIdentifiers::AWARD_COINS, CommonIdentifiers::AWARD_DIAMONDS};

/// What the device's store has no price for comes last.
bool isDearer(const StoreCatalog::Product& one, const StoreCatalog::Product& other) {
    const double price = one->price.amount, otherPrice = other->price.amount;
    // A missing price is NaN, which compares false with everything and would leave the sort
    // without a valid order. So 4.99, NaN, 9.99 becomes 9.99, 4.99, NaN, and two without a price
    // keep their order.
    return std::isnan(otherPrice) ? !std::isnan(price) : price > otherPrice;
}

const char* loadErrorFor(ClientPlatform platform) {
    using Build = BuildGlobalProperties;
    if (Build::isAndroid())
        return platform == ClientPlatform::ANDROID_AMAZON ? "error_loading_amazon" : "error_loading_android";
    return Build::isIOS() ? "error_loading_ios" : "error_loading";
}

} // namespace

void StoreMediator::onRegister() {
    constexpr double timeOut = 4000, refreshInterval = 5000;
    _model->storeOpen = true;
    view().tabSelected.add(bound<&StoreMediator::onTabSelected>(this));
    view().bindEvent(StoreView::ON_BUY_ITEM_RELEASE, bound<&StoreMediator::buy>(this));
    MTXController& controller = _service->mtxController();
    controller.purchaseEnded.add(bound<&StoreMediator::onPurchaseEnded>(this));
    controller.platformBillingServiceUnavailable.add(bound<&StoreMediator::showLoadError>(this));
    // A device's store that is only coming up can't sell yet, either.
    controller.extensionConstruct.add(bound<&StoreMediator::showLoadError>(this));
    // Isn't called off when the catalogue arrives; the check of _isLoaded in showLoadError makes
    // it harmless then.
    after(timeOut, bound<&StoreMediator::showLoadError>(this));
    every(refreshInterval, bound<&StoreMediator::refresh>(this));
    // Added before readyCatalog, so that a catalogue that is ready at once isn't missed.
    _service->catalogReady.add(bound<&StoreMediator::onCatalogReady>(this));
    _service->readyCatalog();
}

void StoreMediator::onCatalogReady() {
    const auto hasOffers = [this](std::string_view category) {
        return !_service->catalog().getProductsWithMatchingTag(std::string(category)).empty();
    };
    // A catalogue without offers for either tab doesn't count as loaded, so refresh goes on
    // asking.
    if (std::ranges::none_of(categories, hasOffers))
        return;
    view().showTab();
    // The tab is shown again for each new catalogue, but unconsumed purchases are processed only
    // for the first.
    if (!std::exchange(_isLoaded, true))
        _service->processUnconsumedPurchase();
}

void StoreMediator::onTabSelected(int tab) {
    // The tab is an index into categories, 0 for coins and 1 for diamonds, and must stay within
    // them.
    auto offers = _service->catalog().getProductsWithMatchingTag(std::string(categories[tab]));
    std::ranges::stable_sort(offers, isDearer);
    view().showOffers(offers);
}

void StoreMediator::buy(const IDataEvent& event) {
    constexpr double doubleTapLock = 500;
    const double now = Clock::current().sinceStart();
    // A last time of 0 means no purchase yet. After one at 10000, a tap at 10400 is ignored and
    // one at 10500 goes through, unless the progress dialog is still there.
    if (_service->purchaseInProgressDialog() || (_lastPurchaseTime > 0 && now - _lastPurchaseTime < doubleTapLock))
        return;
    _lastPurchaseTime = now;
    _service->requestPurchase(event.get<StoreProductImpl>("product"));
    // Whoever gives up waiting has done with the store, too.
    if (const auto& progress = _service->purchaseInProgressDialog())
        progress->cancelled.add(bound<&StoreView::close>(&view()));
}

void StoreMediator::onPurchaseEnded(const PurchaseEnd& end) {
    // Told once for each award; whatever isn't coins counts as diamonds.
    for (const proto::Award& sum : end.money)
        view().onBought(sum.name == CommonIdentifiers::AWARD_COINS ? ShowStore::COINS : ShowStore::DIAMONDS);
}

/// What is offered is what the player gets, also when a sale begins or ends meanwhile.
void StoreMediator::refresh() {
    if (!_isLoaded || _service->isSaleDue())
        _service->readyCatalog();
}

void StoreMediator::showLoadError() {
    if (!_isLoaded)
        view().showLoadError(loadErrorFor(_service->mtxController().platform()));
}

} // namespace brisnel
