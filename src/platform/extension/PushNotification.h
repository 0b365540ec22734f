#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// The newest message to the device, which can be tapped.
std::shared_ptr<NativePanel> makePushNotification(std::shared_ptr<NativeStage> stage);

} // namespace platform
