#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Shares what speaks to the servers.
///
/// It asks for the analytics and save services, the build's configuration, the login model and the texts, which others
/// share.
class ServerAccessSetupCommand : public platform::Described<ServerAccessSetupCommand, platform::Command> {
public:
    void execute() override;

private:
    void shareServices();
};

} // namespace brisnel
