/*
 * Carries a pack from the server to usable assets. downloadPackage() fetches the missing files one
 * after another; when none is missing, onAllThere() lists their entries and makes the pack
 * available, and loadPackage() then loads the assets until finishLoading() reports it. A load that
 * fails goes through repair(), which deletes damaged downloads so that they are fetched again.
 * _status decides what a call does, _pause holds the retry that is pending, and _loadNumber tells
 * late answers of a background check from current ones.
 */
#include "sorbel/assets/FileAssetPack.h"

#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"
#include "sorbel/assets/AssetFactory.h"
#include "sorbel/assets/LanguageFilter.h"
#include "sorbel/assets/MemoryManager.h"
#include "sorbel/assets/ZipResourceLoader.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace sorbel {
namespace {

/// How often a load is repeated by itself. A pack that is no good each time was never any good.
constexpr int mostRepairs = 2;

/// Deletes a file that was downloaded, if it is there.
void remove(const FileAssetPack::File& file) {
    if (file.origin == FileAssetPack::Origin::application)
        return;
    try {
        files::remove(file.path);
    } catch (const std::exception& error) {
        logWarn("Could not delete pack :{}: {}", AssetPackFileName(file.path.filename()).pack, error.what());
    }
}

/// Deletes a download that is damaged. False when nobody knows, since the file can't be read now.
bool check(const FileAssetPack::File& file) {
    try {
        files::readParts(file.path, &checkZip);
    } catch (const files::Unreadable&) {
        return false;
    } catch (const std::exception&) {
        remove(file);
    }
    // Also true when the damaged file has just been deleted: the next loadPackage() finds it
    // missing and downloads it.
    return true;
}

} // namespace

AssetPackFileName::AssetPackFileName(const std::string& file) {
    // "lobby-xdpi-r12.pak" gives the pack "lobby", the tier "xdpi" and the version 12. With four
    // parts or more the tier is the third, and no version is read. The last dot ends the name, so
    // "lobby.sounds" keeps its own.
    const std::vector<std::string> parts = split(file.substr(0, file.rfind('.')), '-');
    pack = parts[0];
    if (parts.size() > 1)
        tier = parts[parts.size() > 3 ? 2 : 1];
    if (parts.size() == 3)
        version = parseNumber(std::string_view(parts[2]).substr(parts[2].find('r') + 1));
}

// The path has been moved into _files by the time the name is read, so _files must be declared
// before _fileName in the class.
FileAssetPack::FileAssetPack(files::Path file, Origin origin)
    : _files{{std::move(file), origin, {}}}, _fileName(_files.front().path.filename()) {}

FileAssetPack::FileAssetPack(files::Path file, std::string url, std::uint32_t crc, std::uint32_t size)
    : FileAssetPack(std::move(file), Origin::download) {
    setSource({std::move(url), crc, size});
    _status = AssetPackStatus::remote;
}

void FileAssetPack::takeOver(const FileAssetPack& part) {
    std::ranges::copy(part._files, std::back_inserter(_files));
    // The lowest status counts: one remote part makes an available pack remote, so that all of it
    // waits for the download.
    _status = std::min(_status, part._status);
    _isListed &= part._isListed;
    for (const auto& asset : part._assets)
        add(asset);
}

// Changes nothing once the files are there or while a transfer runs, unless the last attempt found
// the file gone. The count of damaged downloads starts anew only when the paths differ, since the
// same paths stand for the same damaged files.
void FileAssetPack::renew(const FileAssetPack& successor) {
    const bool isComing = _download && _download->isRunning() && !_isGone;
    if (_status > AssetPackStatus::downloading || isComing)
        return;
    if (isDamagedAtServer() && !std::ranges::equal(_files, successor._files, {}, &File::path, &File::path)) {
        _damagedDownloads = 0;
        _isStandingBack = false;
    }
    _files = successor._files;
    _fileName = successor._fileName;
    _download = nullptr;
    if (_status == AssetPackStatus::downloading)
        downloadNextFile();
}

const FileAssetPack::File* FileAssetPack::firstMissing() const {
    const auto missing = std::ranges::find_if(_files, [](const File& file) { return !exists(file.path); });
    return missing == _files.end() ? nullptr : &*missing;
}

// ---- The assets

bool FileAssetPack::parsePackage() {
    MemoryManager::instance().packEvent(name(), MemoryManager::parseStart);
    _isListed = false;
    // Collected apart from _assets, so that a failure in a later file leaves the former list as it
    // was.
    std::vector<std::shared_ptr<Asset>> assets;
    try {
        for (const File& file : _files) {
            // For each file anew: a name twice in one file is an error, whereas a second file may
            // repeat it and add() ignores that one.
            std::set<std::string> names;
            std::vector<ZipEntry> entries;
            files::readParts(file.path, [&](std::istream& stream) { entries = listZip(stream); });
            for (ZipEntry& entry : entries) {
                const std::size_t dot = entry.name.rfind('.');
                const std::string assetName = entry.name.substr(0, dot);
                if (!names.insert(assetName).second)
                    throw Error("two files are called " + assetName);
                const auto asset = createAsset(assetName, dot == std::string::npos ? "" : entry.name.substr(dot + 1));
                asset->setResourceLoader(create<ZipResourceLoader>(file.path, std::move(entry)));
                assets.push_back(asset);
            }
        }
    } catch (const files::Unreadable& error) {
        logWarn("{} is listed when it is loaded: {}", name(), error.what());
        // True, since nothing shows that the file is broken; _isListed stays false, and
        // loadAssets() tries again.
        return true;
    } catch (const std::exception& error) {
        logError("Could not parse {} cause : {}", name(), error.what());
        return false;
    }
    _isListed = true;
    _assets.clear();
    _assetsByName.clear();
    for (const auto& asset : selectForLanguage(assets, name()))
        add(asset);
    MemoryManager::instance().packEvent(name(), MemoryManager::parseEnd);
    return true;
}

/// Of two assets with the same name, the first file's counts.
void FileAssetPack::add(const std::shared_ptr<Asset>& asset) {
    if (!_assetsByName.try_emplace(asset->name(), asset).second)
        return;
    asset->setPack(sharedFrom(this));
    _assets.push_back(asset);
}

std::shared_ptr<Asset> FileAssetPack::asset(std::string_view assetName) {
    const auto found = _assetsByName.find(assetName);
    if (found == _assetsByName.end())
        return nullptr;
    MemoryManager::instance().assetRequested(found->first);
    return found->second;
}

void FileAssetPack::loadPackage() {
    if (_status == AssetPackStatus::loaded) {
        loadingSuccessSignal.dispatch(*this);
    } else if (_status == AssetPackStatus::available && !firstMissing()) {
        loadAssets();
    } else if (_status != AssetPackStatus::loading) {
        if (_status == AssetPackStatus::available)
            logWarn("Re-downloading Pack: {}", fullName());
        // onAllThere() calls loadPackage() again when this is set, and standBack() leaves such a
        // pack alone.
        _isLoadedAfterDownload = true;
        if (_status != AssetPackStatus::downloading || _isStandingBack)
            downloadPackage();
    }
}

void FileAssetPack::loadAssets() {
    logDebug("Loading Pack: {}", name());
    MemoryManager::instance().packEvent(name(), MemoryManager::loadStart);
    _status = AssetPackStatus::loading;
    if (!_isListed)
        parsePackage();
    if (!_isListed)
        return repair();
    _assetsToLoad = _assets.size();
    if (_assets.empty())
        finishLoading();
    // All at once, so that every core takes its share.
    for (std::size_t index = _assets.size(); index-- > 0 && _status == AssetPackStatus::loading;) {
        _assets[index]->assetReadySignal.add(bound<&FileAssetPack::onAssetReady>(this));
        _assets[index]->loadingFailureSignal.add(bound<&FileAssetPack::onAssetFailed>(this));
        _assets[index]->retain();
    }
}

void FileAssetPack::onAssetReady(Asset& asset) {
    asset.assetReadySignal.remove(bound<&FileAssetPack::onAssetReady>(this));
    MemoryManager::instance().assetLoaded(name(), asset.name(), asset.length());
    if (--_assetsToLoad == 0)
        finishLoading();
}

void FileAssetPack::finishLoading() {
    logDebug("Loaded Pack: {}", name());
    MemoryManager::instance().packEvent(name(), MemoryManager::loadEnd);
    _status = AssetPackStatus::loaded;
    _repairs = 0;
    loadedSignal.dispatch(*this);
    loadingSuccessSignal.dispatch(*this);
}

void FileAssetPack::onAssetFailed(Asset& asset) {
    logError("Failed to load Asset {} in Pack {}!", asset.name(), name());
    unload();
    repair();
}

void FileAssetPack::repair() {
    _status = AssetPackStatus::loading;
    // The check runs in the background on a copy of the file list, and self keeps the pack alive
    // meanwhile. If unload() comes in between, it raises _loadNumber, say from 5 to 6, and the
    // answer for 5 is dropped.
    Loop::current().background([self = sharedFrom(this), files = _files, load = ++_loadNumber] {
        const bool isReadable = std::ranges::all_of(files, &check);
        return std::function([self, load, isReadable] {
            if (self->_loadNumber != load)
                return;
            if (isReadable)
                self->loadAgain();
            else
                self->repairLater();
        });
    });
}

// Waiting doesn't use up a repair: the check is repeated after each pause until the files can be
// read or unload() stops it.
void FileAssetPack::repairLater() {
    constexpr double pauseMs = 1000;
    logWarn("{} can't be read now", fullName());
    _pause.set(pauseMs, bound<&FileAssetPack::repair>(this));
    heldUpSignal.dispatch(*this);
}

void FileAssetPack::loadAgain() {
    _status = AssetPackStatus::available;
    // After two repeated loads, the next failure is reported instead.
    if (_repairs == mostRepairs)
        return loadingFailureSignal.dispatch(*this);
    ++_repairs;
    loadPackage();
}

void FileAssetPack::release() {
    // Read before the count goes down. A pack that is downloading isn't touched when its last user
    // leaves.
    const bool isLast = retainCount() == 1;
    Described::release();
    if (isLast && (_status == AssetPackStatus::loading || _status == AssetPackStatus::loaded))
        unload();
}

void FileAssetPack::unload() {
    if (isLoaded())
        unloadingSignal.dispatch(*this);
    for (const auto& asset : _assets)
        asset->release();
    // Together with the stopped pause this cancels a repair, whether its check is running or still
    // to be repeated.
    ++_loadNumber;
    _pause.stop();
    _status = AssetPackStatus::available;
    logDebug("Unloaded Pack: {}", name());
}

void FileAssetPack::deletePackage() {
    std::ranges::for_each(_files, &remove);
}

// ---- The download

void FileAssetPack::downloadPackage() {
    _isStandingBack = false;
    downloadNextFile();
}

void FileAssetPack::standBack() {
    if (_status != AssetPackStatus::downloading || _isLoadedAfterDownload)
        return;
    // The status stays downloading. When the stopped transfer ends, downloadNextFile() starts
    // nothing while this is set, but goes on if downloadPackage() has cleared it by then.
    _isStandingBack = true;
    if (_download)
        _download->stop();
}

void FileAssetPack::downloadNextFile() {
    if (_download && _download->isRunning())
        return;
    const File* const missing = firstMissing();
    if (!missing) {
        onAllThere();
    } else if (missing->source.url.empty()) {
        logError("A file of pack {} is gone, and there is no address to fetch it from", name());
        if (_status == AssetPackStatus::downloading)
            _status = AssetPackStatus::remote;
        loadingFailureSignal.dispatch(*this);
    } else if (!_isStandingBack) {
        logInfo("Downloading Pack: {}", missing->path.filename().string());
        download(*missing);
    }
}

void FileAssetPack::download(const File& missing) {
    const auto index = static_cast<std::size_t>(&missing - _files.data());
    // A retry of the same file keeps its PackDownload. Another file gets a new one, and the sizes
    // of the files already there become the base for progress().
    if (!_download || _awaited != index) {
        _awaited = index;
        _formerBytes = 0;
        for (const File& file : _files)
            _formerBytes += exists(file.path) ? file.source.size : 0;
        _download = create<PackDownload>(missing.path, missing.source);
        _download->progressed.add(bound<&FileAssetPack::onDownloadProgress>(this));
        _download->ended.add(bound<&FileAssetPack::onDownloadEnded>(this));
    }
    _status = AssetPackStatus::downloading;
    _pause.stop();
    _download->start();
}

double FileAssetPack::progress() const {
    if (_status != AssetPackStatus::downloading || !_download)
        return _status == AssetPackStatus::remote ? 0 : 1;
    // With files of 100, 200 and 300 bytes, the first there and 50 bytes of the second, this comes
    // to (100 + 50) / 600 = 0.25. The bounds below cover a total of 0 and transfers longer than
    // the index says.
    const auto bytes = static_cast<double>(_formerBytes + _download->bytes());
    return std::min(1., bytes / static_cast<double>(std::max<std::uint64_t>(1, downloadSize())));
}

std::uint64_t FileAssetPack::downloadSize() const {
    std::uint64_t bytes = 0;
    for (const File& file : _files)
        bytes += file.source.size;
    return bytes;
}

bool FileAssetPack::isDamagedAtServer() const {
    constexpr int worthTrying = 2;
    return _damagedDownloads >= worthTrying;
}

void FileAssetPack::onDownloadProgress() {
    // Bytes are coming, so the next pause is short again. _damagedDownloads stays, since a damaged
    // file brings bytes as well.
    _failedDownloads = 0;
    downloadingProgressSignal.dispatch(*this);
}

void FileAssetPack::onDownloadEnded(PackDownload::End end, const std::string& cause) {
    // Keeps the download alive while its own signal runs, as downloadNextFile() may replace
    // _download.
    const auto held = _download;
    _isGone = end == PackDownload::End::gone;
    if (end == PackDownload::End::stored) {
        files::syncLater(_files[_awaited].path);
        downloadNextFile();
    } else if (end == PackDownload::End::stopped) {
        // Somebody may want it again by now.
        downloadNextFile();
    } else if (end == PackDownload::End::notStored) {
        logWarn("Pack File Save Failed: {}, cause : {}", fullName(), cause);
        // A file that can't be stored isn't tried again by itself; it takes another call of
        // downloadPackage() or loadPackage().
        _status = AssetPackStatus::remote;
        _isLoadedAfterDownload = false;
        loadingFailureSignal.dispatch(*this);
    } else {
        logWarn("Download Pack Fail: {}, cause : {}", fullName(), cause);
        _damagedDownloads += end == PackDownload::End::damaged;
        downloadLater();
    }
}

void FileAssetPack::downloadLater() {
    // A broken connection costs next to nothing, and a whole file all of its bytes.
    constexpr double msMoreEachTime = 500, longestMs = 3000, longestMsWhileDamaged = 300'000;
    ++_failedDownloads;
    // Damaged files double the pause: 1000 ms after the first, 2000 after the second, 256,000
    // after the ninth, and 300,000 from the tenth on. Other failures add 500 ms each, up to 3000
    // from the sixth.
    const double pauseMs = _damagedDownloads > 0
                               ? std::min(std::ldexp(msMoreEachTime, _damagedDownloads), longestMsWhileDamaged)
                               : std::min(_failedDownloads * msMoreEachTime, longestMs);
    _pause.set(pauseMs, bound<&FileAssetPack::downloadNextFile>(this));
    downloadFailedSignal.dispatch(*this);
}

void FileAssetPack::onAllThere() {
    _download = nullptr;
    if (!parsePackage()) {
        // parsePackage() doesn't tell which file is at fault, so every downloaded one goes and is
        // fetched again.
        deletePackage();
        ++_damagedDownloads;
        downloadLater();
        return;
    }
    _failedDownloads = _damagedDownloads = 0;
    _status = AssetPackStatus::available;
    signalAvailable.dispatch(*this);
    // Cleared before the call, so that a later download doesn't load the pack unasked.
    if (std::exchange(_isLoadedAfterDownload, false))
        loadPackage();
}

} // namespace sorbel
