#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace sorbel {

// What changes the screen, from anywhere: on the application's bus, or triggered by a view.

struct GoHome : Named<"Go_Home"> {};

/// From one screen in a direction, which the navigation's configuration knows.
struct LeaveScreen {
    static constexpr const char* TYPE = "Leave_Screen";
    // How a view calls them.
    static constexpr const char* ORIGIN = "__origin";
    static constexpr const char* DIRECTION = "__direction";

    std::string origin;
    std::string direction;

    void read(const Record& data) {
        origin = data.get(ORIGIN).text();
        direction = data.get(DIRECTION).text();
    }
};

/// On the bus only: which screen is home.
struct SetHome {
    static constexpr const char* TYPE = "Set_Home";
    std::string screen;
};

/// Told on the bus: the screen of that key doesn't come.
struct ScreenFailed {
    static constexpr const char* TYPE = "Screen_Failed";
    std::string screen;
    /// Whether somebody has ended the change, so that nobody needs to be told why.
    bool isIntended = false;
};

} // namespace sorbel
