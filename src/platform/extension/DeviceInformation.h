#pragma once

#include "platform/extension/Extension.h"

namespace platform {

/// What the runtime doesn't tell of the device: its maker, its disk, and what it can open.
class DeviceInformation : public Described<DeviceInformation, Extension> {
public:
    DeviceInformation();
};

} // namespace platform
