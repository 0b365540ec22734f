#include "brisnel/slots/freespins/FreeSpinSetupCommand.h"

#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "brisnel/slots/freespins/FreeSpinModeLoader.h"
#include "brisnel/slots/freespins/FreeSpinModeMediator.h"
#include "brisnel/slots/freespins/VariableFreeSpinIntroPopup.h"

namespace brisnel {

void FreeSpinSetupCommand::execute() {
    on<FreeSpinTransitionCommand, BonusModeTransitionEvent>(BonusModeTransitionEvent::TRIGGER_FREESPIN_EVENT);
    on<FreeSpinTransitionBackCommand, sorbel::IDataEvent>(FreeSpinTransitionBackCommand::TYPE);
    nameClasses<FreeSpinModeView, FreeSpinModeLoader>();
    mediate<FreeSpinModeView, FreeSpinModeMediator>();
    mediate<VariableFreeSpinIntroPopup, VariableFreeSpinIntroMediator>();
}

} // namespace brisnel
