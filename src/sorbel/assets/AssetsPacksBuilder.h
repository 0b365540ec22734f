#pragma once

#include "sorbel/assets/DlcIndex.h"
#include "sorbel/assets/FileAssetPack.h"

namespace sorbel {

/// Finds the packs for the device's tier: those that came with the application, those that were downloaded, and those
/// that the index has newer or besides. A pack that is there is played as it is until all of the newer one has come.
class AssetsPacksBuilder {
public:
    using Packs = std::map<std::string, std::shared_ptr<FileAssetPack>, std::less<>>;

    AssetsPacksBuilder(std::string tier, files::Path dlcPacksDirectory, std::string dlcBaseUrl)
        : _tier(std::move(tier)), _dlcPacksDirectory(std::move(dlcPacksDirectory)), _dlcBaseUrl(std::move(dlcBaseUrl)) {
    }

    /// Downloaded packs for other devices are deleted.
    void addLocalPacks(const files::Path& directory, FileAssetPack::Origin origin);
    /// Chooses, for each name, the pack that the index has. What it doesn't list is best taken from the application,
    /// which may have been installed over a former one: the pack that was written last counts. One such as
    /// "lobby.sounds" then becomes part of the pack "lobby".
    void choosePacks(const DlcIndex& index);
    /// Deletes all that was downloaded and is of no more use.
    void removeTheRest() const;

    const Packs& packs() const { return _packs; }
    /// What is still to come of newer packs, file by file. They are chosen when all of it is there.
    const Packs& updates() const { return _updates; }
    /// What there is to download that nothing stands in for.
    std::uint64_t remoteBytes() const { return _remoteBytes; }

private:
    using Pack = std::shared_ptr<FileAssetPack>;

    bool isForDevice(const std::string& tier) const;
    /// From the disk if it is there.
    Pack packOf(const AssetPackIndex& variant);
    /// The last one that was written of those that the index doesn't have; none when there is none.
    Pack formerOf(std::string_view name) const;
    /// What the pack of that name is a part of, or itself.
    std::string wholeOf(const std::string& name) const;
    void chooseListed();
    void joinParts();

    std::string _tier;
    files::Path _dlcPacksDirectory;
    std::string _dlcBaseUrl;
    /// What is on the disk: first what came with the application.
    std::map<std::string, std::vector<Pack>, std::less<>> _local;
    /// What the index has.
    Packs _listed;
    Packs _packs;
    Packs _updates;
    std::uint64_t _remoteBytes = 0;
};

} // namespace sorbel
