/*
 * Wires the timed bonus into the game at set-up: one shared model, a layout word for its button,
 * mediators for button and dialog, and the commands that collect and offer.
 */
#include "brisnel/common/Features.h"
#include "brisnel/timedbonus/CollectionsHudButtonView.h"
#include "brisnel/timedbonus/HurryUpDialogView.h"
#include "brisnel/timedbonus/TimedBonusCommands.h"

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
