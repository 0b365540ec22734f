#pragma once

#include "platform/context/Injector.h"
#include "platform/files/Files.h"
#include "sorbel/ane/SorbelExtension.h"

namespace brisnel {

/// Where the game's files are on this device.
class BrisnelFilePaths : public Described<BrisnelFilePaths, Object> {
public:
    explicit BrisnelFilePaths(const std::shared_ptr<SorbelExtension>& device = Shared<SorbelExtension>());

    /// What the game keeps of its own; made when it is first asked for.
    files::Path appDataDirectory() const;
    /// The downloaded configurations.
    files::Path configAppDataDirectory() const;
    /// The asset packs that came with the application, and those that were downloaded.
    files::Path assetsApplicationDirectory() const;
    files::Path assetsDlcDirectory() const { return _saveDirectory / "assets-storage"; }

    /// What has to be free on the disk, besides the room for downloads.
    std::uint64_t minSpaceRequiredBytes() const;

private:
    files::Path _saveDirectory;
    std::uint64_t _minSpace;
};

} // namespace brisnel
