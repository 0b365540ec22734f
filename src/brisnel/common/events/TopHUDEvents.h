#pragma once

#include "platform/core/EventType.h"
#include "platform/core/Value.h"

namespace sorbel {
class IDisplayElement;
class View;
} // namespace sorbel

namespace brisnel {

/// What the bar over all screens listens to.
struct TopHUDEvents {
    // Any view of the current screen can trigger these; ENABLE may come over the bus as well.
    static inline const EventType ENABLE = "globalHudEnable";
    static inline const EventType DISABLE = "globalHudDisable";
    static inline const EventType ENABLE_WITH_STATE_SAVE = "globalHudEnableWithStateSave";
    static inline const EventType DISABLE_WITH_STATE_SAVE = "globalHudDisableWithStateSave";
    static inline const EventType RESTORE_STATE = "globalHudRestoreState";
};

/// Puts the bar over all screens, or takes it away.
struct ToggleTopHUD {
    static constexpr const char* TYPE = "toggleGlobalHudRequest";
    bool isVisible = true;
};

/// Coins or diamonds fly to the wallet, which counts them when the first of them arrives. To be told before they are
/// credited.
struct WinningsCollected {
    static constexpr const char* TYPE = "WinningsCollected";
    std::string_view currency;
    /// Without it they come from the middle of the screen.
    std::shared_ptr<IDisplayElement> from = nullptr;
};

/// Asks for a view of the bar by the name of its member. Who asks gets the source back with the answer.
struct GetTopHUDView {
    static constexpr const char* TYPE = "globalHudRequestView";
    std::string name;
    std::string source = {};
};
struct TopHUDViewAnswer {
    static constexpr const char* TYPE = "globalHudResponseView";
    std::string name;
    std::string source;
    /// None when there is no such view.
    std::shared_ptr<View> view;
};

} // namespace brisnel
