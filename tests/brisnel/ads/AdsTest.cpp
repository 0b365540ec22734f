#include "brisnel/FeatureFixture.h"
#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/ads/OfferRewards.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/config/GetConfigIndexCommand.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/ads/AdNetwork.h"
#include "platform/runtime/Device.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/game/ScreenNavigationContext.h"

using namespace brisnel;
using platform::AdNetwork;
using platform::Device;
namespace {

/// A player who has been on the first machine before.
class AdsTest : public FeatureFixture {
protected:
    AdsTest() { AdNetwork::usual = {}; }
    ~AdsTest() override {
        Device::current() = Device::of(Device::Profile::desktop);
        AdNetwork::next = {};
    }

    void start(Device::Profile profile = Device::Profile::ios) {
        Device::current() = Device::of(profile);
        injector().mapSingleton<sorbel::SorbelExtension>();
        injector().mapSingleton<DevicePlatformService>();
        injector().mapSingleton<TessikIdentity>();
        proto::BootStrapConfig bootstrap;
        bootstrap.burstlyBootConfig = proto::BurstlyBootConfig{.pelsqZoneSetup = "test",
                                                               .lobbyIntZoneSetup = "disabled",
                                                               .postSlotIntZoneSetup = "test",
                                                               .postBonusIntZoneSetup = "nonsense"};
        get<BrisnelConfigModel>().bootstrapConfig = std::make_shared<proto::BootStrapConfig>(bootstrap);
        setUp<AdsSetupCommand>();
        bus().tell(ConfigIndexLoaded{});
        get<TessikIdentity>().setIdentity("device", "user");
        bus().tell(PlayerLoaded{});
    }

    /// Asks for the advertisement of a zone, and answers when it is over, in milliseconds; none if it isn't by then.
    std::optional<double> timeUntilOver(const std::string& zone, double patienceMs) {
        bus().tell(SetNextInterstitial{zone});
        const auto isOver = std::make_shared<bool>(false);
        bus().tell(ShowInterstitial{[isOver] { *isOver = true; }});
        constexpr double step = 100;
        for (double time = 0; time <= patienceMs; time += step) {
            if (*isOver)
                return time;
            advance(step);
        }
        return std::nullopt;
    }
};

} // namespace

TEST_F(AdsTest, TheWayBackWaitsForThePlayerToCloseThePage) {
    start();
    EXPECT_FALSE(timeUntilOver("postslot", 60'000));
    ASSERT_TRUE(AdNetwork::current()->page());
    bool isOver = false;
    AdNetwork::current()->closePage();
    advance(100);
    // It comes once.
    bus().tell(ShowInterstitial{[&] { isOver = true; }});
    EXPECT_TRUE(isOver);
}

TEST_F(AdsTest, NothingThatTheNetworkDoesHoldsUpTheGame) {
    start();
    const struct {
        AdNetwork::Next next;
        const char* zone;
        double least, most;
    } cases[] = {{{AdNetwork::Course::fails}, "postslot", 0, 200},
                 {{AdNetwork::Course::never}, "postslot", 14'900, 15'200},
                 {{AdNetwork::Course::shows, 20'000}, "postslot", 14'900, 15'200},
                 {{}, "postbonus", 0, 0},
                 {{}, "lobby", 0, 0}};
    for (const auto& [next, zone, least, most] : cases) {
        AdNetwork::next = next;
        const std::optional<double> time = timeUntilOver(zone, 30'000);
        ASSERT_TRUE(time) << zone;
        EXPECT_GE(*time, least) << zone;
        EXPECT_LE(*time, most) << zone;
    }
    // One that comes too late isn't seen any more.
    advance(30'000);
    EXPECT_FALSE(AdNetwork::current()->page());
}

TEST_F(AdsTest, ADesktopHasNone) {
    start(Device::Profile::desktop);
    EXPECT_EQ(timeUntilOver("postslot", 1000), 0);
    EXPECT_FALSE(Burstly::context());
}

TEST_F(AdsTest, WhoIsNewSeesNoneInTheFirstRun) {
    start();
    get<ConfigService>().getConfig<proto::FirstTimeConfig>(
        "firsttime_events", [this](auto config) { get<FirstTimeConfigModel>().setConfig(std::move(config)); });
    bus().tell(LobbyEntered{});
    EXPECT_EQ(timeUntilOver("postslot", 1000), 0);
}

TEST_F(AdsTest, AnOfferIsCreditedOnce) {
    start();
    const double diamonds = get<BasePlayerModel>().diamonds();
    const auto network = AdNetwork::current();
    platform::create<BurstlyInterstitialController>("offers")->showAd();
    const auto page = platform::create<BurstlyInterstitialController>("offers");
    page->showAd();
    advance(100);
    ASSERT_TRUE(network->page());
    network->takeOffer(0);
    network->closePage();
    get<OfferRewards>().poll();
    advance(60'000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 2);
    EXPECT_EQ(Burstly::context()->call("BurstlyCurrency::GetBalance", {"diamonds"}).integer(), 0);
    get<OfferRewards>().poll();
    advance(60'000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 2);
}

TEST_F(AdsTest, TheGameGoesOnAfterAPageOfOffersThatOutlastedItsLobby) {
    injector().mapValue(platform::create<sorbel::AudioEngine>(injector().get<sorbel::IAssetManager>(), "configAudio",
                                                              sorbel::AudioDatabase::Tables{}));
    start();
    const double diamonds = get<BasePlayerModel>().diamonds();
    bus().tell(PlayerAdmitted{});
    advance(100);
    const auto network = AdNetwork::current();
    ASSERT_EQ(network->banners().size(), 1u);
    network->tapBanner(network->banners().begin()->first);
    advance(100);
    EXPECT_TRUE(get<sorbel::AudioEngine>().areAllSoundsMuted());
    // A link has led elsewhere meanwhile.
    get<sorbel::ScreenNavigationContext>().signalScreenLeft.dispatch();
    network->takeOffer(0);
    network->closePage();
    advance(1000);
    EXPECT_FALSE(get<sorbel::AudioEngine>().areAllSoundsMuted());
    EXPECT_TRUE(network->banners().empty());
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 2);
}

TEST_F(AdsTest, ARewardThatWasSavedBeforeTheNetworkHeardOfItIsNotPaidAgain) {
    start();
    const double coins = get<BasePlayerModel>().coins();
    const auto earn = [](int amount) {
        Burstly::context()->call("BurstlyCurrency::IncreaseBalance", {amount, "coins"});
    };
    const auto update = [this] {
        get<OfferRewards>().poll();
        advance(1000);
        EXPECT_EQ(Burstly::context()->call("BurstlyCurrency::GetBalance", {"coins"}).integer(), 0);
    };
    // The game has ended after it had saved a reward of 5, and 2 more were earned since.
    earn(7);
    proto::PlayerStats saved{.id = "player"};
    saved.offerAccounts = {proto::OfferAccount{.id = "user/player/coins", .claimed = 5}};
    get<PlayerStatsModel>().readFromMessage(saved);
    update();
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins + 200);
    EXPECT_EQ(saves->changes.back().burstlyRewardClaimChange->account->claimed, 7u);
    earn(1);
    update();
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins + 300);
}
