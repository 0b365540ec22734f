#pragma once

#include "platform/core/Named.h"

#include <string>

namespace sorbel {

// What the game shell tells the application. That the game pauses or resumes, each view hears as well.

struct GamePaused : Named<"GameEvents_PAUSED"> {};
struct GameResumed : Named<"GameEvents_RESUMED"> {};

/// An error or worse was logged, as this line.
struct ErrorLogged {
    static constexpr const char* TYPE = "GameEvents_LOG";
    std::string message;
};

/// Something was thrown, and nobody caught it.
struct UncaughtErrorReported {
    static constexpr const char* TYPE = "GameEvents_UNCAUGHT_ERROR";
    std::string message;
};

/// The device's back key was pressed.
struct BackKeyPressed {
    static constexpr const char* TYPE = "GameEvent_BACK_BUTTON";
    /// Whoever does something about it says so. Otherwise the application closes.
    bool& isAnswered;
};

} // namespace sorbel
