#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/store/ResumePurchaseCommand.h"
#include "brisnel/store/dialog/StoreDialog.h"
#include "brisnel/store/dialog/StoreMediator.h"
#include "brisnel/store/hud/StoreHUD.h"

namespace brisnel {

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
