#include "brisnel/store/dialog/StoreView.h"

using platform::bound;
using platform::create;
using platform::record;

namespace brisnel {

void StoreItemView::onInitialize() {
    Described::onInitialize();
    setReleaseEvent(StoreView::ON_BUY_ITEM_RELEASE, record({{"product", _product}}));
    const StoreProductImpl::Terms& terms = _product->terms;
    _amount->setTextWithNumber(terms.reward->amount);
    _price->setTextLocalizationEnabled(false);
    _price->setText(_product->price.formatted);
    if (!terms.icon.empty())
        _icon->setAsset("store", "_Components_" + terms.icon);

    const bool isMore = terms.percentageFree > 0;
    _discountBadge->setVisible(isMore);
    _discount->setVisible(isMore);
    _discount->setTextParameters(record({{"amount", _texts->getTextForInt(terms.percentageFree)}}));
    _highlightBadge->setVisible(!terms.highlight.empty());
    _highlight->setVisible(!terms.highlight.empty());
    _highlight->setText(terms.highlight);
}

void StoreView::onInitialize() {
    _closeButton->clicked.add(bound<&StoreView::close>(this));
    _closeButton->setDisableOnClick(true);
    for (const auto& tab : {_coinsTab, _diamondsTab}) {
        _tabs->addRadioButton(tab);
        tab->setEnabled(false);
    }
    _tabs->signalSelected.add(bound(this, [this](int tab) { tabSelected.dispatch(tab); }));
    if (!_isPlayerShort)
        return;
    _reason->setText(_firstTab == ShowStore::DIAMONDS ? "store_no_diamonds" : "store_no_coins");
    elementAsContainer()->playDisplayState("short");
}

void StoreView::showFirstTab() {
    _loadingText->setVisible(false);
    for (const auto& tab : _tabs->radioButtons())
        tab->setEnabled(true);
    _tabs->setSelectedButton(_firstTab);
    tabSelected.dispatch(_firstTab);
}

void StoreView::showOffers(const std::vector<std::shared_ptr<StoreProductImpl>>& products) {
    _offers->removeAllEntries(sorbel::UIGridView::Removed::dispose);
    for (const auto& product : products)
        _offers->addEntry(create<StoreItemView>(product));
}

void StoreView::showLoadError(const char* text) {
    _loadingText->setText(text);
}

void StoreView::close() {
    elementAsContainer()->playDisplayState("outro", bound(this, [this] { Described::close(); }));
}

} // namespace brisnel
