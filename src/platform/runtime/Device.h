#pragma once

#include "platform/core/Layers.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// What the platform says of the device that the game runs on. A desktop can pose as any of the others.
struct Device {
    /// The emulator is a mobile build that runs in the desktop player.
    enum class Profile { desktop, android, amazon, ios, emulator };

    /// The device of this run. A start option or a test replaces it, or changes single facts, before they are read.
    static Device& current();
    static Device of(Profile profile);
    /// The profile that a start option names.
    static std::optional<Profile> profileNamed(std::string_view name);

    Profile profile = Profile::desktop;
    /// "AND" or "IOS" at the start marks a mobile build.
    std::string runtimeVersion;
    /// Who made the runtime, and for which system.
    std::string manufacturer;
    std::string playerType;
    std::string operatingSystem;

    /// Who made the device, and which one it is; empty for a desktop.
    std::string maker;
    std::string model;

    /// As in "en-US".
    std::string language;
    /// Never empty.
    std::vector<std::string> preferredLanguages;
    /// What numbers are written by, as in "en-GB". It can name a country where the languages don't.
    std::string formatLocale;

    double screenDpi = 96;
    int screenWidth = 1920;
    int screenHeight = 1080;

    /// A runtime for developers, and whether its stack traces tell the lines of the source.
    bool isDebugger = false;
    bool tracesLines = false;

    std::string applicationId = "com.ombrix.brisnel";
    std::string applicationVersion = "1.0.0";
    int applicationVersionCode = 1;

    /// In bytes. What the process uses is measured when it is asked for.
    struct Memory {
        std::uint64_t used;
        std::uint64_t usedPrivately;
        std::uint64_t free;
    };
    Memory memory() const { return fixedMemory ? *fixedMemory : measuredMemory(); }
    std::optional<Memory> fixedMemory;

    /// Everything above that the runtime can do or knows, by name, for a developer's eyes.
    std::vector<std::pair<std::string, std::string>> capabilities() const;

private:
    static Memory measuredMemory();
};

} // namespace platform
