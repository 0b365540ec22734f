#pragma once

#include "platform/core/Class.h"

namespace brisnel {

/// Names the device to the servers, the same way in every run.
class DeviceIdService : public Described<DeviceIdService, Object> {
public:
    DeviceIdService();

    const std::string& deviceId() const { return _deviceId; }

private:
    std::string _deviceId;
};

} // namespace brisnel
