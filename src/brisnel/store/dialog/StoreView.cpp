#include "brisnel/store/dialog/StoreView.h"

#include <algorithm>

namespace brisnel {

void StoreItemView::onInitialize() {
    Described::onInitialize();
    showProduct();
}

void StoreItemView::update(std::shared_ptr<StoreProductImpl> product) {
    _product = std::move(product);
    if (isInitialized())
        showProduct();
}

void StoreItemView::showProduct() {
    setReleaseEvent(StoreView::ON_BUY_ITEM_RELEASE, record({{"product", _product}}));
    const StoreProductImpl::Terms& terms = _product->terms;
    _amount->setTextWithNumber(terms.reward->amount);
    _price->setTextLocalizationEnabled(false);
    _price->setText(_product->price.formatted);
    if (!terms.icon.empty())
        _icon->setAsset("store", "_Components_" + terms.icon);

    const bool isMore = terms.percentageFree > 0;
    _componentDiscount->setVisible(isMore);
    _labelOffer->setVisible(isMore);
    _labelOffer->setTextParameters(record({{"amount", _texts->getTextForInt(terms.percentageFree)}}));
    _componentArrow->setVisible(!terms.highlight.empty());
    _highlight->setVisible(!terms.highlight.empty());
    _highlight->setText(terms.highlight);
}

void StoreView::onInitialize() {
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
    showReason();
}

void StoreView::choose(const ShowStore& wish) {
    _tab = wish.tab == ShowStore::DIAMONDS ? ShowStore::DIAMONDS : ShowStore::COINS;
    _missing = wish.isShort ? _tab : nothing;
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
    tabSelected.dispatch(_tab);
}

void StoreView::onBought(int tab) {
    if (tab == _missing)
        _txtReason->setVisible(false);
}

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

} // namespace brisnel
