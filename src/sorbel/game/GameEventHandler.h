#pragma once

#include "platform/display/NativeStage.h"
#include "sorbel/androidutils/ActivityHandler.h"

namespace sorbel {

class Game;

/// Tells the game what the device does: that the application comes to the foreground or leaves it, and that the back
/// key was pressed.
class GameEventHandler : public Described<GameEventHandler, Object> {
public:
    GameEventHandler(Game& game, NativeStage& stage);

private:
    void onKeyDown(KeyEvent& event);

    Game& _game;
    std::shared_ptr<ActivityHandler> _activityHandler = create<ActivityHandler>();
};

} // namespace sorbel
