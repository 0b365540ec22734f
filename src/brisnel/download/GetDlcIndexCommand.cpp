/*
 * Leads from one answer to the next: the index from the server, the table of device categories, a
 * wish that makes the asset manager, and the check for disk space. Each step begins in the
 * callback of the one before it, while the fields hold the table, the wish and the manager. The
 * manager is mapped in the injector only when there is space enough, right before
 * InitAssetManagerCommand runs.
 */
#include "brisnel/download/GetDlcIndexCommand.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/FileUtils.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/download/ResourceDownloadQueue.h"
#include "platform/context/CommandMap.h"
#include "platform/core/Log.h"
#include "proto/Bootstrap.h"
#include "sorbel/assets/CacheableConfig.h"
#include "sorbel/game/assets/InitAssetManagerCommand.h"

namespace brisnel {
namespace {

constexpr const char* DEVICE_CONFIG_ID = "deviceConfig";
constexpr const char* DEVICE_CONFIG_URL = "app:/config/devices-categories.xml";

/// What nobody waits for can come later, such as the packs of a machine that the player has given up.
void followDownloads(const AssetManager& assets, Bus& bus, const std::shared_ptr<ErrorHandlingService>& errors) {
    // One listener serves the packs and their updates. A count of 1 keeps the alert away and 2
    // brings it, but a file that is gone is told of in either case. The cast is to a reference, so
    // these packs have to be of the class FileAssetPack.
    const auto onFailed = bound(&bus, [&bus, errors](IAssetPack& pack) {
        constexpr int heldByLoadingQueue = 1;
        if (pack.retainCount() > heldByLoadingQueue)
            tellOfFailedDownload(pack, *errors);
        if (dynamic_cast<FileAssetPack&>(pack).isGone())
            bus.tell(ListedFileMissing{});
    });
    for (const auto& [name, known] : assets.assetPacks())
        known->downloadFailedSignal.add(onFailed);
    for (const auto& update : assets.updates())
        update->downloadFailedSignal.add(onFailed);
}

} // namespace

void GetDlcIndex::write(Record& values) {
    values.set("platform", BuildConfigModel::detectDlcPlatform());
}

void GetDlcIndexCommand::execute() {
    // Whoever waits ends with the application.
    injector().mapValue(sharedFrom(this));
    // The index is copied into the closures, because the reference need not outlast this call
    // while the table and the wish come later.
    const auto detect = [this](const DlcIndex& index) {
        const auto make = [this, index](pugi::xml_node table) {
            constexpr double firstPauseMs = 500;
            const auto ask = [this, index, category = DeviceCategory::detect(table)] {
                makeAssetManager(index, category);
            };
            _packs = create<Wish>(bound(this, ask), firstPauseMs);
            // Listens before the wish begins, so that a refusal on the first attempt is heard too.
            _packs->delayed.add(bound<&GetDlcIndexCommand::tellOfRefusal>(this));
            _packs->begin();
        };
        _categories = loadCacheableConfig(DEVICE_CONFIG_ID, DEVICE_CONFIG_URL, bound(this, make));
    };
    server().ask(GetDlcIndex{}, bound(this, detect));
}

void GetDlcIndexCommand::makeAssetManager(const DlcIndex& index, const std::optional<DeviceCategory>& category) {
    const auto paths = injector().get<BrisnelFilePaths>();
    const auto& bootstrap = injector().get<BrisnelConfigModel>()->bootstrapConfig;
    _assets = create<AssetManager>(paths->assetsApplicationDirectory(), paths->assetsDlcDirectory(), index,
                                   bootstrap->assetConfig->clientAssetBaseUrl, category);
    // Reached only if the manager could be made: an exception from its constructor leaves the wish
    // ungranted.
    _packs->granted();
    const auto errors = injector().get<ErrorHandlingService>();
    errors->withdraw(*_packs);
    followDownloads(*_assets, bus(), errors);
    checkSpace();
}

void GetDlcIndexCommand::tellOfRefusal() {
    // The wish is also the key of the alert, by which makeAssetManager withdraws it.
    injector().get<ErrorHandlingService>()->displayRefusedFilesError([packs = _packs] { packs->begin(); },
                                                                     _packs.get());
}

void GetDlcIndexCommand::checkSpace() {
    // With 300 MB to come and 100 MB to keep free, 400 MB are needed and the alert names 600 MB.
    // Another attempt works out the sum anew.
    const std::uint64_t needed =
        _assets->remoteAssetPackBytes() + injector().get<BrisnelFilePaths>()->minSpaceRequiredBytes();
    if (!FileUtils::hasSpaceAvailable(files::storageDirectory(), needed)) {
        logWarn("Not enough disk space!");
        // Half as much again, so that the player need not come back soon.
        injector().get<ErrorHandlingService>()->displayNotEnoughSpaceError(
            needed + needed / 2, [command = sharedFrom(this)] { command->checkSpace(); });
        return;
    }
    injector().mapValue(_assets);
    injector().mapAlias<IAssetManager, AssetManager>();
    commandMap().execute<InitAssetManagerCommand>();
}

} // namespace brisnel
