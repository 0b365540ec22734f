/*
 * Works out the platform and the debugging state in setup(), and keeps both in static fields that
 * the queries read. The platform comes from the first three letters of the runtime version,
 * corrected by the kind of computer and player. The check for an iOS version reads the device
 * again at each call.
 */
#include "sorbel/core/BuildGlobalProperties.h"

#include "platform/runtime/Device.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

namespace sorbel {

void BuildGlobalProperties::setup(bool isDebug, bool isDevelopment) {
    _isDevelopment = isDevelopment;
    _isDebug = isDebug && isDevelopment;
    if (_isDebug) {
        _isDebugable = Device::current().isDebugger && Device::current().tracesLines;
        traceCapabilities();
    }
    findPlatform();
}

void BuildGlobalProperties::findPlatform() {
    const Device& device = Device::current();
    const std::string_view system = std::string_view(device.runtimeVersion).substr(0, 3);
    // Any other prefix counts as the web.
    _type = system == "AND"   ? BuildTypes::android
            : system == "IOS" ? BuildTypes::ios
            : system == "QNX" ? BuildTypes::blackberry
                              : BuildTypes::web;

    constexpr std::string_view computers[] = {"Windows", "Macintosh", "Linux"};
    const bool isComputer = std::any_of(std::begin(computers), std::end(computers), [&](std::string_view computer) {
        return device.manufacturer.find(computer) != std::string::npos;
    });
    const bool isInPlayer = isComputer && device.playerType == "Desktop";
    // This has to come before web is turned into desktop below, or a desktop build would count as
    // an emulator. An "IOS" runtime in the "Desktop" player on "Windows" stays iOS and is one.
    _isRunningOnEmulator = isInPlayer && _type != BuildTypes::web;
    if (isInPlayer && _type == BuildTypes::web)
        _type = BuildTypes::desktop;
}

void BuildGlobalProperties::shutdown() {
    _type = BuildTypes::none;
    _isDebug = false;
    _isDebugable = false;
}

bool BuildGlobalProperties::isIOSVersion(char major) {
    // As in "iPhone OS 5.1.1": the version is the third word.
    const std::string& system = Device::current().operatingSystem;
    // The spaces of that example are at 6 and 9, so the one character at 10, the "5", is compared.
    // With fewer than three words the answer is false.
    const std::size_t second = system.find(' ');
    const std::size_t third = second == std::string::npos ? second : system.find(' ', second + 1);
    return isIOS() && third != std::string::npos && system.substr(third + 1, 1) == std::string(1, major);
}

void BuildGlobalProperties::traceCapabilities() {
    constexpr const char* rule = "============";
    fmt::print(stderr, "Capabilities\n{}\n", rule);
    for (const auto& [name, value] : Device::current().capabilities())
        fmt::print(stderr, "{}: {}\n", name, value);
    fmt::print(stderr, "{}\n", rule);
}

} // namespace sorbel
