/*
 * Wires up the login feature: starts the flows, binds the result commands to their events and
 * names the dialog that opens on each offer or error. The success dialogs aren't bound here,
 * because LoginSucceededCommand opens them itself.
 */
#include "brisnel/account/AccountSwitch.h"
#include "brisnel/account/LoginButtonView.h"
#include "brisnel/account/LoginDialogs.h"
#include "brisnel/account/LoginFlow.h"
#include "brisnel/account/LoginResultCommands.h"
#include "brisnel/account/SignInAgain.h"
#include "brisnel/common/Features.h"

namespace brisnel {

void LoginSetupCommand::execute() {
    share<FacebookConnection>();
    start<LoginFlow>();
    start<AccountSwitch>();
    start<SignInAgain>();
    on<LoginSucceededCommand>();
    on<LoginFailedCommand>();

    hearViews<OfferLogin>();
    openOn<LoginStartDialogView, OfferLogin>();
    openOn<LoginErrorDialogView, ShowLoginError>();
    openOn<LoginReplaceDataDialogView, OfferToReplaceAccount>();

    addLayoutWord<LoginButtonView>("LoginButtonComponent");
    mediate<LoginButtonView, LoginButtonMediator>();
}

} // namespace brisnel
