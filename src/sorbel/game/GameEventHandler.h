#pragma once

#include "platform/display/NativeStage.h"
#include "platform/runtime/Timer.h"
#include "sorbel/androidutils/ActivityHandler.h"

namespace sorbel {

class Game;

/// Tells the game what the device does: that the application comes to the foreground or leaves it, and that the back
/// key was pressed.
class GameEventHandler : public platform::Described<GameEventHandler, platform::Object> {
public:
    GameEventHandler(Game& game, platform::NativeStage& stage);

private:
    void onKeyDown(platform::KeyEvent& event);
    void onKeyUp(platform::KeyEvent& event);
    /// False when someone has handled it.
    bool pressBack();

    Game& _game;
    std::shared_ptr<ActivityHandler> _activityHandler = platform::create<ActivityHandler>();
    bool _isBackPressed = false;
    /// For a moment after a press, another one doesn't count.
    std::shared_ptr<platform::Timer> _backBlock;
};

} // namespace sorbel
