/*
 * Registers what the slot machines need: the shared models and evaluator, the screen and loader
 * classes by name, and the words that stand in layouts for the views of reels, highlights, machine
 * friends and visiting mascots.
 */
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/Features.h"
#include "brisnel/slots/machine/MachineGuests.h"
#include "brisnel/slots/machine/MachineModeLoader.h"
#include "brisnel/slots/machine/MachineModeView.h"

namespace brisnel {

void MachineSetupCommand::execute() {
    share<RideModel>();
    share<MachineModeEvaluator>();
    share<MachineModeModel>();
    nameClasses<MachineModeView, BasicSlotModeView, MachineModeLoader>();
    addLayoutWord<ReelView>(std::string(CommonIdentifiers::COMPONENT_REEL));
    addLayoutWord<HighlightView>(std::string(CommonIdentifiers::COMPONENT_HIGHLIGHT));
    addLayoutWord<MachineFriendView>("MachineFriendComponent");
    addLayoutWord<VisitingMascotView>("VisitingMascotComponent");
}

} // namespace brisnel
