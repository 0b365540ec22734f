/*
 * Pairs three events that ask for an alert of the game with the dialog that opens for each.
 */
#include "brisnel/common/Features.h"
#include "brisnel/screens/dialogs/AlertDialogs.h"

namespace brisnel {

void AlertsSetupCommand::execute() {
    openOn<InGameAlertDialogView, ShowInGameAlert>();
    openOn<VersionCheckErrorDialogView, ShowVersionCheckAlert>();
    openOn<ConfirmationPopupDialogView, AskForConfirmation>();
}

} // namespace brisnel
