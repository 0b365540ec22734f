#include "brisnel/common/Features.h"
#include "brisnel/timedbonus/CollectCollectionsCommand.h"
#include "brisnel/timedbonus/CollectionsHudButtonMediator.h"
#include "brisnel/timedbonus/HurryUpDialogView.h"
#include "brisnel/timedbonus/OfferCoinsCommand.h"

namespace brisnel {

void TimedBonusSetupCommand::execute() {
    share<CollectionsModel>();
    addLayoutWord<CollectionsHudButtonView>("TimedBonusButtonComponent");
    mediate<CollectionsHudButtonView, CollectionsHudButtonMediator>();
    on<CollectCollectionsCommand>();
    on<OfferCoinsCommand>();
    openOn<HurryUpDialogView, OpenHurryUpDialog>();
    mediate<HurryUpDialogView, HurryUpMediator>();
}

} // namespace brisnel
