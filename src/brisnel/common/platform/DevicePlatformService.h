#pragma once

#include "platform/context/Injector.h"
#include "sorbel/ane/SorbelExtension.h"

namespace brisnel {

/// Tells the servers what the game runs on.
class DevicePlatformService : public Described<DevicePlatformService, Object> {
public:
    /// "ANDROID_AMAZON", "ANDROID_GOOGLE", "IOS" or "UNKNOWN".
    const char* getDevicePlatform() const;
    bool isKindleFire() const;

private:
    Shared<SorbelExtension> _device;
};

} // namespace brisnel
