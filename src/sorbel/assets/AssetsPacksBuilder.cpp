#include "sorbel/assets/AssetsPacksBuilder.h"

#include "platform/core/Log.h"
#include "sorbel/core/TextUtils.h"

namespace sorbel {
namespace {

using platform::create;
namespace files = platform::files;

constexpr platform::Logger logger("ASSETS");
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
        logger.error("Directory is missing {}", directory.string());
        return;
    }
    for (const files::Path& file : files::list(directory)) {
        if (file.extension() != packageExtension || is_directory(file))
            continue;
        const std::string tier = AssetPackFileName(file.filename()).tier;
        if (tier.empty()) {
            logger.warn("The name of {} tells no tier", file.string());
            continue;
        }
        if (!isForDevice(tier))
            continue;
        const auto pack = create<FileAssetPack>(file, origin);
        if (pack->parsePackage())
            _packs[pack->name()] = pack;
        else
            pack->deletePackage();
    }
}

void AssetsPacksBuilder::addRemotePacks(const DlcIndex& index) {
    for (const AssetPackGroupIndex& group : index.assetPackGroups) {
        const AssetPackIndex* variant = group.variantFor(_tier);
        if (!variant)
            logger.warn("There is no pack {} for the tier {}", group.name, _tier);
        else if (!isSafe(variant->filename()))
            logger.error("The index has an impossible file: {}", variant->src);
        else
            addRemotePack(*variant);
    }
}

void AssetsPacksBuilder::addRemotePack(const AssetPackIndex& variant) {
    const std::string url = joinPath(_dlcBaseUrl, variant.src);
    const auto remote =
        create<FileAssetPack>(_dlcPacksDirectory / variant.filename(), url, variant.crc, variant.length);
    auto& known = _packs[remote->name()];
    if (known && !isOutdated(*known, *remote)) {
        if (known->fullName() == remote->fullName())
            known->setUrl(url);
        return;
    }
    if (known) {
        logger.info("{} is outdated. Replacing: {} with: {}", known->name(), known->fullName(), remote->fullName());
        known->deletePackage();
    }
    known = remote;
    _remoteBytes += variant.length;
}

} // namespace sorbel
