#pragma once

#include "platform/context/Command.h"

namespace brisnel {

// The way to the servers, and to a session there.

/// Has the servers found, and signs in as soon as they have told what the game is made of. An account elsewhere that
/// has to be asked before the sign-in is waited for here.
class HandleBrisnelPropertiesLoadedCommand : public Described<HandleBrisnelPropertiesLoadedCommand, Command> {
public:
    void execute() override;
};

/// Reads how the servers are called, shares the client that does so, and asks for the bootstrap.
class LoadRestServiceConfigCommand : public Described<LoadRestServiceConfigCommand, Command> {
public:
    void execute() override;
};

/// Asks the game server for what the client has to know first, and then has both indexes loaded, side by side.
class RequestBootstrapCommand : public Described<RequestBootstrapCommand, Command> {
public:
    void execute() override;
};

} // namespace brisnel
