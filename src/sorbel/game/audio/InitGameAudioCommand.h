#pragma once

#include "platform/context/Command.h"
#include "sorbel/assets/IAssetManager.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace sorbel {

/// Starts the sound: shares the AudioEngine and the GameAudioManager with the application, and loads the sounds that
/// every screen can play. The game starts without sound when that fails; then the engine knows no name.
class InitGameAudioCommand : public Described<InitGameAudioCommand, Command> {
public:
    void execute() override;

private:
    Shared<IAssetManager> _assetManager;
    Shared<MainVitrelSprite> _mainSprite;
};

} // namespace sorbel
