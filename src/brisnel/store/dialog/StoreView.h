#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/StoreModel.h"
#include "brisnel/store/purchase/MTXService.h"
#include "brisnel/store/purchase/StoreProductImpl.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// An offer of the store, as a button.
class StoreItemView : public Described<StoreItemView, UIButton> {
public:
    explicit StoreItemView(std::shared_ptr<StoreProductImpl> product)
        : Described(nullptr), _product(std::move(product)) {
        setName(_product->id);
    }

    /// The offer as it is now.
    void update(std::shared_ptr<StoreProductImpl> product);

    static void describe(Description<StoreItemView>& item) {
        item.asset("element", {"store", "ComponentOffer"})
            .asset<&StoreItemView::_amount>({.name = "labelAmt"})
            .asset<&StoreItemView::_price>({.name = "btnAmt"})
            .asset<&StoreItemView::_icon>({.name = "anchorCurrency"})
            .assets<&StoreItemView::_componentDiscount, &StoreItemView::_labelOffer, &StoreItemView::_componentArrow>()
            .asset<&StoreItemView::_highlight>({.name = "labelText"});
    }

protected:
    void onInitialize() override;

private:
    void showProduct();

    std::shared_ptr<StoreProductImpl> _product;
    Shared<TextLocalizer> _texts;
    std::shared_ptr<ITextDisplayElement> _amount;
    /// A text, or a button with one.
    std::shared_ptr<IDisplayElement> _price;
    std::shared_ptr<AnchorView> _icon;
    std::shared_ptr<IDisplayElement> _componentDiscount;
    std::shared_ptr<ITextDisplayElement> _labelOffer;
    std::shared_ptr<IDisplayElement> _componentArrow;
    std::shared_ptr<ITextDisplayElement> _highlight;
};

/// Where coins and diamonds are bought. It shows that it is loading until it is given something to show.
class StoreView : public Described<StoreView, UIDialogView> {
public:
    static inline const EventType ON_BUY_ITEM_RELEASE = "onBuyItemRelease";

    explicit StoreView(const ShowStore& wish) : Described(nullptr, "StoreView") { choose(wish); }

    static void describe(Description<StoreView>& store) {
        store.asset("element", {"store", "PositionStore"})
            .assets<&StoreView::_btnClose, &StoreView::_anchorOffer, &StoreView::_btnCoins, &StoreView::_btnDiamonds,
                    &StoreView::_txtLoading>()
            .asset<&StoreView::_anchorFewOffers>({.isOptional = true})
            .extras<&StoreView::_txtReason>();
    }

    /// The player has chosen a tab, whose offers are to be shown.
    Signal<int> tabSelected;

    /// Goes to a tab, also while the store is loading.
    void choose(const ShowStore& wish);
    /// There are offers. Ends the loading, or shows the chosen tab anew.
    void showTab();
    void showOffers(const std::vector<std::shared_ptr<StoreProductImpl>>& products);
    void showLoadError(const char* text);
    /// The player has got what a tab sells, and so may not be short of it any more.
    void onBought(int tab);

protected:
    void onInitialize() override;

private:
    void showReason();

    static constexpr int nothing = -1;
    int _tab = ShowStore::COINS;
    /// The tab that sells what the player is short of.
    int _missing = nothing;
    bool _isLoaded = false;
    TopHUDHold _hudHold;
    std::shared_ptr<UIRadioGridManager> _tabs = create<UIRadioGridManager>();
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIGridView> _anchorOffer;
    std::shared_ptr<UIGridView> _anchorFewOffers;
    std::vector<std::shared_ptr<StoreItemView>> _items;
    std::shared_ptr<UITabButton> _btnCoins;
    std::shared_ptr<UITabButton> _btnDiamonds;
    std::shared_ptr<ITextDisplayElement> _txtLoading;
    std::shared_ptr<ITextDisplayElement> _txtReason;
};

/// Lists in the store what the catalogue has, and sells it.
class StoreMediator : public Described<StoreMediator, ViewMediator<StoreView>> {
public:
    void onRegister() override;

private:
    void onCatalogReady();
    void onTabSelected(int tab);
    void buy(const IDataEvent& event);
    void onPurchaseEnded(const PurchaseEnd& end);
    void refresh();
    void showLoadError();

    Shared<MTXService> _service;
    bool _isLoaded = false;
    double _lastPurchaseTime = 0;
};

/// Opens the store for whoever asks. There is one at most: another wish only changes its tab.
class StoreDialog : public Described<StoreDialog, Object> {
protected:
    void onCreated() override { _bus->on(bound<&StoreDialog::show>(this)); }

private:
    void show(const ShowStore& wish) {
        if (const auto store = _open.lock())
            return store->choose(wish);
        const auto store = create<StoreView>(wish);
        store->bindEvent(UIViewEvents::DIALOG_CLOSING, bound(this, [this] { _open.reset(); }));
        _open = store;
        _model->store = store;
        _views->dialogManager().openDialogInFront(store);
    }

    Shared<Bus> _bus;
    Shared<MainViewManager> _views;
    Shared<StoreModel> _model;
    std::weak_ptr<StoreView> _open;
};

} // namespace brisnel
