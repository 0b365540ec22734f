#include "brisnel/common/platform/DevicePlatformService.h"

#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

const char* DevicePlatformService::getDevicePlatform() const {
    return isKindleFire()                       ? "ANDROID_AMAZON"
           : BuildGlobalProperties::isAndroid() ? "ANDROID_GOOGLE"
           : BuildGlobalProperties::isIOS()     ? "IOS"
                                                : "UNKNOWN";
}

bool DevicePlatformService::isKindleFire() const {
    const std::string model = _device->model();
    return _device->manufacturer() == "Amazon" && (model == "Kindle Fire" || model.starts_with("KF"));
}

} // namespace brisnel
