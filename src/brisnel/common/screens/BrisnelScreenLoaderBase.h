#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/download/ResourceDownloadQueue.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/core/Named.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/game/ScreenLoader.h"
#include "sorbel/game/audio/GameAudioManager.h"

#include <deque>

namespace brisnel {

/// Everything is loaded, and the screen is made next.
struct ScreenLoaded : Named<"EVENT_COMPLETE"> {};

/// Loads what a screen of the game needs. Most loaders only say what that is:
///
///     class MachineLobbyLoader : public Described<MachineLobbyLoader, BrisnelScreenLoaderBase> {
///         std::vector<std::string> getAssetPackNames() override { return {"lobbyHud", screenKey()}; }
///         void loadConfigurations() override {
///             loadConfiguration<proto::MachineLobbyConfig>("lobby", [this](auto config) { _lobby->setConfig(config);
///             });
///         }
///     };
///
/// Whatever can't be loaded, or throws, ends the change of screens; the navigation then tells the player.
class BrisnelScreenLoaderBase : public Described<BrisnelScreenLoaderBase, ScreenLoader> {
public:
    void beforeLoad() override;
    void load() override;
    void unload() override;
    void afterUnload() override { _kept.clear(); }

protected:
    /// Part of the load. It has ended when it has returned and nothing blocks the load any more.
    using Step = std::function<void()>;

    /// One after the other. At first the packs and sounds, then the configurations.
    virtual std::deque<Step> getLoadSteps();
    virtual std::vector<std::string> getAssetPackNames() { return {}; }
    virtual std::vector<std::string> getAudioPackNames() { return {}; }
    /// For screens where Android players can be asked to connect with Facebook. The dialogs then come at once.
    void addLoginPack(std::vector<std::string>& names) const;
    /// What the layout of a loaded pack has of other packs, such as the button of a feature.
    void loadPiecesOf(const std::string& pack);
    /// Calls loadConfiguration() for each that the screen needs.
    virtual void loadConfigurations() {}

    /// The configuration service keeps what was loaded, and answers the next one who asks at once.
    template <class T>
    void loadConfiguration(const std::string& name, Callback<void(std::shared_ptr<const T>)> take = nullptr);

    /// The next step waits for the download, which the caller starts afterwards. It goes on when the player gives up
    /// the screen.
    void waitFor(std::shared_ptr<ResourceDownloadQueue> download);

    /// The next step waits until the answer is called. An answer to an earlier load has no effect on this one.
    Callback<void()> addLoadingBlock(const std::string& key);

private:
    void runNextStep();
    void loadAssetsAndAudio();
    void loadPack(const std::string& name);
    void loadAudioGroup(const std::string& name);
    /// What it throws ends the load. False if it did.
    bool attempt(const Step& work);

    Shared<Bus> _bus;
    Shared<IAssetManager> _assetManager;
    Shared<GameAudioManager> _audioManager;
    Shared<ConfigService> _configService;

    std::deque<Step> _steps;
    /// Of this load.
    std::shared_ptr<Barrier> _barrier = std::make_shared<Barrier>();
    std::vector<std::shared_ptr<PackHold>> _packs;
    std::vector<std::string> _audioGroups;
    std::shared_ptr<ResourceDownloadQueue> _download;
    /// The packs that the former screen has too.
    std::vector<std::shared_ptr<PackHold>> _kept;
};

template <class T>
void BrisnelScreenLoaderBase::loadConfiguration(const std::string& name,
                                                Callback<void(std::shared_ptr<const T>)> take) {
    const auto onLoaded = [this, take = std::move(take), done = addLoadingBlock("configuration " + name),
                           barrier = _barrier](std::shared_ptr<const T> config) {
        if (barrier == _barrier && (!take || attempt([&] { take(config); })))
            done();
    };
    _configService->getConfig<T>(name, bound(this, onLoaded));
}

} // namespace brisnel
