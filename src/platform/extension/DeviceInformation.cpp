#include "platform/extension/DeviceInformation.h"

#include "platform/core/Digest.h"
#include "platform/files/Files.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Device.h"

#include <random>

namespace platform {
namespace {

std::string ownId() {
    const files::Path file = files::storageDirectory() / "device-id";
    // A loss of power can leave an empty one.
    if (!exists(file) || is_empty(file)) {
        std::random_device chance;
        std::string id;
        for (int word = 0; word < 8; ++word)
            id += std::to_string(chance());
        files::write(file, id, files::Durable::soon);
    }
    return files::read(file);
}

} // namespace

DeviceInformation::DeviceInformation() {
    add("getManufacturer", [] { return Device::current().maker; });
    add("getModel", [] { return Device::current().model; });
    for (const char* identifier : {"getMacAddress", "getImei", "getMeid"})
        add(identifier, [] { return ""; });
    add("getVersionCode", [] { return Device::current().applicationVersionCode; });
    add("getTotalDiskSpace", [] { return std::filesystem::space(files::storageDirectory()).capacity; });
    add("getTotalFreeDiskSpace", [] { return files::freeBytes(files::storageDirectory()); });
    // No other application is installed that could open an address of its own.
    add("canOpenURL", [](const std::string& address) { return isWebAddress(address); });
}

DeviceId::DeviceId() {
    add("getSaltedId", [](const std::string& salt) { return sha256(ownId() + salt); });
    add("getIdentifierForVendor", [] { return sha256(ownId()); });
}

} // namespace platform
