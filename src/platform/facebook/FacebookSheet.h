#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// What Facebook asks over the game.
std::shared_ptr<NativePanel> makeFacebookSheet(std::shared_ptr<NativeStage> stage);

} // namespace platform
