/*
 * Asks an extension for the id of the device, once, when the service is constructed. A failure is
 * logged and a fixed text takes the place of the id, so the game can go on.
 */
#include "brisnel/deviceid/DeviceIdService.h"

#include "platform/core/Log.h"
#include "platform/extension/Extension.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {
namespace {

std::string askExtension() {
    const auto extension = Extension::open("com.ombrix.deviceid");
    if (!extension)
        throw Error("The device has no device-id extension");
    if (BuildGlobalProperties::isIOS())
        return extension->call("getIdentifierForVendor").text();
    // The salt keeps other applications from knowing the device by the same id.
    const std::string id = extension->call("getSaltedId", {DEVICE_ID_SALT}).text();
    // On Android an empty id is no error here and is returned as it is.
    if (id.empty() && !BuildGlobalProperties::isAndroid())
        throw Error("Could not get ID for device -- not running on iOS or Android");
    return id;
}

} // namespace

DeviceIdService::DeviceIdService() {
    try {
        _deviceId = askExtension();
    } catch (const std::exception& error) {
        logWarn("{}", error.what());
        // The same on every device where this fails, so it can't tell them apart.
        _deviceId = "error-while-getting-id";
    }
}

} // namespace brisnel
