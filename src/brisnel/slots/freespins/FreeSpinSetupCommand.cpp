/*
 * Registers the commands that lead into free spins, back out and to the results, names the view
 * and loader classes, and pairs the free spin screen and the dice dialog with their mediators.
 */
#include "brisnel/common/Features.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "brisnel/slots/freespins/FreeSpinModeLoader.h"
#include "brisnel/slots/freespins/FreeSpinModeMediator.h"
#include "brisnel/slots/freespins/VariableFreeSpinIntroPopup.h"

namespace brisnel {

void FreeSpinSetupCommand::execute() {
    on<FreeSpinTransitionCommand>();
    on<FreeSpinTransitionBackCommand>();
    on<ShowFreeSpinResultsCommand>();
    nameClasses<FreeSpinModeView, FreeSpinModeLoader>();
    mediate<FreeSpinModeView, FreeSpinModeMediator>();
    mediate<VariableFreeSpinIntroPopup, VariableFreeSpinIntroMediator>();
}

} // namespace brisnel
