#pragma once

#include "sorbel/ane/SorbelExtension.h"

namespace brisnel {

/// Tells the servers what the game runs on.
class DevicePlatformService : public platform::Described<DevicePlatformService, platform::Object> {
public:
    explicit DevicePlatformService(std::shared_ptr<sorbel::SorbelExtension> device) : _device(std::move(device)) {}

    /// "ANDROID_AMAZON", "ANDROID_GOOGLE", "IOS" or "UNKNOWN".
    const char* getDevicePlatform() const;
    bool isKindleFire() const;

private:
    std::shared_ptr<sorbel::SorbelExtension> _device;
};

} // namespace brisnel
