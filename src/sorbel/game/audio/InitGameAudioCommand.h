#pragma once

#include "platform/context/Command.h"
#include "sorbel/assets/IAssetManager.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace sorbel {

/// Starts the sound: shares the AudioEngine and the GameAudioManager with the application, and loads the sounds that
/// every screen can play. The game starts without sound when that fails; then the engine knows no name.
class InitGameAudioCommand : public platform::Described<InitGameAudioCommand, platform::Command> {
public:
    static inline const platform::EventType START = "InitGameAudioCommand_START";
    /// The engine knows its sounds. AudioReady::TYPE follows when the start has ended, well or not.
    static inline const platform::EventType GAME_AUDIO_LOADED = "InitGameAudioCommand_GameAudioLoaded";

    InitGameAudioCommand(std::shared_ptr<IAssetManager> assetManager, std::shared_ptr<MainVitrelSprite> mainSprite)
        : _assetManager(std::move(assetManager)), _mainSprite(std::move(mainSprite)) {}

    void execute() override;

private:
    std::shared_ptr<IAssetManager> _assetManager;
    std::shared_ptr<MainVitrelSprite> _mainSprite;
};

} // namespace sorbel
