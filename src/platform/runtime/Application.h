#pragma once

#include "platform/core/EventDispatcher.h"

namespace platform {

/// What the device tells the game as a whole, as plain events: that it comes to the foreground or leaves it, and that
/// it is being closed. The window raises them; a test or the driver may.
class Application : public Described<Application, EventDispatcher> {
public:
    static inline const EventType activate = "activate";
    static inline const EventType deactivate = "deactivate";
    static inline const EventType closing = "closing";

    static Application& current() {
        static const std::shared_ptr<Application> application = create<Application>();
        return *application;
    }
};

} // namespace platform
