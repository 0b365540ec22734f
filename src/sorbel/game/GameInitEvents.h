#pragma once

#include "platform/core/EventType.h"

namespace sorbel {

/// The stages of the start on the application's bus, in their order. The audio comes whenever it is ready.
struct GameInitEvents {
    static inline const platform::EventType ASSET_MANAGER = "GameInitEvents_AssetManager";
    static inline const platform::EventType LOCALIZATION_MANAGER = "GameInitEvents_LocalizationManager";
    /// There are no texts but those that came with the application. The start waits until another attempt has worked.
    static inline const platform::EventType LOCALIZATION_FAILED = "GameInitEvents_LocalizationFailed";
    static inline const platform::EventType COMPLETE = "GameInitEvents_Complete";
    static inline const platform::EventType AUDIO = "GameInitEvents_Audio";
};

} // namespace sorbel
