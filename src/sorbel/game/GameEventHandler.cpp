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
    if (event.keyCode() != KeyEvent::back)
        return;
    const bool isBlocked = _backBlock && _backBlock->isRunning();
    if (isBlocked || !pressBack()) {
        event.preventDefault();
        event.stopPropagation();
    }
}

bool GameEventHandler::pressBack() {
    constexpr double blockMs = 200;
    _backBlock = after(blockMs, {});
    return _game.onBackButtonPressed();
}

} // namespace sorbel
