#pragma once

#include "sorbel/assets/DlcIndex.h"
#include "sorbel/assets/FileAssetPack.h"

namespace sorbel {

/// Finds the packs for the device's tier: those that came with the application, those that were downloaded, and those
/// that the index has newer or besides.
class AssetsPacksBuilder {
public:
    using Packs = std::map<std::string, std::shared_ptr<FileAssetPack>, std::less<>>;

    AssetsPacksBuilder(std::string tier, files::Path dlcPacksDirectory, std::string dlcBaseUrl)
        : _tier(std::move(tier)), _dlcPacksDirectory(std::move(dlcPacksDirectory)), _dlcBaseUrl(std::move(dlcBaseUrl)) {
    }

    /// Downloaded packs for other devices are deleted.
    void addLocalPacks(const files::Path& directory, FileAssetPack::Origin origin);
    /// Chooses, for each name, the pack that the index has. What it doesn't list is best taken from the application. A
    /// pack such as "lobby.sounds" then becomes part of the pack "lobby".
    void choosePacks(const DlcIndex& index);

    const Packs& packs() const { return _packs; }
    /// What there is to download.
    std::uint64_t remoteBytes() const { return _remoteBytes; }

private:
    bool isForDevice(const std::string& tier) const;
    void choosePack(const AssetPackIndex& variant);
    void take(const std::shared_ptr<FileAssetPack>& pack);
    void joinParts();

    std::string _tier;
    files::Path _dlcPacksDirectory;
    std::string _dlcBaseUrl;
    Packs _shipped;
    Packs _downloaded;
    Packs _packs;
    std::uint64_t _remoteBytes = 0;
};

} // namespace sorbel
