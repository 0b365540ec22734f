#include "sorbel/assets/AssetsPacksBuilder.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "sorbel/core/TextUtils.h"

namespace sorbel {
namespace {

constexpr std::string_view packageExtension = ".pak";

/// The server's index must not name a file outside the folder of downloads.
bool isSafe(const std::string& filename) {
    return filename.size() > packageExtension.size() && filename.ends_with(packageExtension) &&
           filename.find_first_of(std::string_view("/\\\0", 3)) == std::string::npos;
}

/// A pack without a revision stays for good.
bool isOutdated(const FileAssetPack& known, const FileAssetPack& remote) {
    return known.version() > 0 && known.version() != remote.version();
}

} // namespace

bool AssetsPacksBuilder::isForDevice(const std::string& tier) const {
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
        if (isForDevice(tier) && pack->parsePackage())
            (origin == FileAssetPack::Origin::application ? _shipped : _downloaded)[pack->name()] = pack;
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
        else
            choosePack(*variant);
    }
    for (const Packs* local : {&_shipped, &_downloaded})
        for (const auto& [name, pack] : *local)
            if (!_packs.contains(name))
                take(pack);
    joinParts();
}

void AssetsPacksBuilder::choosePack(const AssetPackIndex& variant) {
    const std::string url = joinPath(_dlcBaseUrl, variant.src);
    const auto remote =
        create<FileAssetPack>(_dlcPacksDirectory / variant.filename(), url, variant.crc, variant.length);
    for (const Packs* local : {&_downloaded, &_shipped}) {
        const auto known = local->find(remote->name());
        if (known == local->end() || isOutdated(*known->second, *remote))
            continue;
        if (known->second->fullName() == remote->fullName())
            known->second->setUrl(url);
        take(known->second);
        return;
    }
    take(remote);
    _remoteBytes += variant.length;
}

/// What was downloaded and isn't taken is deleted.
void AssetsPacksBuilder::take(const std::shared_ptr<FileAssetPack>& pack) {
    _packs[pack->name()] = pack;
    const auto downloaded = valueIn(_downloaded, pack->name());
    if (!downloaded || downloaded == pack)
        return;
    logInfo("{} is outdated. Replacing: {} with: {}", pack->name(), downloaded->fullName(), pack->fullName());
    downloaded->deletePackage();
}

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
