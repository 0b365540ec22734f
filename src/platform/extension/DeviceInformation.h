#pragma once

#include "platform/extension/Extension.h"

namespace platform {

/// What the runtime doesn't tell of the device: its maker, its disk, and what it can open.
class DeviceInformation : public Described<DeviceInformation, Extension> {
public:
    DeviceInformation();
};

/// Tells this device from all others. What simulates a device is its storage folder, which keeps the id.
class DeviceId : public Described<DeviceId, Extension> {
public:
    DeviceId();
};

} // namespace platform
