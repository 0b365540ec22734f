#include "platform/extension/ActivityFocus.h"

#include <chrono>
#include <thread>

namespace platform {

ActivityFocus::ActivityFocus() {
    add("Thread.sleep", 1, [](std::span<const Value> arguments) -> Value {
        std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(arguments[0].number()));
        return {};
    });
    add("watchActivity", 1, [this](std::span<const Value> arguments) -> Value {
        watch(arguments[0].text());
        return {};
    });
}

void ActivityFocus::watch(const std::string& action) {
    const bool isWatching = action == "start";
    const bool begins = isWatching && !_isWatching;
    _isWatching = isWatching;
    if (begins && _isFocused)
        report("ACTIVITY", "focusGain");
}

void ActivityFocus::setFocused(bool isFocused) {
    if (isFocused == _isFocused)
        return;
    _isFocused = isFocused;
    if (_isWatching)
        report("ACTIVITY", isFocused ? "focusGain" : "focusLost");
}

} // namespace platform
