#pragma once

namespace sorbel {

// The stages of the start on the application's bus, in their order. The audio comes whenever it is ready.

struct AssetManagerReady {
    static constexpr const char* TYPE = "GameInitEvents_AssetManager";
};
struct TextsReady {
    static constexpr const char* TYPE = "GameInitEvents_LocalizationManager";
};
/// There are no texts but those that came with the application. The start waits until another attempt has worked.
struct TextsFailed {
    static constexpr const char* TYPE = "GameInitEvents_LocalizationFailed";
};
struct GameInitialized {
    static constexpr const char* TYPE = "GameInitEvents_Complete";
};
/// Asks for the sound.
struct InitGameAudio {
    static constexpr const char* TYPE = "InitGameAudioCommand_START";
};
/// The engine knows its sounds.
struct GameAudioLoaded {
    static constexpr const char* TYPE = "InitGameAudioCommand_GameAudioLoaded";
};
/// The start of the sound has ended, well or not.
struct AudioReady {
    static constexpr const char* TYPE = "GameInitEvents_Audio";
};

} // namespace sorbel
