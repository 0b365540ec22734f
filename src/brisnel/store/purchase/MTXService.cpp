/*
 * Takes the store from a catalogue request to money in the wallet. The controller's signals drive
 * it: once billing is ready the catalogue is asked for, answers are shown through showCatalog, and
 * a purchase, whether sold, refused, cancelled or left over from before, ends in onPurchaseEnded.
 * One purchase at a time has the player's attention; _wanted, _promised and the weakly held dialog
 * describe it together and are set in openProgress. A payment that nobody waits for can still end
 * here, and is credited all the same.
 */
#include "brisnel/store/purchase/MTXService.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/RideEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "proto/Reward.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <algorithm>

namespace brisnel {

void MTXService::onCreated() {
    _controller = create<MTXController>();
    _billing = create<Wish>(bound<&MTXController::initialize>(_controller.get()));
    _wholeCatalog = create<Wish>(bound<&MTXController::requestProductsCatalog>(_controller.get()));
    _controller->extensionConstruct.add(bound<&Wish::begin>(_billing.get()));
    _controller->platformBillingServiceUnavailable.add(bound<&Wish::refused>(_billing.get()));
    _controller->extensionInit.add(bound(this, [this] {
        _billing->granted();
        cacheProductCatalog();
    }));
    _controller->storeCatalogUpdated.add(bound<&MTXService::onCatalogUpdated>(this));
    _controller->purchaseEnded.add(bound<&MTXService::onPurchaseEnded>(this));
    _bus->on<GameResumed>(bound<&MTXService::cacheProductCatalog>(this));
    _bus->on<PlayerLoaded>(bound<&MTXService::onPlayerLoaded>(this));
    _bus->on<LeveledUp>(bound<&MTXService::followBets>(this));
}

// ---- The catalogue

void MTXService::cacheProductCatalog() {
    // This runs at each resume as well as when billing is ready, so a catalogue that is recent
    // enough must stop it from asking again.
    const double age = Clock::current().sinceStart() - _lastCatalogTime;
    if (_lastCatalogTime == 0 || age > MTXController::STORE_CACHE_INTERVAL_MS)
        _wholeCatalog->begin();
}

void MTXService::readyCatalog() {
    const double now = ServerTime::instance().time();
    const StoreCatalog::Products& products = catalog().allProducts();
    // Among the sales, one that is shown and due to change forces a new request. One that is due
    // to begin doesn't, as showCatalog passes the present time to the products before it
    // dispatches.
    const bool isSaleOver = std::ranges::any_of(
        products, [now](const auto& product) { return product->onSale() && product->isSaleDue(now); });
    if (!products.empty() && !isCatalogOld() && !isSaleOver) {
        showCatalog();
        return followBets();
    }
    _controller->requestProductCatalogNoRetry();
}

/// The offers change only when they are shown, so that whoever chooses one gets what is seen.
void MTXService::showCatalog() {
    for (const StoreCatalog::Product& product : catalog().allProducts())
        product->setSaleNow(ServerTime::instance().time());
    catalogReady.dispatch();
}

/// What there is can be shown while the rest is asked for.
void MTXService::onCatalogUpdated(MTXController::CatalogUpdate update) {
    using enum MTXController::CatalogUpdate;
    // What the device's store still doesn't know then, it doesn't sell.
    constexpr int enoughAnswers = 5;
    if (update == whole)
        _partialAnswers = 0;
    // The first four partial answers put the next request off, and the fifth ends the wish. A
    // failure isn't counted. Only a whole catalogue sets the counter back, so a sixth partial
    // answer in a row is enough at once.
    if (update == whole || (update == partial && ++_partialAnswers >= enoughAnswers))
        _wholeCatalog->granted();
    else
        _wholeCatalog->beginLater();
    // A failure leaves the time alone, so that the age is still that of the last catalogue that
    // came.
    if (update != failed)
        _lastCatalogTime = Clock::current().sinceStart();
    if (!catalog().allProducts().empty())
        showCatalog();
}

/// Each has a catalogue of their own.
void MTXService::onPlayerLoaded() {
    if (_lastCatalogTime > 0 || _wholeCatalog->isOpen())
        _wholeCatalog->beginAnew();
}

/// Has the offers of coins made anew after a bet has opened, as soon as the server knows of the level.
void MTXService::followBets() {
    const std::int64_t topBet = catalog().topBet();
    // A document that names no top bet gives 0, and then there is nothing to compare. Otherwise
    // the offers fit while their bet is the one for the player's level.
    if (topBet == 0 || topBet == proto::topBetAt(*_game->config(), _player->xp()->level()))
        return;
    _saves->syncSaveToServer(bound(this, [this](SaveService::Sync result) {
        if (result == SaveService::Sync::sent)
            _controller->requestProductsCatalog();
    }));
}

bool MTXService::isCatalogOld() const {
    return _lastCatalogTime == 0 ||
           Clock::current().sinceStart() - _lastCatalogTime > MTXController::STORE_UPDATE_INTERVAL_MS;
}

bool MTXService::isCatalogDue() const {
    const double now = ServerTime::instance().time();
    return isCatalogOld() || std::ranges::any_of(catalog().allProducts(), [now](const StoreCatalog::Product& product) {
               return product->isSaleDue(now);
           });
}

// ---- A purchase

void MTXService::requestPurchase(const StoreCatalog::Product& product) {
    if (purchaseInProgressDialog())
        return;
    // The dialog must be open before the controller is asked. An end that comes during the call,
    // or from the catch below, would otherwise find nobody waiting and be dropped without a
    // message.
    openProgress(product, product->terms.reward.value_or(ProductReward()));
    try {
        _controller->requestPurchaseItem(product->id, _promised.promise);
    } catch (const std::exception& error) {
        logWarn("The store can't sell: {}", error.what());
        // Without a product id this counts as the end of the purchase that the player waits for.
        onPurchaseEnded({PurchaseOutcome::refused});
    }
}

bool MTXService::processUnconsumedPurchase() try {
    if (purchaseInProgressDialog())
        return false;
    const std::vector<PurchaseSaveObject> waiting = _controller->findWaitingPurchases();
    // The first payment alone decides what the dialog is about. If the catalogue doesn't know its
    // product, none of the payments is taken up now.
    const StoreCatalog::Product first =
        waiting.empty() ? nullptr : catalog().getProductWithDevicePlatformId(waiting.front().productId);
    if (!first)
        return false;
    const std::string& promise = waiting.front().promise;
    openProgress(first, promise.empty() ? first->terms.reward.value_or(ProductReward()) : ProductReward::of(promise));
    // All are verified, though the player waits for the first. The others end as unexpected ones
    // unless they are for the same product.
    for (const PurchaseSaveObject& purchase : waiting)
        _controller->verify(purchase);
    return true;
} catch (const files::Unreadable& error) {
    logWarn("What was paid waits until the store opens again: {}", error.what());
    return false;
}

void MTXService::openProgress(const StoreCatalog::Product& product, ProductReward promised) {
    _wanted = product;
    _promised = std::move(promised);
    const auto dialog = create<PurchaseInProgressDialogView>();
    dialog->cancelled.add(bound<&MTXService::onPurchaseCancelledFromInProgressDialog>(this));
    _progress = dialog;
    _views->dialogManager().openDialogInFront(dialog);
}

void MTXService::onPurchaseCancelledFromInProgressDialog() {
    _analytics->submitEventWithAutoParameters("error_purchase_cancel_button_pressed", {"timestamp"});
    // Once the payment is being verified, cancelling can't undo it. The outcome is then waiting,
    // which also keeps onPurchaseEnded from taking up the same payment again.
    const bool isPaid = _controller->isVerifying(*_wanted->platformProductId);
    onPurchaseEnded({isPaid ? PurchaseOutcome::waiting : PurchaseOutcome::cancelled});
}

void MTXService::onPurchaseEnded(const PurchaseEnd& end) {
    const auto progress = purchaseInProgressDialog();
    const bool isAwaited = progress && (end.productId.empty() || end.productId == _wanted->platformProductId);
    // Closing comes first, because processUnconsumedPurchase does nothing while a dialog is open.
    if (isAwaited)
        progress->close();
    if (isCredited(end.outcome))
        return onCredited(end, isAwaited);
    if (!isAwaited)
        return;
    // The store may refuse to sell what was paid for before and hasn't arrived. Then the player gets that.
    if (end.outcome != PurchaseOutcome::waiting && processUnconsumedPurchase())
        return;
    if (end.outcome == PurchaseOutcome::refused)
        return _bus->tell(ShowPurchaseFailed{});
    _bus->tell(
        ShowPurchaseConfirmation{.outcome = end.outcome, .currency = _promised.currency, .amount = _promised.amount});
}

void MTXService::onCredited(const PurchaseEnd& end, bool isAwaited) {
    // With creditedBefore the wallet from the server already contains the money, and adding it
    // here would count it twice.
    if (end.outcome == PurchaseOutcome::credited)
        for (const proto::Award& sum : end.money)
            _wallet->credit(sum);
    const StoreCatalog::Product product = catalog().getProductWithDevicePlatformId(end.productId);
    if (!product)
        return;
    // The confirmation names the first sum, while all of them were credited above. There has to be
    // one, which VerifyReceipt::check sees to by throwing on an answer without money.
    const proto::Award& sum = end.money.front();
    _bus->tell(TriggerRide{TriggerRide::PURCHASE, product->id});
    _bus->tell(ShowPurchaseConfirmation{.outcome = end.outcome,
                                        .currency = sum.name,
                                        .amount = amountOf(sum) / proto::unitOf(sum.name),
                                        .icon = product->terms.icon,
                                        .isUnexpected = !isAwaited});
    const PaidPurchase paid{product->id, product->price.amount, product->price.currency};
    _bus->tell(TrackPurchaseByMobileAppTracker{paid});
    _bus->tell(TrackPurchaseByFiksu{paid});
}

} // namespace brisnel
