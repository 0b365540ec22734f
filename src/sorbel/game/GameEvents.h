#pragma once

#include "platform/core/EventType.h"

namespace sorbel {

/// What the game shell tells the application.
struct GameEvents {
    static inline const platform::EventType PAUSED = "GameEvents_PAUSED";
    static inline const platform::EventType RESUMED = "GameEvents_RESUMED";
    /// An error or worse was logged; `message` is the line.
    static inline const platform::EventType LOG = "GameEvents_LOG";
    /// `message` is the report.
    static inline const platform::EventType UNCAUGHT_ERROR = "GameEvents_UNCAUGHT_ERROR";
    /// A BackButtonEvent: whoever handles it prevents the default, which is to leave the game.
    static inline const platform::EventType BACK_BUTTON = "GameEvent_BACK_BUTTON";
};

} // namespace sorbel
