#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// The games service's own screens over the game.
std::shared_ptr<NativePanel> makeGamesScreens(std::shared_ptr<NativeStage> stage);

} // namespace platform
