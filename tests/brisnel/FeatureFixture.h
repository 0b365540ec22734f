#pragma once

#include "brisnel/Play.h"
#include "brisnel/common/AnalyticsRecorder.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/SilentServer.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/save/FakeSaves.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/TemporaryStorage.h"
#include "platform/context/Bus.h"
#include "platform/files/Xml.h"
#include "server/Release.h"
#include "sorbel/GameFixture.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/assets/InitAssetManagerCommand.h"
#include "sorbel/rest/RESTServiceManager.h"

#include <fmt/format.h>

namespace brisnel {

/// The configurations of the sample content, each at once.
class SampleConfigurations : public platform::Described<SampleConfigurations, platform::Object, ConfigService> {
protected:
    // onSuccess runs before this returns, with the message read from the release's file of that
    // name. The failure callback isn't called, so it has no name.
    void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                 platform::Callback<void()>) override {
        proto::AnyMessage message(type);
        message.read(_release.files.at(name).bytes);
        onSuccess(message);
    }

private:
    const server::Release _release = server::readRelease(PACKED_CONTENT "/downloads");
};

/// One feature in the game's shell, on the sample content: no start, no server, and no other feature. There is a new
/// player, whose changes are kept in `saves`. A test begins with setUp<GiftSetupCommand>().
class FeatureFixture : public GameFixture {
protected:
    FeatureFixture() {
        failOnErrors(loop);
        injector().mapValue<ConfigService>(platform::create<SampleConfigurations>());
        const auto servers =
            platform::parseXml(platform::files::read(PACKED_CONTENT "/application/config/rest_config.xml"));
        injector().mapValue(
            platform::create<sorbel::RESTServiceManager>(sorbel::RESTServiceModel(servers.document_element())));
        injector().mapSingleton<Server, SilentServer>();
        injector().mapSingleton<LoginModel>();
        injector().mapSingleton<KillSwitchService>();
        injector().mapSingleton<AnonAuthSecret>();
        injector().mapSingleton<SessionTokenPersistence>();
        injector().mapSingleton<AuthPersistentExternalLoginFlags>();
        injector().mapSingleton<OrxId>();
        injector().mapSingleton<AuthService>();
        injector().mapSingleton<DialogQueue>();
        injector().mapSingleton<AnalyticsService, AnalyticsRecorder>();
        injector().mapValue<SaveService>(saves);
        injector().mapSingleton<SaveDeltaHelper>();
        // Both need the mappings above: openAssets runs a command in the game's context, and
        // makePlayer asks for ConfigService and OrxId.
        openAssets();
        makePlayer();
    }

    template <class SetupCommand>
    void setUp() {
        game->context()->commandMap()->execute<SetupCommand>();
    }
    /// As when somebody signs in, or the same player is loaded anew.
    void load(const proto::PlayerStats& progress) {
        // The old player is sent off before anything changes, and the new one is announced only
        // when id and progress are in place, so that listeners of PlayerLoaded read the new
        // values.
        bus().tell(PlayerLeaves{});
        bus().tell(PlayerReplaced{});
        get<OrxId>().value = progress.id;
        get<PlayerStatsModel>().readFromMessage(progress);
        bus().tell(PlayerLoaded{});
        bus().tell(PlayerReady{});
    }
    /// The player's account in that network opens the game that is played.
    void link(LoginEndpointType network) { get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(network, true); }

    template <class Model>
    Model& get() {
        return *injector().get<Model>();
    }

    /// Has each event of that kind written to `told`, with one of its fields: note(&LeveledUp::level).
    template <class Content, class Field>
    void note(Field Content::* field) {
        bus().on([this, field](const Content& event) {
            // Cuts the type after its first underscore: "LevelEvent_LEVELED_UP" with a level of 5
            // is noted as "LEVELED_UP 5". Without an underscore, npos + 1 is 0 and the whole type
            // stays.
            const std::string type = Content::TYPE;
            told.push_back(fmt::format("{} {}", type.substr(type.find('_') + 1), event.*field));
        });
    }
    /// A command for the driver, which has to succeed.
    void play(const std::string& command, std::source_location line = std::source_location::current()) {
        // The default argument makes `line` the place in the test that called, and it is handed on
        // so that a failure can be told with that place and not this one.
        Driver driver(stage, game->context()->bus());
        brisnel::play(driver, command, line);
    }

    const TemporaryStorage storage;
    const std::shared_ptr<FakeSaves> saves = platform::create<FakeSaves>();
    std::vector<std::string> told;

private:
    void openAssets() {
        injector().mapValue(platform::create<sorbel::AssetManager>(platform::files::applicationDirectory() / "assets",
                                                                   storage / "assets", sorbel::DlcIndex(), ""));
        // Whoever asks for the interface gets the object mapped above, not a second one.
        injector().mapAlias<sorbel::IAssetManager, sorbel::AssetManager>();
        bool isReady = false;
        // Listens before the command runs, since the event may come while it does.
        bus().once<sorbel::GameInitialized>([&] { isReady = true; });
        setUp<sorbel::InitAssetManagerCommand>();
        EXPECT_TRUE(loop.runUntil([&] { return isReady; }, 10'000));
    }

    void makePlayer() {
        // Comes first, as the constructor maps neither the models of the player nor that of the
        // configuration, which are asked for below.
        setUp<PlayerSetupCommand>();
        ConfigService& configurations = get<ConfigService>();
        configurations.getConfig<proto::BrisnelConfig>("brisnel_config", [this](auto config) {
            get<BrisnelConfigModel>().setConfig(std::move(config));
            get<BrisnelConfigModel>().setInitialized();
        });
        // The same id as in the stats below; load keeps the two alike as well.
        get<OrxId>().value = "player";
        get<PlayerStatsModel>().readFromMessage(proto::PlayerStats{.id = "player"});
        configurations.getConfig<proto::BasePlayer>("new_player", [this](auto player) {
            // The balance is taken without a check, so each wallet in new_player has to have one.
            // A balance of 500 is credited as the text "500".
            for (const proto::Wallet& wallet : player->wallets)
                get<BasePlayerModel>().credit({.name = wallet.currencyType, .value = std::to_string(*wallet.balance)});
        });
        get<BasePlayerModel>().setInitialized();
    }
};

} // namespace brisnel
