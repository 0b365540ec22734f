/*
 * Loads a suite's lobby by adding to the steps of the base class: the suite's resources are
 * fetched first, and the HUD pieces and an interstitial come at the end. The screen's key is the
 * suite's id, from which the asset packs follow.
 */
#include "brisnel/lobby/MachineLobbyLoader.h"

#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/ui/SlotMachineViews.h"
#include "platform/runtime/Error.h"

namespace brisnel {

const proto::SuiteConfig& MachineLobbyLoader::suite() const {
    const proto::SuiteConfig* const config = _catalogue->getSuiteConfigById(screenKey());
    // Throwing here lets the callers use the suite without a check for null.
    if (!config)
        throw Error("The catalogue has no suite " + screenKey());
    return *config;
}

std::deque<MachineLobbyLoader::Step> MachineLobbyLoader::getLoadSteps() {
    std::deque<Step> steps = Described::getLoadSteps();
    steps.push_front([this] { downloadResources(); });
    // Features have their buttons there.
    steps.push_back([this] { loadPiecesOf("lobbyHud"); });
    steps.push_back([this] { ShowInterstitial::before(*_bus, addLoadingBlock("interstitial")); });
    return steps;
}

void MachineLobbyLoader::downloadResources() {
    // The start has done it for the first lobby.
    if (std::exchange(_catalogue->initialLoadingScreen, false))
        return;
    _machines->standBack();
    // A download that is still going on from an earlier call is waited for again instead of being
    // started twice.
    if (!_download) {
        _download = create<ResourceDownloadQueue>();
        _download->addResources(suite().dlcResources);
        _loadingScreen->follow(_download);
        _download->signalComplete.addOnce(bound(this, [this] { _download = nullptr; }));
    }
    // The completion handler sets _download to null, so this copy keeps the queue at hand even if
    // it completes during startDownload.
    const auto download = _download;
    waitFor(download);
    download->startDownload();
}

std::vector<std::string> MachineLobbyLoader::getAssetPackNames() {
    std::vector<std::string> names{"ui", "lobbyHud", suite().avatarPack, suite().id, slotIconsPackOf(suite().id)};
    addLoginPack(names);
    return names;
}

void MachineLobbyLoader::loadConfigurations() {
    loadConfiguration<proto::MachineLobbyConfig>("lobby",
                                                 [this](auto config) { _lobby->setConfig(std::move(config)); });
}

} // namespace brisnel
