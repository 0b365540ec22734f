#pragma once

#include "platform/core/EventType.h"

namespace sorbel {

/// Events that views trigger. They bubble up the display tree, and their data names the view as `targetView`.
struct ViewEvents {
    /// The view's element exists from now on. The only one that doesn't bubble.
    static inline const EventType INITIALIZED = "View_Initialized";
    /// An initialised view has come into a parent.
    static inline const EventType ADDED = "View_Added";
    static inline const EventType REMOVED = "View_Removed";
    /// Something that may sound: the data tells what as `nodeClassification` and `eventName`.
    static inline const EventType NODE = "View_Node";
};

struct UIViewEvents {
    static inline const EventType TOOLTIP_HIDE = "Tooltip_Hide";
    /// The data has the `message` of the tooltip with its `params`, and as `target` the element that it is for.
    static inline const EventType TOOLTIP_SHOW = "Tooltip_Show";
    /// The data has the `element` that the anchor shows now.
    static inline const EventType ANCHOR_LOAD_COMPLETE = "Anchor_Load_Complete";
    static inline const EventType ANCHOR_LOAD_FAILED = "Anchor_Load_Failed";
    static inline const EventType DIALOG_CLOSED = "Dialog_Closed";
    static inline const EventType DIALOG_CLOSING = "Dialog_Closing";
    static inline const EventType DIALOG_OPENED_IN_FRONT = "Dialog_OpenedInFront";
    /// The dialog in front has come to its place.
    static inline const EventType DIALOG_ARRIVED = "Dialog_Arrived";
};

struct ScreenViewEvents {
    static inline const EventType PAUSE = "ScreenView_pause";
    static inline const EventType RESUME = "ScreenView_resume";
};

/// What kind of thing a node event comes from. The sounds of the interface are chosen by it.
struct UINodeClassifications {
    static constexpr const char* VIEW = "view";
    static constexpr const char* BUTTON = "button";
    static constexpr const char* BUTTON_TAB = "button tab";
    static constexpr const char* BUTTON_TOGGLE = "button toggle";
    static constexpr const char* BUTTON_TOGGLE_STATE = "button toggle %state%";
    static constexpr const char* BUTTON_CLOSE = "button close";
    static constexpr const char* ON = "on";
    static constexpr const char* OFF = "off";
    static constexpr const char* DIALOG = "dialog_window";
    static constexpr const char* LEVEL_UP = "dialog_window level_up";
    static constexpr const char* QUEST_COMPLETE = "dialog_window quest_complete";
    static constexpr const char* TOOLTIP = "tooltip";
};

} // namespace sorbel
