#pragma once

#include "platform/core/Named.h"

namespace sorbel {

// The stages of the start on the application's bus, in their order. The audio comes whenever it is ready.

struct AssetManagerReady : Named<"GameInitEvents_AssetManager"> {};
struct TextsReady : Named<"GameInitEvents_LocalizationManager"> {};
/// There are no texts but those that came with the application. The start waits until another attempt has worked.
struct TextsFailed : Named<"GameInitEvents_LocalizationFailed"> {};
struct GameInitialized : Named<"GameInitEvents_Complete"> {};
/// Asks for the sound.
struct InitGameAudio : Named<"InitGameAudioCommand_START"> {};
/// The engine knows its sounds.
struct GameAudioLoaded : Named<"InitGameAudioCommand_GameAudioLoaded"> {};
/// The start of the sound has ended, well or not.
struct AudioReady : Named<"GameInitEvents_Audio"> {};

} // namespace sorbel
