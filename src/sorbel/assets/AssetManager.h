#pragma once

#include "platform/core/Current.h"
#include "platform/display/Texture.h"
#include "sorbel/assets/AssetsPacksBuilder.h"
#include "sorbel/assets/DeviceCategory.h"
#include "sorbel/assets/IAssetManager.h"
#include "sorbel/assets/LoadingQueue.h"
#include "sorbel/assets/MemoryManager.h"

#include <unordered_map>

namespace sorbel {

/// Owns every asset pack. There is one, made as soon as the index of downloads is there.
class AssetManager : public Described<AssetManager, IAssetManager>, public Current<AssetManager> {
public:
    /// What is downloaded has its address below the base URL, and its place in the second folder. Without a category,
    /// the device gets the art of the default one.
    AssetManager(files::Path applicationPacksDirectory, files::Path dlcPacksDirectory, const DlcIndex& dlcIndex,
                 std::string dlcBaseUrl, std::optional<DeviceCategory> category = {});

    /// There is a new release: what is still to be downloaded is that of the new one from now on. What is there stays
    /// as it is until the next start. False when the server has something no more that was to be downloaded.
    bool renew(const DlcIndex& dlcIndex);

    static const DeviceCategory& currentDeviceCategory() { return _deviceCategory; }

    std::shared_ptr<IAssetPack> assetPack(std::string_view name) override;
    void enqueuePack(const std::shared_ptr<IAssetPack>& pack) override;
    std::shared_ptr<Asset> asset(std::string_view assetName, std::string_view packName = {}) override;
    std::vector<std::shared_ptr<IAssetPack>> updates() const override;

    /// A picture of a loaded pack, or a region of one of its atlases; none, and a line in the log, when there is none.
    std::shared_ptr<Texture> texture(const std::string& name, const std::string& packName);
    /// A region in another frame, which all callers with the same id share.
    std::shared_ptr<Texture> texture(const std::string& name, const std::string& packName, const std::string& id,
                                     const Rect& frame);

    const AssetsPacksBuilder::Packs& assetPacks() const { return _packs; }
    /// What was still to be downloaded at the start.
    std::uint64_t remoteAssetPackBytes() const { return _remoteAssetPackBytes; }

    // For developers. The first two need a debug build.

    /// Logs how long the packs took, and how much of them was used.
    void printReport() const { MemoryManager::instance().logReport(); }
    /// The packs' times, as comma-separated text.
    std::string getCSVReport() const { return MemoryManager::instance().printCSV(); }
    /// The loaded packs whose textures are in use, each with its atlases.
    std::string getPackUsage() const;

    /// How the loading goes, of whichever pack.
    LoadingQueue& loadingQueue() { return *_loadingQueue; }

private:
    AssetsPacksBuilder build(const DlcIndex& dlcIndex) const;

    using TextureTable = std::unordered_map<std::string, std::string>;

    FileAssetPack& presentPack(std::string_view name) const;
    std::shared_ptr<Asset> findTextureAsset(const std::string& name, const std::string& packName);

    static inline DeviceCategory _deviceCategory;

    files::Path _applicationPacksDirectory;
    files::Path _dlcPacksDirectory;
    std::string _dlcBaseUrl;
    AssetsPacksBuilder::Packs _packs;
    AssetsPacksBuilder::Packs _updates;
    std::uint64_t _remoteAssetPackBytes = 0;
    std::shared_ptr<LoadingQueue> _loadingQueue = create<LoadingQueue>();
    /// By the packs' names: the names of the textures, each with that of its asset.
    std::unordered_map<std::string, TextureTable> _textureTables;
};

} // namespace sorbel
