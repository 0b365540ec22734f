#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Tells the player, once at a time, that the account is now played on another device.
class SessionConflictHandler : public platform::Described<SessionConflictHandler, platform::Actor> {
public:
    void showSessionConflictWarning();

private:
    bool _isWarning = false;
};

} // namespace brisnel
