#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// From the first session on, a pause has everything sent that waits, and a return has the session checked.
class OnAuthorizeCommand : public platform::Described<OnAuthorizeCommand, platform::Command> {
public:
    void execute() override;
};

} // namespace brisnel
