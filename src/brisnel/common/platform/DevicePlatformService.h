#pragma once

#include "platform/context/Injector.h"
#include "sorbel/ane/SorbelExtension.h"

namespace brisnel {

/// What the game can run on, as the server numbers and names it. Each of them has a store of its own.
enum class ClientPlatform { none, IOS, ANDROID_GOOGLE, ANDROID_AMAZON };

constexpr const char* nameOf(ClientPlatform platform) {
    constexpr const char* PLATFORMNAMES[] = {"UNKNOWN", "IOS", "ANDROID_GOOGLE", "ANDROID_AMAZON"};
    return PLATFORMNAMES[static_cast<int>(platform)];
}

/// Tells whose device the game runs on. BuildGlobalProperties knows the system.
class DevicePlatformService : public Described<DevicePlatformService, Object> {
public:
    ClientPlatform getDevicePlatform() const;
    bool isKindleFire() const;

private:
    Shared<SorbelExtension> _device;
};

} // namespace brisnel
