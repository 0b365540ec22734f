#include "platform/extension/ActivityFocus.h"

#include <chrono>
#include <thread>

namespace platform {

ActivityFocus::ActivityFocus() {
    add("Thread.sleep", [](double ms) { std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(ms)); });
    add("watchActivity", [this](const std::string& action) {
        const bool wasWatching = std::exchange(_isWatching, action == "start");
        if (_isWatching && !wasWatching && _isFocused)
            report("ACTIVITY", "focusGain");
    });
}

void ActivityFocus::setFocused(bool isFocused) {
    if (std::exchange(_isFocused, isFocused) != isFocused && _isWatching)
        report("ACTIVITY", isFocused ? "focusGain" : "focusLost");
}

} // namespace platform
