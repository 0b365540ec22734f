/*
 * Connects the device's signals to the game: activation and deactivation go straight to
 * Game::onResume and Game::onPause, and key presses go through onKeyDown, except on iOS, where no
 * key listener is added.
 */
#include "sorbel/game/GameEventHandler.h"

#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/Game.h"

namespace sorbel {

GameEventHandler::GameEventHandler(Game& game, NativeStage& stage) : _game(game) {
    if (BuildGlobalProperties::isAndroid() && !BuildGlobalProperties::isRunningOnEmulator())
        _activityHandler->initialize();
    _activityHandler->hookAppActivateEvents(bound<&Game::onResume>(&game), bound<&Game::onPause>(&game));
    if (BuildGlobalProperties::isIOS())
        return;
    stage.addEventListener(KeyEvent::keyDown, bound<&GameEventHandler::onKeyDown>(this));
}

void GameEventHandler::onKeyDown(KeyEvent& event) {
    // onBackButtonPressed returns false when someone has answered, so only then is the key's
    // default action held back.
    if (event.keyCode() == KeyEvent::back && !_game.onBackButtonPressed()) {
        event.preventDefault();
        event.stopPropagation();
    }
}

} // namespace sorbel
