/*
 * Describes the device that the game sees. Device::of() joins a row of a fixed table with what the
 * real system says: the languages from the environment, and the system's name where the row leaves
 * it empty. current() hands out one shared desktop device that callers can change, and
 * capabilities() writes a device's fields as pairs of text. measuredMemory() depends on none of
 * this and asks the system anew at each call.
 */
#include "platform/runtime/Device.h"

#include <fmt/format.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <sstream>

namespace platform {
namespace {

// The views point at the literals of the table below, which last as long as the program.
struct ProfileFacts {
    Device::Profile profile;
    std::string_view name;
    std::string_view runtimeVersion;
    std::string_view manufacturer;
    std::string_view playerType;
    /// Empty for the system that the game really runs on.
    std::string_view operatingSystem;
    std::string_view maker;
    std::string_view model;
};

// Device::of() uses the number of a Profile as the index, so the rows have to stand in the order
// of the enumerators.
constexpr ProfileFacts profiles[] = {
    {Device::Profile::desktop, "desktop", "LNX 1,0,0,0", "Brisnel Linux", "Desktop", "", "", ""},
    {Device::Profile::android, "android", "AND 1,0,0,0", "Brisnel Android", "Device", "Android 9", "Debian", "Phone"},
    {Device::Profile::amazon, "amazon", "AND 1,0,0,0", "Brisnel Android", "Device", "Android 9", "Amazon", "KFTT"},
    {Device::Profile::ios, "ios", "IOS 1,0,0,0", "Brisnel iOS", "Device", "iPhone OS 12.4 iPhone10,1", "Apple",
     "iPhone10,1"},
    {Device::Profile::emulator, "emulator", "AND 1,0,0,0", "Brisnel Linux", "Desktop", "", "", ""},
};

std::string systemDescription() {
    // Zeroed, so that both names are empty text if uname() fails.
    utsname system{};
    uname(&system);
    return fmt::format("{} {}", system.sysname, system.release);
}

/// "de_AT.UTF-8" as "de-AT"; nothing for the locale that has no language.
std::string languageOf(std::string_view locale) {
    // Without a dot or an @ the search gives npos, and substr() keeps the whole text. "de_DE@euro"
    // becomes "de-DE", while "C.UTF-8" is cut to "C" and so counts as no language.
    std::string language(locale.substr(0, locale.find_first_of(".@")));
    std::replace(language.begin(), language.end(), '_', '-');
    return language == "C" || language == "POSIX" ? "" : language;
}

/// What the user set for a category such as "LC_MESSAGES".
std::string systemLanguage(const char* category) {
    // The first variable that names a language wins. One that is unset, empty or "C" is passed
    // over: LC_ALL=C with LANG=fr_FR.UTF-8 gives "fr-FR".
    for (const char* variable : {"LC_ALL", category, "LANG"})
        if (const char* locale = std::getenv(variable); locale && *locale)
            if (const std::string language = languageOf(locale); !language.empty())
                return language;
    return "en-US";
}

// LANGUAGE is a list with colons, the best choice first: "de_AT:de:en" gives "de-AT", "de" and
// "en". If it has no usable entry, the list consists of the given language, so it is never empty.
std::vector<std::string> preferredLanguages(const std::string& first) {
    std::vector<std::string> languages;
    const char* list = std::getenv("LANGUAGE");
    std::istringstream entries(list ? list : "");
    for (std::string entry; std::getline(entries, entry, ':');)
        if (const std::string language = languageOf(entry); !language.empty())
            languages.push_back(language);
    if (languages.empty())
        languages.push_back(first);
    return languages;
}

} // namespace

Device& Device::current() {
    // Made at the first call. Later changes to the environment don't reach it.
    static Device device = of(Profile::desktop);
    return device;
}

Device Device::of(Profile profile) {
    const ProfileFacts& facts = profiles[static_cast<std::size_t>(profile)];
    Device device;
    device.profile = profile;
    device.runtimeVersion = facts.runtimeVersion;
    device.manufacturer = facts.manufacturer;
    device.playerType = facts.playerType;
    device.operatingSystem = facts.operatingSystem.empty() ? systemDescription() : std::string(facts.operatingSystem);
    device.maker = facts.maker;
    device.model = facts.model;
    device.language = systemLanguage("LC_MESSAGES");
    device.formatLocale = systemLanguage("LC_NUMERIC");
    // Needs the language set above as its fallback. The namespace is spelled out because the
    // member of the same name hides the function here.
    device.preferredLanguages = platform::preferredLanguages(device.language);
    return device;
}

// Compares whole names, with their case: "ios" is found, "iOS" is not.
std::optional<Device::Profile> Device::profileNamed(std::string_view name) {
    for (const ProfileFacts& facts : profiles)
        if (facts.name == name)
            return facts.profile;
    return std::nullopt;
}

Device::Memory Device::measuredMemory() {
    std::uint64_t size = 0, resident = 0, shared = 0;
    // The file counts in pages, and the size is read just to get to the numbers behind it. With
    // pages of 4096 bytes, 5000 resident and 2000 shared ones give 20,480,000 bytes resident and
    // 12,288,000 of the process's own. If it can't be read, both are 0.
    std::ifstream("/proc/self/statm") >> size >> resident >> shared;
    const auto pageSize = static_cast<std::uint64_t>(sysconf(_SC_PAGESIZE));
    const auto freePages = static_cast<std::uint64_t>(sysconf(_SC_AVPHYS_PAGES));
    return {resident * pageSize, (resident - shared) * pageSize, freePages * pageSize};
}

std::vector<std::pair<std::string, std::string>> Device::capabilities() const {
    const auto flag = [](bool value) { return std::string(value ? "true" : "false"); };
    // Goes by the player type, not the profile: the emulator has Android's version but the type
    // "Desktop", so it reports no input method and no touch screen.
    const bool isMobile = playerType != "Desktop";
    return {
        {"applicationId", applicationId},
        {"applicationVersion", applicationVersion},
        {"hasAccessibility", flag(false)},
        {"hasAudio", flag(true)},
        {"hasCompressedAudio", flag(true)},
        {"hasCompressedTextures", flag(true)},
        {"hasGeneratedAudio", flag(true)},
        {"hasGpuDrawing", flag(true)},
        {"hasInputMethod", flag(isMobile)},
        {"hasMicrophone", flag(false)},
        {"hasPrinting", flag(false)},
        {"hasTls", flag(true)},
        {"hasVideo", flag(false)},
        {"isDebugger", flag(isDebugger)},
        {"language", language},
        {"localFileAccess", flag(true)},
        {"maker", maker},
        {"manufacturer", manufacturer},
        {"model", model},
        {"operatingSystem", operatingSystem},
        {"pixelAspectRatio", "1"},
        {"playerType", playerType},
        {"screenColor", "color"},
        {"screenDpi", fmt::to_string(screenDpi)},
        {"screenHeight", fmt::to_string(screenHeight)},
        {"screenWidth", fmt::to_string(screenWidth)},
        {"serverString", fmt::format("V={}&M={}&R={}x{}", runtimeVersion, manufacturer, screenWidth, screenHeight)},
        {"touchScreen", isMobile ? "finger" : "none"},
        {"tracesLines", flag(tracesLines)},
        {"version", runtimeVersion},
    };
}

} // namespace platform
