#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// From the first session on, a pause saves what there is to save, and a return has the session checked.
class OnAuthorizeCommand : public platform::Described<OnAuthorizeCommand, platform::Command> {
public:
    void execute() override;
};

} // namespace brisnel
