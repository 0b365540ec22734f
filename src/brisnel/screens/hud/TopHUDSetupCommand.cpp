/*
 * Starts the switch apart from the view, so that it hears screens before there is a bar.
 */
#include "brisnel/common/Features.h"
#include "brisnel/screens/hud/TopHUDView.h"

namespace brisnel {

void TopHUDSetupCommand::execute() {
    share<TopHUDHolds>();
    start<TopHUDSwitch>();
    on<ToggleGlobalHUDCommand>();
    mediate<TopHUDView, TopHUDMediator>();
}

} // namespace brisnel
