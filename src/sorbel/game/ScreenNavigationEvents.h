#pragma once

#include "platform/core/EventType.h"

namespace sorbel {

/// What changes the screen, from anywhere: on the application's bus, or triggered by a view.
struct ScreenNavigationEvents {
    static inline const platform::EventType GO_HOME = "Go_Home";
    /// The direction in which the navigation goes back by itself, when a screen can't be shown.
    static inline const platform::EventType GO_BACK = "Go_Back";
    /// The data tells the screens that are left and gone to, under the ScreenNavigationKeys.
    static inline const platform::EventType LEAVE_SCREEN = "Leave_Screen";
    /// On the bus only. The data has the key of the screen as `home`.
    static inline const platform::EventType SET_HOME = "Set_Home";
    /// Told on the bus. The data has the key of the `screen` that can't be shown.
    static inline const platform::EventType SCREEN_FAILED = "Screen_Failed";
};

struct ScreenNavigationKeys {
    static constexpr const char* ORIGIN = "__origin";
    static constexpr const char* DIRECTION = "__direction";
};

} // namespace sorbel
