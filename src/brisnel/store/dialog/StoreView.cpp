/*
 * Draws the store and connects it with the purchase service. The mediator subscribes first and
 * then asks for the catalogue; once either currency has offers, showTab ends the loading and
 * dispatches tabSelected, which the mediator answers with the filtered and sorted offers of that
 * tab. The same round runs again for a later catalogue. A tap on an item sends its product to buy,
 * and the money of an ended purchase comes back through onBought.
 */
#include "brisnel/store/dialog/StoreView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "platform/display/TextField.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/FontsManager.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

namespace brisnel {
namespace {

/// The currencies of the tabs.
constexpr std::string_view categories[] = {CommonIdentifiers::AWARD_COINS, CommonIdentifiers::AWARD_DIAMONDS};

/// What the device's store has no price for comes last.
bool isDearer(const StoreCatalog::Product& one, const StoreCatalog::Product& other) {
    const double price = one->price.amount, otherPrice = other->price.amount;
    // NaN compares as false with everything, which would break the strict order that sorting
    // needs, so it is handled apart: 4.99 against NaN gives true, NaN against 4.99 gives false,
    // and two NaNs count as equal.
    return std::isnan(otherPrice) ? !std::isnan(price) : price > otherPrice;
}

std::shared_ptr<AssetReference> pictureOf(const StoreProductImpl& product) {
    return create<AssetReference>("store", "_Components_" + product.terms.icon);
}

/// The server may have offers that are newer than this game.
bool canBeShown(const StoreCatalog::Product& product) {
    return product->terms.icon.empty() || Shared<VitrelDisplayObjectBuilder>()->has(*pictureOf(*product));
}

const char* loadErrorFor(ClientPlatform platform) {
    using Build = BuildGlobalProperties;
    // An Android build whose platform is still none gets the general Android text.
    if (Build::isAndroid())
        return platform == ClientPlatform::ANDROID_AMAZON ? "error_loading_amazon" : "error_loading_android";
    return Build::isIOS() ? "error_loading_ios" : "error_loading";
}

} // namespace

void StoreItemView::onInitialize() {
    showProduct();
}

void StoreItemView::update(std::shared_ptr<StoreProductImpl> product) {
    _product = std::move(product);
    // Before initialising, the product is only stored; onInitialize shows it then.
    if (isInitialized())
        showProduct();
}

void StoreItemView::showProduct() {
    // The event carries the product, so it is set anew on each update; otherwise a tap would buy
    // the offer as it was before.
    setReleaseEvent(StoreView::ON_BUY_ITEM_RELEASE, record({{"product", _product}}));
    const StoreProductImpl::Terms& terms = _product->terms;
    _amount->setTextWithNumber(terms.reward->amount);
    auto price = std::dynamic_pointer_cast<ITextDisplayElement>(_price);
    if (!price)
        price = _price->getChildElementByClass<ITextDisplayElement>();
    price->setTextLocalizationEnabled(false);
    // Our titles lack the signs of some currencies.
    if (!FontsManager::current()->canWrite(_product->price.formatted, "title"))
        price->setFontName(TextField::builtInFont);
    price->setText(_product->price.formatted);
    if (!terms.icon.empty())
        _icon->setAssetByReference(pictureOf(*_product));

    const bool isMore = terms.percentageFree > 0;
    _componentDiscount->setVisible(isMore);
    _labelOffer->setVisible(isMore);
    _labelOffer->setTextParameters(record({{"amount", _texts->getTextForInt(terms.percentageFree)}}));
    _componentArrow->setVisible(!terms.highlight.empty());
    _highlight->setVisible(!terms.highlight.empty());
    _highlight->setText(terms.highlight);
}

void StoreView::onInitialize() {
    // The layout may lack this grid. Both members then name the same one, so showOffers needs no
    // null check.
    if (!_anchorFewOffers)
        _anchorFewOffers = _anchorOffer;
    _btnClose->clicked.add(bound<&StoreView::close>(this));
    _btnClose->setDisableOnClick(true);
    for (const auto& tab : {_btnCoins, _btnDiamonds}) {
        _tabs->addRadioButton(tab);
        tab->setEnabled(false);
    }
    _tabs->signalSelected.add(bound(this, [this](int tab) {
        _tab = tab;
        tabSelected.dispatch(tab);
    }));
    // The constructor's choose has set _missing before there was an element to show it.
    showReason();
}

void StoreView::choose(const ShowStore& wish) {
    _tab = wish.tab == ShowStore::DIAMONDS ? ShowStore::DIAMONDS : ShowStore::COINS;
    _missing = wish.isShort ? _tab : nothing;
    // The constructor comes through here without elements; the tab kept above is used by showTab
    // later.
    if (!_isLoaded)
        return;
    showReason();
    showTab();
}

void StoreView::showReason() {
    _txtReason->setVisible(_missing != nothing);
    if (_missing == nothing)
        return;
    _txtReason->setText(_missing == ShowStore::DIAMONDS ? "store_no_diamonds" : "store_no_coins");
    elementAsContainer()->playDisplayState("short");
}

void StoreView::showTab() {
    _isLoaded = true;
    _txtLoading->setVisible(false);
    for (const auto& tab : _tabs->radioButtons())
        tab->setEnabled(true);
    _tabs->setSelectedButton(_tab);
    // Dispatched even if the tab was selected already, so that a new catalogue reaches the open
    // list.
    tabSelected.dispatch(_tab);
}

void StoreView::onBought(int tab) {
    // With diamonds missing, bought coins leave the reason in place; with nothing missing, -1
    // matches no tab.
    if (tab != _missing)
        return;
    _missing = nothing;
    showReason();
}

// Items are named after their product's id, so the same ids in the same order keep their items and
// only get new contents. One offer more, less or moved rebuilds the whole list.
void StoreView::showOffers(const std::vector<std::shared_ptr<StoreProductImpl>>& products) {
    // The player may be touching one of them.
    if (std::ranges::equal(_items, products, [](auto& item, auto& product) { return item->name() == product->id; })) {
        for (std::size_t i = 0; i < products.size(); ++i)
            _items[i]->update(products[i]);
        return;
    }
    constexpr std::size_t many = 6;
    _items.clear();
    for (const auto& list : {_anchorOffer, _anchorFewOffers})
        list->removeAllEntries(UIGridView::Removed::dispose);
    // A few take the same height.
    const auto& list = products.size() < many ? _anchorFewOffers : _anchorOffer;
    for (const auto& product : products)
        list->addEntry(_items.emplace_back(create<StoreItemView>(product)));
}

void StoreView::showLoadError(const char* text) {
    _txtLoading->setText(text);
}

// ---- The mediator

void StoreMediator::onRegister() {
    constexpr double timeOut = 4000, refreshInterval = 5000;
    view().tabSelected.add(bound<&StoreMediator::onTabSelected>(this));
    view().bindEvent(StoreView::ON_BUY_ITEM_RELEASE, bound<&StoreMediator::buy>(this));
    MTXController& controller = _service->mtxController();
    controller.purchaseEnded.add(bound<&StoreMediator::onPurchaseEnded>(this));
    controller.platformBillingServiceUnavailable.add(bound<&StoreMediator::showLoadError>(this));
    // A device's store that is only coming up can't sell yet, either.
    controller.extensionConstruct.add(bound<&StoreMediator::showLoadError>(this));
    // Does nothing if the offers are there by then, as showLoadError checks for that.
    after(timeOut, bound<&StoreMediator::showLoadError>(this));
    every(refreshInterval, bound<&StoreMediator::refresh>(this));
    // Connected before readyCatalog, so that an answer within that call isn't missed.
    _service->catalogReady.add(bound<&StoreMediator::onCatalogReady>(this));
    _service->readyCatalog();
}

void StoreMediator::onCatalogReady() {
    const auto hasOffers = [this](std::string_view category) {
        return !_service->catalog().getProductsWithMatchingTag(std::string(category)).empty();
    };
    if (std::ranges::none_of(categories, hasOffers))
        return;
    view().showTab();
    // exchange returns the old value, which is false only the first time, so unconsumed purchases
    // are taken up once for this mediator.
    if (!std::exchange(_isLoaded, true))
        _service->processUnconsumedPurchase();
}

void StoreMediator::onTabSelected(int tab) {
    auto offers = _service->catalog().getProductsWithMatchingTag(std::string(categories[tab]));
    std::erase_if(offers, std::not_fn(canBeShown));
    // Stable, so that offers of the same price keep the catalogue's order and showOffers, which
    // compares by position, finds its list unchanged.
    std::ranges::stable_sort(offers, isDearer);
    view().showOffers(offers);
}

void StoreMediator::buy(const IDataEvent& event) {
    constexpr double doubleTapLock = 500;
    const double now = Clock::current().sinceStart();
    // A tap 300 after the last accepted one is ignored, one 500 after it goes through. Ignored
    // taps don't move _lastPurchaseTime, so they don't lengthen the lock.
    if (_service->purchaseInProgressDialog() || (_lastPurchaseTime > 0 && now - _lastPurchaseTime < doubleTapLock))
        return;
    _lastPurchaseTime = now;
    _service->requestPurchase(event.get<StoreProductImpl>("product"));
    // Whoever gives up waiting has done with the store, too.
    if (const auto& progress = _service->purchaseInProgressDialog())
        progress->cancelled.add(bound<&StoreView::close>(&view()));
}

void StoreMediator::onPurchaseEnded(const PurchaseEnd& end) {
    for (const proto::Award& sum : end.money)
        view().onBought(sum.name == CommonIdentifiers::AWARD_COINS ? ShowStore::COINS : ShowStore::DIAMONDS);
}

/// What is offered is what the player gets, also when a sale begins or ends meanwhile.
void StoreMediator::refresh() {
    // Until the first offers are shown this asks each time, later only when the service calls the
    // catalogue due.
    if (!_isLoaded || _service->isCatalogDue())
        _service->readyCatalog();
}

void StoreMediator::showLoadError() {
    if (!_isLoaded)
        view().showLoadError(loadErrorFor(_service->mtxController().platform()));
}

} // namespace brisnel
