/*
 * Works out the platform from the device's maker and model first, and only then from the system
 * the game was built for.
 */
#include "brisnel/common/platform/DevicePlatformService.h"

#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

ClientPlatform DevicePlatformService::getDevicePlatform() const {
    // The order matters: a Kindle Fire runs a kind of Android, so asking isAndroid() first could
    // give it the wrong store.
    return isKindleFire()                       ? ClientPlatform::ANDROID_AMAZON
           : BuildGlobalProperties::isAndroid() ? ClientPlatform::ANDROID_GOOGLE
           : BuildGlobalProperties::isIOS()     ? ClientPlatform::IOS
                                                : ClientPlatform::none;
}

bool DevicePlatformService::isKindleFire() const {
    const std::string model = _device->model();
    return _device->manufacturer() == "Amazon" && (model == "Kindle Fire" || model.starts_with("KF"));
}

} // namespace brisnel
