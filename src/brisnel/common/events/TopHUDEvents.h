#pragma once

#include "platform/core/EventType.h"

namespace brisnel {

/// What the bar over all screens listens to.
struct TopHUDEvents {
    /// The data of this event of the bus is a flag: whether the bar is there.
    static inline const platform::EventType TOGGLE_GLOBAL_HUD_REQUEST = "toggleGlobalHudRequest";

    // Any view of the current screen can trigger these; ENABLE may come over the bus as well.
    static inline const platform::EventType ENABLE = "globalHudEnable";
    static inline const platform::EventType DISABLE = "globalHudDisable";
    static inline const platform::EventType ENABLE_WITH_STATE_SAVE = "globalHudEnableWithStateSave";
    static inline const platform::EventType DISABLE_WITH_STATE_SAVE = "globalHudDisableWithStateSave";
    static inline const platform::EventType RESTORE_STATE = "globalHudRestoreState";

    /// Asks for the bar's member `view`, with the `source` of the request.
    static inline const platform::EventType TOP_HUD_REQUEST_VIEW = "globalHudRequestView";
    /// The answer: `viewName`, `view` and `source`, or no data when there is no such view.
    static inline const platform::EventType TOP_HUD_RESPONSE_VIEW = "globalHudResponseView";
};

} // namespace brisnel
