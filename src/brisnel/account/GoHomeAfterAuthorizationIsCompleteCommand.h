#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Leads home after the player has signed in with another account, or out of it, as soon as that account's player is
/// there. Whoever changes the account runs it.
class GoHomeAfterAuthorizationIsCompleteCommand
    : public platform::Described<GoHomeAfterAuthorizationIsCompleteCommand, platform::Command> {
public:
    void execute() override;

private:
    void tellOfPlayer();

    platform::Shared<AuthService> _session;
    platform::Shared<sorbel::MainViewManager> _views;
};

} // namespace brisnel
