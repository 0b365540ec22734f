#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Leads home after the player has signed in with another account, or out of it, as soon as that account's player is
/// there. Whoever changes the account runs it.
class GoHomeAfterAuthorizationIsCompleteCommand : public Described<GoHomeAfterAuthorizationIsCompleteCommand, Command> {
public:
    void execute() override;

private:
    Shared<AuthService> _session;
    Shared<MainViewManager> _views;
};

} // namespace brisnel
