#pragma once

#include "platform/runtime/Alarm.h"
#include "sorbel/assets/IAssetPack.h"
#include "sorbel/assets/PackDownload.h"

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

/// A pack of zip files, which came with the application, or were or will be downloaded. Most have a single one; what is
/// the same on all screens may lie in another.
class FileAssetPack : public Described<FileAssetPack, IAssetPack> {
public:
    /// Shipped files are never deleted; downloaded ones are when they turn out to be damaged, to be fetched again.
    enum class Origin { application, download };

    struct File {
        files::Path path;
        Origin origin;
        /// Where it can be fetched, also should it get lost.
        DownloadSource source;
    };

    /// A pack on the disk. Its assets are known after parsePackage().
    FileAssetPack(files::Path file, Origin origin);
    /// A pack that has still to be fetched from the address.
    FileAssetPack(files::Path file, std::string url, std::uint32_t crc, std::uint32_t size);

    const std::string& name() const override { return _fileName.pack; }
    /// The name of its first file, of which the version is, too.
    std::string fullName() const { return _files.front().path.filename(); }
    double version() const { return _fileName.version; }
    const std::vector<File>& allFiles() const { return _files; }
    AssetPackStatus status() const override { return _status; }
    /// As the index of downloads has them; 0 for a pack that was found on the disk.
    std::uint32_t crc() const { return _files.front().source.crc; }
    std::uint32_t size() const { return _files.front().source.size; }

    using IAssetPack::asset;
    std::shared_ptr<Asset> asset(std::string_view name) override;
    const std::vector<std::shared_ptr<Asset>>& assets() const override { return _assets; }

    /// Makes all of another pack a part of this one, which is loaded and downloaded as a whole.
    void takeOver(const FileAssetPack& part);
    /// Still to be downloaded, it becomes what a new release has in its place.
    void renew(const FileAssetPack& successor);

    /// Lists the assets. False when a file is damaged; what merely can't be read now is listed when it is loaded.
    bool parsePackage();
    void loadPackage() override;
    void downloadPackage() override;
    void standBack() override;
    double progress() const override;
    std::uint64_t downloadSize() const override;
    int failedDownloads() const override { return _failedDownloads; }
    bool isDamagedAtServer() const override;
    /// Whether the server has said at the last attempt that there is no such file.
    bool isGone() const { return _isGone; }
    void setSource(DownloadSource source) { _files.front().source = std::move(source); }
    /// Deletes what was downloaded.
    void deletePackage();

    /// The release of the last hold unloads the assets.
    void release() override;

private:
    /// None when all files are there.
    const File* firstMissing() const;
    void add(const std::shared_ptr<Asset>& asset);

    void loadAssets();
    void onAssetReady(Asset& asset);
    void onAssetFailed(Asset& asset);
    void finishLoading();
    void unload();

    void downloadNextFile();
    void download(const File& missing);
    void onDownloadProgress();
    void onDownloadEnded(PackDownload::End end, const std::string& cause);
    void onAllThere();
    void downloadLater();
    /// Deletes what is damaged, to be fetched anew, and loads the pack again. Mostly it is whole, and the system was
    /// short of something for a moment. As long as the files can't be read, it waits for that.
    void repair();
    void repairLater();
    void loadAgain();

    std::vector<File> _files;
    AssetPackFileName _fileName;
    AssetPackStatus _status = AssetPackStatus::available;

    std::vector<std::shared_ptr<Asset>> _assets;
    std::map<std::string, std::shared_ptr<Asset>, std::less<>> _assetsByName;
    bool _isListed = false;
    /// How many assets the current load still waits for.
    std::size_t _assetsToLoad = 0;
    /// Tells what is heard of this load from what comes too late.
    int _loadNumber = 0;

    /// Of the file at that index.
    std::shared_ptr<PackDownload> _download;
    std::size_t _awaited = 0;
    /// How many bytes the other files have that are there.
    std::uint64_t _formerBytes = 0;
    Alarm _pause;
    bool _isStandingBack = false;
    int _failedDownloads = 0;
    /// How many whole files have come damaged, since the last that was good.
    int _damagedDownloads = 0;
    bool _isGone = false;
    /// How often it was repaired since it has last loaded.
    int _repairs = 0;
    bool _isLoadedAfterDownload = false;
};

} // namespace sorbel
