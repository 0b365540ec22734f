#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/store/dialog/StoreView.h"
#include "brisnel/store/hud/StoreHUD.h"

namespace brisnel {
namespace {

/// Opens the store for a player who has paid for something that hasn't arrived. The store goes on with it.
class ResumePurchaseCommand : public Described<ResumePurchaseCommand, Command> {
public:
    void execute() override {
        if (Shared<MTXService>()->pendingPurchasesReceiptsExists())
            Shared<DialogQueue>()->whenFree(bound(&bus(), [&bus = bus()] { bus.tell(ShowStore{}); }));
    }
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
    on<ResumePurchaseCommand, PlayerAdmitted>();
}

} // namespace brisnel
