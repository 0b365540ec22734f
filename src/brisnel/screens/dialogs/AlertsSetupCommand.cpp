#include "brisnel/screens/dialogs/AlertsSetupCommand.h"

#include "brisnel/screens/dialogs/AlertDialogs.h"

namespace brisnel {

void AlertsSetupCommand::execute() {
    openOn<InGameAlertDialogView, BrisnelDialogEvent>(BrisnelDialogEvent::IN_GAME_ALERT);
    openOn<VersionCheckErrorDialogView, BrisnelDialogEvent>(BrisnelDialogEvent::VERSION_CHECK_ALERT);
    openOn<ConfirmationPopupDialogView, BrisnelDialogEvent>(BrisnelDialogEvent::CONFIRMATION);
}

} // namespace brisnel
