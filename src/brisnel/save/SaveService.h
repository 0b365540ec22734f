#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

namespace brisnel {

/// Brings the changes of the player's state to the server.
class SaveService : public platform::Described<SaveService, platform::Object> {
public:
    /// Whether changes are on their way, and the server hasn't answered yet.
    virtual bool isSaveToServerInProgress() const = 0;
    /// Whether there is enough to send, or it has waited long enough.
    virtual bool shouldCommit() const = 0;
    /// Sends what there is. False when it can't.
    virtual bool commitToServer() = 0;

    /// Nothing is on its way any more.
    platform::Signal<> saveServiceIdleNotification;
};

} // namespace brisnel
