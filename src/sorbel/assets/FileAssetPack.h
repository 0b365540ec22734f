#pragma once

#include "platform/files/Files.h"
#include "platform/http/HttpTransport.h"
#include "sorbel/assets/IAssetPack.h"

#include <map>

namespace sorbel {

/// What the name of a pack's file tells, as in "slots-hdpi-r12.pak".
struct AssetPackFileName {
    explicit AssetPackFileName(const std::string& file);

    std::string pack;
    /// Which screens it is for. Empty when the name doesn't say.
    std::string tier;
    /// -1 when the name doesn't say.
    double version = -1;
};

/// A pack that is a zip file: one that came with the application, or one that was or will be downloaded.
class FileAssetPack : public Described<FileAssetPack, IAssetPack> {
public:
    /// Shipped files are never deleted; downloaded ones are when they turn out to be damaged, to be fetched again.
    enum class Origin { application, download };

    /// A pack on the disk. Its assets are known after parsePackage().
    FileAssetPack(files::Path file, Origin origin);
    /// A pack that has still to be fetched from the address.
    FileAssetPack(files::Path file, std::string url, std::uint32_t crc, std::uint32_t size);

    const std::string& name() const override { return _fileName.pack; }
    /// The name of its file.
    std::string fullName() const { return _file.filename(); }
    double version() const { return _fileName.version; }
    Origin origin() const { return _origin; }
    AssetPackStatus status() const override { return _status; }
    /// As the index of downloads has them; 0 for a pack that was found on the disk.
    std::uint32_t crc() const { return _crc; }
    std::uint32_t size() const { return _size; }

    using IAssetPack::asset;
    std::shared_ptr<Asset> asset(std::string_view name) override;
    const std::vector<std::shared_ptr<Asset>>& assets() const override { return _assets; }

    /// Lists the assets. False when the file is no good.
    bool parsePackage();
    void loadPackage() override;
    void downloadPackage() override;
    double progress() const override { return _progress; }
    int failedDownloads() const override { return _failedDownloads; }
    /// Where the pack can be fetched from again, should its file get lost.
    void setUrl(std::string url) { _url = std::move(url); }
    /// Deletes the file of a downloaded pack.
    void deletePackage();

    /// The release of the last hold unloads the assets.
    void release() override;

private:
    void loadAssets();
    void onAssetReady(Asset& asset);
    void onAssetFailed(Asset& asset);
    void finishLoading();
    void unload();

    void onDownloadProgress(double bytes, double total);
    void onDownloaded();
    void onDownloadFailed(const std::string& cause);
    void onStored(bool isStored);
    void downloadLater();
    /// Fetches a damaged pack anew. False when that can't help.
    bool repair();

    files::Path _file;
    AssetPackFileName _fileName;
    Origin _origin;
    std::string _url;
    std::uint32_t _crc = 0;
    std::uint32_t _size = 0;
    AssetPackStatus _status = AssetPackStatus::available;

    std::vector<std::shared_ptr<Asset>> _assets;
    std::map<std::string, std::shared_ptr<Asset>, std::less<>> _assetsByName;
    /// How many assets the current load still waits for.
    std::size_t _assetsToLoad = 0;

    std::shared_ptr<HttpTransport> _transport;
    double _progress = 1;
    int _failedDownloads = 0;
    /// How often the pack was fetched anew since it has last loaded.
    int _repairs = 0;
    bool _isLoadedAfterDownload = false;
};

} // namespace sorbel
