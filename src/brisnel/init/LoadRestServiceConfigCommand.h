#pragma once

#include "brisnel/Options.h"
#include "brisnel/common/auth/AuthService.h"

namespace brisnel {

/// Has the servers found, and signs in as soon as they have told what the game is made of. An account elsewhere that
/// has to be asked before the sign-in is waited for here.
class HandleBrisnelPropertiesLoadedCommand : public Described<HandleBrisnelPropertiesLoadedCommand, Command> {
public:
    void execute() override;

private:
    Shared<AuthService> _session;
};

/// Reads how the servers are called, shares the client that does so, and asks for the bootstrap.
class LoadRestServiceConfigCommand : public Described<LoadRestServiceConfigCommand, Command> {
public:
    void execute() override;

private:
    Shared<Options> _options;
};

} // namespace brisnel
