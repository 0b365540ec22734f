#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The one way home when the player changes, or may have: leaves the screen, and comes home with the player who is
/// there then. Whoever signs in or out runs it, and the player who is loaded anew comes this way, too.
class GoHomeAfterAuthorizationIsCompleteCommand : public Described<GoHomeAfterAuthorizationIsCompleteCommand, Command> {
public:
    void execute() override;

private:
    Shared<AuthService> _session;
    Shared<ScreenNavigationContext> _screens;
};

} // namespace brisnel
