#include "brisnel/common/BrisnelFilePaths.h"

#include "sorbel/core/BuildGlobalProperties.h"

#include <sys/stat.h>

#include <algorithm>

namespace brisnel {
namespace {

using platform::files::Path;
using Build = sorbel::BuildGlobalProperties;

constexpr std::uint64_t MIN_REQUIRED_SPACE_BYTES = 150 << 20;
constexpr std::uint64_t leastSpace = 1024;

/// On iOS the system may clear what can be downloaded again, so that has a folder of its own.
Path saveDirectory() {
    const Path storage = files::storageDirectory();
    return Build::isOnDevice() ? storage / (Build::isIOS() ? "Caches" : "files") : storage;
}

} // namespace

BrisnelFilePaths::BrisnelFilePaths(const std::shared_ptr<SorbelExtension>& device)
    : _saveDirectory(saveDirectory()), _minSpace(MIN_REQUIRED_SPACE_BYTES) {
    create_directories(_saveDirectory);
    if (Build::isIOS())
        _minSpace = std::max(_minSpace, static_cast<std::uint64_t>(std::max(0., device->getTotalDiskSpace() / 100)));
}

Path BrisnelFilePaths::appDataDirectory() const {
    const Path directory = files::storageDirectory() / "app-data";
    std::error_code problem;
    // Whoever then writes there is told of it.
    create_directories(directory, problem);
    return directory;
}

Path BrisnelFilePaths::configAppDataDirectory() const {
    const bool isInAppData = Build::isAndroid() || Build::isRunningOnEmulator();
    return (isInAppData ? appDataDirectory() : _saveDirectory) / "config";
}

Path BrisnelFilePaths::assetsApplicationDirectory() const {
    // A developer's next build has its own, and leaves these to this game.
    return weakly_canonical(files::applicationDirectory() / "assets");
}

std::uint64_t BrisnelFilePaths::minSpaceRequiredBytes() const {
    struct stat config = {};
    if (stat(configAppDataDirectory().c_str(), &config) != 0)
        return _minSpace;
    return std::max(leastSpace, _minSpace - std::min(_minSpace, static_cast<std::uint64_t>(config.st_size)));
}

} // namespace brisnel
