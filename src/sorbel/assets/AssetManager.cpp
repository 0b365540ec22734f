/*
 * Holds the packs by name and finds assets and textures in them. The constructor has an
 * AssetsPacksBuilder choose from the application's packs, the downloaded ones and the DLC index;
 * renew() repeats that choice and passes the outcome on to the pack objects that exist already.
 * Textures are found through a table for each pack, which is filled by the first lookup that finds
 * the pack loaded.
 */
#include "sorbel/assets/AssetManager.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/files/OwnFiles.h"
#include "sorbel/assets/AssetError.h"
#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/assets/TextureAsset.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <ranges>

namespace sorbel {

AssetManager::AssetManager(files::Path applicationPacksDirectory, files::Path dlcPacksDirectory,
                           const DlcIndex& dlcIndex, std::string dlcBaseUrl, std::optional<DeviceCategory> category)
    : _applicationPacksDirectory(std::move(applicationPacksDirectory)),
      _dlcPacksDirectory(std::move(dlcPacksDirectory)), _dlcBaseUrl(std::move(dlcBaseUrl)) {
    // Set before build(), which hands the category's name to the builder.
    _deviceCategory = category.value_or(DeviceCategory());
    // The directory has to exist, and be rid of leftover temporaries, before the builder goes
    // through it.
    files::makeDirectory(_dlcPacksDirectory);
    files::removeTemporaries(_dlcPacksDirectory);
    const AssetsPacksBuilder builder = build(dlcIndex);
    // Done only here: renew() builds anew without this step.
    builder.removeTheRest();
    _packs = builder.packs();
    _updates = builder.updates();
    for (const auto& [name, pack] : _packs)
        announce(*pack);
    _remoteAssetPackBytes = builder.remoteBytes();
}

AssetsPacksBuilder AssetManager::build(const DlcIndex& dlcIndex) const {
    AssetsPacksBuilder builder(_deviceCategory.name, _dlcPacksDirectory, _dlcBaseUrl);
    builder.addLocalPacks(_applicationPacksDirectory, FileAssetPack::Origin::application);
    builder.addLocalPacks(_dlcPacksDirectory, FileAssetPack::Origin::download);
    // Comes last, when the builder has been given the packs of both directories to choose from.
    builder.choosePacks(dlcIndex);
    return builder;
}

// The pack objects stay and take over from their successors, so pointers handed out earlier remain
// good. A name that only the new index has isn't added to either map.
bool AssetManager::renew(const DlcIndex& dlcIndex) {
    const AssetsPacksBuilder builder = build(dlcIndex);
    for (const auto& [name, update] : _updates)
        if (const auto successor = valueIn(builder.updates(), name))
            update->renew(*successor);
    bool hasAll = true;
    for (const auto& [name, pack] : _packs)
        if (const auto successor = valueIn(builder.packs(), name))
            pack->renew(*successor);
        else
            hasAll &= !pack->isGone();
    // A pack without a successor counts as missing only if it is gone. Of three packs, two with
    // successors and one without, the answer is true while the third still has what it needs, and
    // false once isGone() holds for it.
    return hasAll;
}

std::vector<std::shared_ptr<IAssetPack>> AssetManager::updates() const {
    const auto packs = std::views::values(_updates);
    return {packs.begin(), packs.end()};
}

// Throws a plain Error, unlike presentPack(): a handler for AssetError alone doesn't catch it.
std::shared_ptr<IAssetPack> AssetManager::assetPack(std::string_view name) {
    if (const auto* pack = findIn(_packs, name))
        return *pack;
    std::string message =
        fmt::format("Package {} not found! Please double check it is present in the resource folder.", name);
    if (BuildGlobalProperties::isDebug()) {
        message += "\nAvailable packages: [ ";
        for (const auto& [known, pack] : _packs)
            message += known + ", ";
        message += "]";
    }
    throw Error(message);
}

void AssetManager::enqueuePack(const std::shared_ptr<IAssetPack>& pack) {
    logDebug("Enqueuing pack {}", pack->name());
    _loadingQueue->enqueuePack(pack);
}

// The reference is to a pack that _packs owns, so it must not outlive the manager's hold on it.
FileAssetPack& AssetManager::presentPack(std::string_view name) const {
    if (const auto* pack = findIn(_packs, name))
        return **pack;
    throw AssetError(fmt::format("Package {} is not present", name));
}

std::shared_ptr<Asset> AssetManager::asset(std::string_view assetName, std::string_view packName) {
    if (!packName.empty()) {
        FileAssetPack& pack = presentPack(packName);
        const auto asset = pack.asset(assetName);
        if (!asset)
            throw AssetError::notInPack(assetName, packName);
        // Only a warning: the caller gets the asset, but may find nothing loaded in it yet.
        if (!pack.isLoaded())
            logWarn("Accessing the asset {} from a package {} that is not yet loaded", assetName, packName);
        return asset;
    }
    logWarn("Getting the asset{} without specifying the package name, please use getAsset(assetName, packageName); "
            "instead",
            assetName);
    // The first pack that has the name wins, so if two packs share an asset name, the order of
    // _packs decides.
    for (const auto& [name, pack] : _packs)
        if (auto asset = pack->asset(assetName))
            return asset;
    throw AssetError(fmt::format("Asset {} is not present", assetName));
}

std::shared_ptr<Asset> AssetManager::findTextureAsset(const std::string& name, const std::string& packName) {
    FileAssetPack& pack = presentPack(packName);
    // This creates an empty table even when the pack isn't loaded. It stays empty then, and the
    // next lookup tries again; once filled, it isn't built anew.
    TextureTable& table = _textureTables[packName];
    // Atlases know their regions only while they are loaded.
    if (table.empty() && pack.isLoaded()) {
        for (const auto& asset : pack.assets()) {
            // An atlas "ui" with the regions "ok" and "back" adds ok → ui and back → ui, a bitmap
            // "logo" adds logo → logo. Of two assets with the same texture name, the later one
            // stays in the table.
            if (const auto atlas = std::dynamic_pointer_cast<TextureAsset>(asset))
                for (std::string& region : atlas->textureNames())
                    table[std::move(region)] = asset->name();
            else if (std::dynamic_pointer_cast<BitmapAsset>(asset))
                table[asset->name()] = asset->name();
        }
    }
    if (const std::string* assetName = findIn(table, name))
        return pack.asset(*assetName);
    // Also reached when the pack isn't loaded yet, since its table is still empty.
    logError("No asset for the texture {} of pack :{}", name, packName);
    return nullptr;
}

std::string AssetManager::getPackUsage() const {
    std::string usage;
    for (const auto& [name, pack] : _packs) {
        const TextureTable* textures = findIn(_textureTables, name);
        // Leaves out packs whose textures nobody has looked up, and those whose lookups all came
        // before loading, which left an empty table.
        if (!pack->isLoaded() || !textures || textures->empty())
            continue;
        usage += name + '\n';
        // Names the atlases alone; bitmaps count for the table but aren't listed.
        for (const auto& asset : pack->assets())
            if (std::dynamic_pointer_cast<TextureAsset>(asset))
                usage += "  " + asset->name() + '\n';
    }
    return usage;
}

std::shared_ptr<Texture> AssetManager::texture(const std::string& name, const std::string& packName) {
    const auto asset = findTextureAsset(name, packName);
    // The table leads to the asset, and the atlas then needs the region's own name. If nothing was
    // found, both casts give null and so does the method.
    if (const auto atlas = std::dynamic_pointer_cast<TextureAsset>(asset))
        return atlas->texture(name);
    const auto bitmap = std::dynamic_pointer_cast<BitmapAsset>(asset);
    return bitmap ? bitmap->texture() : nullptr;
}

std::shared_ptr<Texture> AssetManager::texture(const std::string& name, const std::string& packName,
                                               const std::string& id, const Rect& frame) {
    const auto atlas = std::dynamic_pointer_cast<TextureAsset>(findTextureAsset(name, packName));
    // Only an atlas makes use of the id and the frame. For a bitmap they are dropped and the whole
    // texture is returned.
    return atlas ? atlas->texture(name, id, frame) : texture(name, packName);
}

} // namespace sorbel
