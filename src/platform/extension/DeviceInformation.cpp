#include "platform/extension/DeviceInformation.h"

#include "platform/files/Files.h"
#include "platform/runtime/Device.h"

namespace platform {

DeviceInformation::DeviceInformation() {
    const auto answer = [this](std::string name, auto value) {
        add(std::move(name), 0, [value](auto) -> Value { return value(); });
    };
    answer("getManufacturer", [] { return Device::current().maker; });
    answer("getModel", [] { return Device::current().model; });
    for (const char* identifier : {"getMacAddress", "getImei", "getMeid"})
        answer(identifier, [] { return ""; });
    answer("getVersionCode", [] { return Device::current().applicationVersionCode; });
    answer("getTotalDiskSpace", [] { return std::filesystem::space(files::storageDirectory()).capacity; });
    answer("getTotalFreeDiskSpace", [] { return files::freeBytes(files::storageDirectory()); });
    // No other application is installed that could open an address of its own.
    add("canOpenURL", 2, [](std::span<const Value> arguments) -> Value {
        const std::string& address = arguments[0].text();
        return address.starts_with("https://") || address.starts_with("http://");
    });
}

} // namespace platform
