#pragma once

#include "brisnel/Options.h"
#include "brisnel/common/auth/AuthService.h"

namespace brisnel {

/// Has the servers found, and signs in as soon as they have told what the game is made of. An account elsewhere that
/// has to be asked before the sign-in is waited for here.
class HandleBrisnelPropertiesLoadedCommand
    : public platform::Described<HandleBrisnelPropertiesLoadedCommand, platform::Command> {
public:
    explicit HandleBrisnelPropertiesLoadedCommand(std::shared_ptr<AuthService> session)
        : _session(std::move(session)) {}

    void execute() override;

private:
    std::shared_ptr<AuthService> _session;
};

/// Reads how the servers are called, shares the client that does so, and asks for the bootstrap.
class LoadRestServiceConfigCommand : public platform::Described<LoadRestServiceConfigCommand, platform::Command> {
public:
    explicit LoadRestServiceConfigCommand(std::shared_ptr<Options> options) : _options(std::move(options)) {}

    void execute() override;

private:
    std::shared_ptr<Options> _options;
};

} // namespace brisnel
