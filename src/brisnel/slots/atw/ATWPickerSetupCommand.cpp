/*
 * Connects the screen of pick-a-prize with its loader and mediator, and registers the command that
 * leads into it.
 */
#include "brisnel/common/Features.h"
#include "brisnel/slots/atw/ATWPickerMediator.h"
#include "brisnel/slots/atw/ATWPickerTransition.h"

namespace brisnel {

void ATWPickerSetupCommand::execute() {
    nameClasses<ATWPickerView, ATWPickerLoader>();
    mediate<ATWPickerView, ATWPickerMediator>();
    on<ATWPickerTransitionCommand>();
}

} // namespace brisnel
