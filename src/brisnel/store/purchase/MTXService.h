#pragma once

#include "brisnel/common/SaveService.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/store/dialog/PurchaseDialogs.h"
#include "brisnel/store/purchase/MTXController.h"
#include "platform/context/Bus.h"
#include "platform/runtime/Wish.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Sells coins and diamonds: keeps the catalogue fresh, shows how a purchase goes, and puts into the wallet what was
/// bought. It is made when it is first needed, and lives on.
class MTXService : public Described<MTXService, Object> {
public:
    /// The catalogue can be shown. It may have changed.
    Signal<> catalogReady;

    /// Ends in catalogReady, which may come before this returns.
    void readyCatalog();
    const StoreCatalog& catalog() const { return _controller->storeCatalog(); }
    MTXController& mtxController() const { return *_controller; }
    /// Whether a sale has begun or ended since the catalogue was made, or that is too old to tell.
    bool isCatalogDue() const;

    void requestPurchase(const StoreCatalog::Product& product);
    /// None while the player waits for no purchase, such as after somebody else has closed it.
    std::shared_ptr<PurchaseInProgressDialogView> purchaseInProgressDialog() const {
        const auto dialog = _progress.lock();
        return dialog && !dialog->isClosed() ? dialog : nullptr;
    }

    /// Whether something is paid for that the player doesn't have yet, and hasn't been told of. Throws Unreadable.
    bool pendingPurchasesReceiptsExists() const { return !_controller->findWaitingPurchases().empty(); }
    /// Goes on with all that. False when there is nothing that can be read now, or when another purchase is under way.
    bool processUnconsumedPurchase();

protected:
    void onCreated() override;

private:
    void cacheProductCatalog();
    void showCatalog();
    /// An old one may lack a sale that begins now.
    bool isCatalogOld() const;
    void onCatalogUpdated(MTXController::CatalogUpdate update);
    void onPlayerLoaded();
    void followBets();

    /// The player waits for that from now on, and was promised that much.
    void openProgress(const StoreCatalog::Product& product, ProductReward promised);
    void onPurchaseEnded(const PurchaseEnd& end);
    void onCredited(const PurchaseEnd& end, bool isAwaited);
    void onPurchaseCancelledFromInProgressDialog();

    Shared<Bus> _bus;
    Shared<BasePlayerModel> _wallet;
    Shared<PlayerStatsModel> _player;
    Shared<BrisnelConfigModel> _game;
    Shared<SaveService> _saves;
    Shared<MainViewManager> _views;
    Shared<AnalyticsService> _analytics;
    std::shared_ptr<MTXController> _controller;

    /// The device's store, and a catalogue with all prices.
    std::shared_ptr<Wish> _billing;
    std::shared_ptr<Wish> _wholeCatalog;
    /// How often the device's store has left out a product since it knew all.
    int _partialAnswers = 0;
    /// Since the start of the game; 0 without any.
    double _lastCatalogTime = 0;

    std::weak_ptr<PurchaseInProgressDialogView> _progress;
    StoreCatalog::Product _wanted;
    ProductReward _promised;
};

} // namespace brisnel
