#pragma once

#include "platform/extension/Extension.h"

namespace platform {

/// Tells this device from all others. What simulates a device is its storage folder, which keeps the id.
class DeviceId : public Described<DeviceId, Extension> {
public:
    DeviceId();
};

} // namespace platform
