#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/store/dialog/StoreView.h"
#include "brisnel/store/hud/StoreHUD.h"

namespace brisnel {
namespace {

/// Opens the store for a player who has paid for something that hasn't arrived. The store goes on with it.
class UnfinishedPurchases : public Described<UnfinishedPurchases, Actor> {
protected:
    void onCreated() override { bus().on<PlayerAdmitted>(bound<&Wish::beginAnew>(_look.get())); }

private:
    void look() {
        const bool isAny = _store->pendingPurchasesReceiptsExists();
        _look->granted();
        if (isAny)
            _dialogs->whenFree(bound(this, [this] { bus().tell(ShowStore{}); }));
    }

    Shared<MTXService> _store;
    Shared<DialogQueue> _dialogs;
    /// The disk may not tell at once what was paid.
    const std::shared_ptr<Wish> _look = create<Wish>(bound<&UnfinishedPurchases::look>(this), 500);
};

} // namespace

void StoreSetupCommand::execute() {
    share<StoreModel>();
    share<MTXService>();
    hearViews<ShowStore>();
    start<StoreDialog>();
    mediate<StoreView, StoreMediator>();
    on<ShowPurchaseConfirmationCommand>();
    openOn<PurchaseFailedDialogView, ShowPurchaseFailed>();
    addLayoutWord<StoreButtonView>("StoreButtonComponent");
    addLayoutWord<SaleBadgeView>("SaleBadgeComponent");
    start<UnfinishedPurchases>();
}

} // namespace brisnel
