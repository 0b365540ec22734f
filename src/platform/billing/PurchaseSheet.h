#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// What the device's store asks before it takes money.
std::shared_ptr<NativePanel> makePurchaseSheet(std::shared_ptr<NativeStage> stage);

} // namespace platform
