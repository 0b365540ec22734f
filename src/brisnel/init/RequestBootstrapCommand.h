#pragma once

#include "platform/context/Command.h"
#include "proto/Bootstrap.h"

namespace brisnel {

/// Asks the game server for what the client has to know first, and then has both indexes loaded, side by side.
class RequestBootstrapCommand : public Described<RequestBootstrapCommand, Command> {
public:
    void execute() override;

private:
    void apply(const proto::BootStrapConfig& config);
};

} // namespace brisnel
