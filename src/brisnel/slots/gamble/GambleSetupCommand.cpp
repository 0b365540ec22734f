/*
 * Registers the two gamble commands and pairs the gamble view with the mediator that plays it.
 */
#include "brisnel/common/Features.h"
#include "brisnel/slots/gamble/GambleCommands.h"
#include "brisnel/slots/gamble/GambleView.h"

namespace brisnel {

void GambleSetupCommand::execute() {
    on<LoadGambleModeCommand>();
    on<SendGambleChangeCommand>();
    mediate<GambleView, GambleMediator>();
}

} // namespace brisnel
