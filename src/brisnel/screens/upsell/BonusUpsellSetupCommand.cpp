/*
 * Opens the offer of another try when OfferBonusRetry is sent, and gives it its mediator.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/BonusUpsellEvents.h"
#include "brisnel/screens/upsell/BonusUpsellView.h"

namespace brisnel {

void BonusUpsellSetupCommand::execute() {
    mediate<BonusUpsellView, BonusUpsellMediator>();
    openOn<BonusUpsellView, OfferBonusRetry>();
}

} // namespace brisnel
