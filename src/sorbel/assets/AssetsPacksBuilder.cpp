/*
 * Decides which pack file stands for each name. addLocalPacks() collects what is on the disk in
 * _local, and choosePacks() matches that against the index: what is played now goes to _packs, and
 * what has still to come for a pack with an older version goes to _updates. Parts with dotted
 * names are joined last, after the bytes to download have been summed. removeTheRest() deletes
 * downloads that neither _packs nor _listed names, so it must run after choosePacks().
 */
#include "sorbel/assets/AssetsPacksBuilder.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>
#include <ranges>
#include <set>

namespace sorbel {
namespace {

constexpr std::string_view packageExtension = ".pak";

/// The server's index must not name a file outside the folder of downloads.
bool isSafe(const std::string& filename) {
    // The name needs something before the extension, so ".pak" alone is refused. The length 3
    // keeps the zero character in the set, where a plain literal would end at it.
    return filename.size() > packageExtension.size() && filename.ends_with(packageExtension) &&
           filename.find_first_of(std::string_view("/\\\0", 3)) == std::string::npos;
}

bool isRemote(const FileAssetPack& pack) {
    return pack.status() == AssetPackStatus::remote;
}

auto writtenAt(const std::shared_ptr<FileAssetPack>& pack) {
    return last_write_time(pack->allFiles().front().path);
}

/// A pack without a revision stays for good.
bool isOutdated(const FileAssetPack& known, const FileAssetPack& remote) {
    return known.version() > 0 && known.version() != remote.version();
}

} // namespace

bool AssetsPacksBuilder::isForDevice(const std::string& tier) const {
    // Either tier may contain the other: "xdpipvr" files serve an "xdpi" device and the reverse.
    // An empty tier would fit every device, which is why addLocalPacks() skips such files first.
    return tier == "all" || tier.find(_tier) != std::string::npos || _tier.find(tier) != std::string::npos;
}

void AssetsPacksBuilder::addLocalPacks(const files::Path& directory, FileAssetPack::Origin origin) {
    if (!exists(directory)) {
        logError("Directory is missing {}", directory.string());
        return;
    }
    for (const files::Path& file : files::list(directory)) {
        if (file.extension() != packageExtension || is_directory(file))
            continue;
        const std::string tier = AssetPackFileName(file.filename()).tier;
        if (tier.empty()) {
            logWarn("The name of {} tells no tier", file.string());
            continue;
        }
        const auto pack = create<FileAssetPack>(file, origin);
        // A file that can't be read at the moment also passes parsePackage() and stays.
        // deletePackage() leaves the application's own files alone.
        if (isForDevice(tier) && pack->parsePackage())
            _local[pack->name()].push_back(pack);
        else
            pack->deletePackage();
    }
}

void AssetsPacksBuilder::choosePacks(const DlcIndex& index) {
    for (const AssetPackGroupIndex& group : index.assetPackGroups) {
        const AssetPackIndex* variant = group.variantFor(_tier);
        if (!variant)
            logWarn("There is no pack {} for the tier {}", group.name, _tier);
        else if (!isSafe(variant->filename()))
            logError("The index has an impossible file: {}", variant->src);
        else if (const Pack pack = packOf(*variant))
            _listed[pack->name()] = pack;
    }
    chooseListed();
    for (const auto& [name, versions] : _local)
        if (!_listed.contains(name))
            _packs[name] = std::ranges::max(versions, {}, [](const Pack& pack) {
                // True is greater than false, so an application file beats any download, and the
                // time decides among files of one origin.
                return std::pair(pack->allFiles().front().origin == FileAssetPack::Origin::application,
                                 writtenAt(pack));
            });
    for (const auto& [name, pack] : _packs)
        if (isRemote(*pack))
            _remoteBytes += pack->size();
    joinParts();
}

AssetsPacksBuilder::Pack AssetsPacksBuilder::packOf(const AssetPackIndex& variant) {
    const DownloadSource source{joinPath(_dlcBaseUrl, variant.src), variant.crc, variant.length};
    const auto remote =
        create<FileAssetPack>(_dlcPacksDirectory / variant.filename(), source.url, source.crc, source.size);
    // The directory that was added last is searched first.
    for (const Pack& known : std::views::reverse(valueIn(_local, remote->name()))) {
        if (isOutdated(*known, *remote))
            continue;
        if (known->fullName() == remote->fullName())
            known->setSource(source);
        return known;
    }
    return remote;
}

AssetsPacksBuilder::Pack AssetsPacksBuilder::formerOf(std::string_view name) const {
    Pack former;
    for (const Pack& pack : valueIn(_local, name))
        if (pack != valueIn(_listed, name) && (!former || writtenAt(pack) > writtenAt(former)))
            former = pack;
    return former;
}

std::string AssetsPacksBuilder::wholeOf(const std::string& name) const {
    const std::string whole = name.substr(0, name.find('.'));
    return _listed.contains(whole) || _local.contains(whole) ? whole : name;
}

void AssetsPacksBuilder::chooseListed() {
    // An older version of a pack may have had all in one file.
    const auto hasFormer = [this](const std::string& name) { return formerOf(name) || formerOf(wholeOf(name)); };
    // These hold whole names, not parts. One remote part with nothing older puts its whole in
    // awaited, and then the new files of all its parts are taken instead of a mixture of old and
    // new.
    std::set<std::string> updated, awaited;
    for (const auto& [name, pack] : _listed)
        if (isRemote(*pack))
            (hasFormer(name) ? updated : awaited).insert(wholeOf(name));
    for (const auto& [name, pack] : _listed) {
        const bool isUpdated = updated.contains(wholeOf(name)) && !awaited.contains(wholeOf(name));
        // A part that is already there in its new version still yields to its former one, so that
        // old parts play with old ones until the update is complete.
        const Pack former = isUpdated ? formerOf(name) : nullptr;
        if (isUpdated && isRemote(*pack))
            _updates[name] = pack;
        if (former && isRemote(*pack) && former->allFiles().front().origin == FileAssetPack::Origin::download)
            // Should it be damaged, the new one takes its place at once.
            former->setSource(pack->allFiles().front().source);
        // A new part without a former one of its own, such as "lobby.sounds" where the old "lobby"
        // had all in one file, stays out of _packs.
        if (former || !_updates.contains(name))
            _packs[name] = former ? former : pack;
    }
}

void AssetsPacksBuilder::removeTheRest() const {
    // _listed counts too: an update that is already downloaded may be waiting for its other parts
    // while the former pack is in _packs.
    std::set<files::Path> useful;
    for (const Packs* const packs : {&_packs, &_listed})
        for (const auto& [name, pack] : *packs)
            for (const FileAssetPack::File& file : pack->allFiles())
                useful.insert({file.path, PackDownload::partOf(file.path)});
    for (const auto& [name, versions] : _local)
        for (const Pack& pack : versions)
            if (!useful.contains(pack->allFiles().front().path))
                pack->deletePackage();
    for (const files::Path& file : files::list(_dlcPacksDirectory))
        if (file.extension() == PackDownload::partExtension && !useful.contains(file))
            files::remove(file);
}

// Only the first dot splits: "lobby.sounds.en" goes into "lobby" if that is in _packs, and
// otherwise stays a pack of its own. The whole itself isn't erased, so the iterator to it stays
// valid.
void AssetsPacksBuilder::joinParts() {
    std::erase_if(_packs, [this](const auto& part) {
        const std::string& name = part.first;
        const auto whole = _packs.find(std::string_view(name).substr(0, name.find('.')));
        if (whole == _packs.end() || whole->first == name)
            return false;
        whole->second->takeOver(*part.second);
        return true;
    });
}

} // namespace sorbel
