/*
 * Ties the store's view to the purchase service: a ready catalogue leads to tabs and offers, and a
 * tap on an offer to a purchase request.
 */
#pragma once

#include "brisnel/common/model/StoreModel.h"
#include "brisnel/store/dialog/StoreView.h"
#include "brisnel/store/purchase/MTXService.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Lists in the store what the catalogue has, and sells it.
class StoreMediator : public Described<StoreMediator, ViewMediator<StoreView>> {
public:
    void onRegister() override;
    void onRemove() override { _model->storeOpen = false; }

private:
    void onCatalogReady();
    void onTabSelected(int tab);
    void buy(const IDataEvent& event);
    void onPurchaseEnded(const PurchaseEnd& end);
    void refresh();
    void showLoadError();

    Shared<MTXService> _service;
    Shared<StoreModel> _model;
    bool _isLoaded = false;
    // Start of the last purchase that buy let through; 0 until there was one.
    double _lastPurchaseTime = 0;
};

} // namespace brisnel
