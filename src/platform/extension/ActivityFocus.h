#pragma once

#include "platform/extension/Extension.h"

namespace platform {

/// Tells whether the game's window has the focus on an Android device. It loses it to a system dialog, too, while the
/// game stays in the foreground.
class ActivityFocus : public Described<ActivityFocus, Extension> {
public:
    ActivityFocus();

    /// What the device does to the window.
    void setFocused(bool isFocused);

private:
    bool _isFocused = true;
    bool _isWatching = false;
};

} // namespace platform
