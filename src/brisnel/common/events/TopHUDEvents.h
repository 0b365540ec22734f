#pragma once

#include "platform/core/EventType.h"

namespace brisnel {

/// Switch the buttons of the bar that lies over all screens. Any view of the current screen can trigger them.
struct TopHUDEvents {
    static inline const platform::EventType ENABLE = "globalHudEnable";
    static inline const platform::EventType DISABLE = "globalHudDisable";
};

} // namespace brisnel
