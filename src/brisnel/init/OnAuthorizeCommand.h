#pragma once

#include "brisnel/common/auth/AuthService.h"

namespace brisnel {

/// From the first session on, a pause has everything sent that waits, and a return has the session checked.
class OnAuthorizeCommand : public CommandOn<OnAuthorizeCommand, SessionGiven> {
public:
    void execute(const SessionGiven&) override;
};

} // namespace brisnel
