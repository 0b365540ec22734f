/*
 * Checks the pages of advertisements between screens, the offers that pay coins or diamonds, and
 * the badge in the lobby that opens them. start() builds the game on a chosen device and leads it
 * through configuration, identity and player, in that order. From there the tests speak to the
 * game over the bus and to a simulated AdNetwork, which decides how a page arrives and when it
 * closes. A screen change is a ShowInterstitial whose callback shows the screen, so a callback
 * that hasn't run means that a page holds the screen up. Rewards gather as a balance at the
 * network until OfferRewards claims them.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/ads/OfferRewards.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/ads/AdNetwork.h"
#include "platform/display/DisplayList.h"
#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Device.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/game/ScreenNavigationContext.h"

using namespace brisnel;
using platform::AdNetwork;
using platform::Device;
namespace {

/// A player who has been on the first machine before.
class AdsTest : public FeatureFixture {
protected:
    // These settings and the device are static and outlive a test. Each test begins with the usual
    // course, and the destructor puts back the device and the next course for whatever runs after
    // it.
    AdsTest() { AdNetwork::usual = {}; }
    ~AdsTest() override {
        Device::current() = Device::of(Device::Profile::desktop);
        AdNetwork::next = {};
    }

    // Without a second argument there is no page before the first lobby, so the tests of other
    // zones don't meet one they didn't ask for.
    void start(Device::Profile profile = Device::Profile::ios, const char* firstLobby = "disabled") {
        Device::current() = Device::of(profile);
        sorbel::BuildGlobalProperties::setup(false, false);
        injector().mapSingleton<sorbel::SorbelExtension>();
        injector().mapSingleton<DevicePlatformService>();
        injector().mapSingleton<TessikIdentity>();
        injector().mapSingleton<StoreModel>();
        injector().mapValue(platform::create<sorbel::AudioEngine>(injector().get<sorbel::IAssetManager>(),
                                                                  "configAudio", sorbel::AudioDatabase::Tables{}));
        proto::BootStrapConfig bootstrap;
        // "test" is a zone with pages, while "nonsense" has none to offer. The zone after a bonus
        // uses the latter to show that the game goes on regardless.
        bootstrap.burstlyBootConfig = proto::BurstlyBootConfig{.pelsqZoneSetup = "test",
                                                               .lobbyIntZoneSetup = firstLobby,
                                                               .postSlotIntZoneSetup = "test",
                                                               .postBonusIntZoneSetup = "nonsense"};
        get<BrisnelConfigModel>().bootstrapConfig = std::make_shared<proto::BootStrapConfig>(bootstrap);
        setUp<AdsSetupCommand>();
        bus().tell(ConfigIndexLoaded{});
        get<TessikIdentity>().setIdentity("device", "user");
        bus().tell(PlayerLoaded{});
        // A player counts as one who has been here before, unless the test has set a first-time
        // configuration ahead of start().
        if (!get<FirstTimeConfigModel>().isInitialized())
            get<FirstTimeConfigModel>().setInitialized();
        advance(100);
    }

    /// A screen is ready, and waits for the player to close the page before it.
    bool isScreenHeldUp() {
        // Shared with the callback, which may run long after this function has returned, when the
        // page is closed at last.
        const auto isShown = std::make_shared<bool>(false);
        bus().tell(ShowInterstitial{[isShown] { *isShown = true; }});
        // True if the callback didn't run at once, so a page is now in front.
        return !*isShown;
    }
    /// The same after the player was there for a second.
    bool isHeldUpAfter(const std::string& zone) {
        // Names the zone and leaves a second for fetching. A page that takes longer counts as
        // missing.
        bus().tell(SetNextInterstitial{zone});
        advance(1000);
        return isScreenHeldUp();
    }
};

} // namespace

TEST_F(AdsTest, AScreenComesWhenThePlayerHasClosedThePageBeforeIt) {
    start();
    bus().tell(SetNextInterstitial{"postslot"});
    advance(1000);
    bool isScreenShown = false;
    bus().tell(ShowInterstitial{[&] { isScreenShown = true; }});
    // A whole minute doesn't bring the screen. It comes from closing the page.
    advance(60'000);
    EXPECT_FALSE(isScreenShown);
    ASSERT_TRUE(AdNetwork::current()->page());
    EXPECT_TRUE(get<sorbel::AudioEngine>().areAllSoundsMuted());
    AdNetwork::current()->closePage();
    advance(100);
    EXPECT_TRUE(isScreenShown);
    EXPECT_FALSE(get<sorbel::AudioEngine>().areAllSoundsMuted());
    EXPECT_FALSE(isScreenHeldUp()) << "It comes once";
    EXPECT_TRUE(isHeldUpAfter("postslot")) << "The next one has been fetched";
}

TEST_F(AdsTest, NobodyWaitsForAPageThatIsNotThere) {
    start();
    // One page fails, one takes 20 seconds and one never arrives. In all three cases nothing is
    // ready after the one second in isHeldUpAfter(), so the screen must come at once.
    for (const AdNetwork::Next next :
         {AdNetwork::Next{AdNetwork::Course::fails}, AdNetwork::Next{AdNetwork::Course::shows, 20'000},
          AdNetwork::Next{AdNetwork::Course::never}}) {
        AdNetwork::next = next;
        EXPECT_FALSE(isHeldUpAfter("postslot"));
        // The late page arrives within this time. Its screen change is over, so it has to be kept
        // for the next one.
        advance(30'000);
        EXPECT_FALSE(AdNetwork::current()->page()) << "It covers the game";
        // One that was late is there by now, and one that failed has been fetched again.
        EXPECT_EQ(isHeldUpAfter("postslot"), next.course != AdNetwork::Course::never);
        // Clears the page of this round, if there was one, so that the next round begins without.
        AdNetwork::current()->closePage();
        advance(100);
    }
    // Another one is fetched in place of the one that never came.
    advance(60'000);
    EXPECT_TRUE(isHeldUpAfter("postslot"));
    EXPECT_FALSE(isHeldUpAfter("postbonus")) << "A zone without advertisements";
}

TEST_F(AdsTest, TheGameGoesOnWithoutHearingThatAPageHasGone) {
    start();
    // The network doesn't report the closing here. Either a touch on the game shows that the page
    // has gone, or the game stops waiting by itself.
    for (const bool isTouched : {true, false}) {
        bus().tell(SetNextInterstitial{"postslot"});
        advance(1000);
        bool isScreenShown = false;
        bus().tell(ShowInterstitial{[&] { isScreenShown = true; }});
        advance(1000);
        // Who was about to touch something else when the page came.
        sorbel::DisplayGlobalContext::screenManager().stage().touchInput().cover();
        // The first touch after the cover may still have been meant for the game below, so it
        // doesn't release the screen. The second one does.
        platform::simulated::mouse(platform::TouchPhase::began, {100, 100});
        advance(1000);
        EXPECT_FALSE(isScreenShown);
        if (isTouched)
            platform::simulated::mouse(platform::TouchPhase::began, {100, 100});
        // After the second touch 100 ms are enough. Without it the wait ends within three minutes,
        // and the test above shows that it lasts longer than one.
        advance(isTouched ? 100 : 180'000);
        EXPECT_TRUE(isScreenShown);
        // The sound must come back too, though nobody has told the game that the page was closed.
        EXPECT_FALSE(get<sorbel::AudioEngine>().areAllSoundsMuted());
        AdNetwork::current()->closePage();
    }
}

TEST_F(AdsTest, WhoComesBackSeesOneBeforeTheFirstLobby) {
    start(Device::Profile::ios, "test");
    // Held up without a SetNextInterstitial, as the page before the first lobby is chosen by the
    // configuration alone.
    EXPECT_TRUE(isScreenHeldUp());
}

TEST_F(AdsTest, ADesktopHasNone) {
    start(Device::Profile::desktop);
    EXPECT_FALSE(isHeldUpAfter("postslot"));
    // On a desktop there isn't even a context, so callers have to expect null.
    EXPECT_FALSE(Burstly::context());
}

TEST_F(AdsTest, WhoIsNewSeesNoneInTheFirstRun) {
    // Must happen before start(), which would otherwise mark the first run as done.
    get<ConfigService>().getConfig<proto::FirstTimeConfig>(
        "firsttime_events", [this](auto config) { get<FirstTimeConfigModel>().setConfig(std::move(config)); });
    start(Device::Profile::ios, "test");
    EXPECT_FALSE(isScreenHeldUp());
    EXPECT_FALSE(isHeldUpAfter("postslot"));
}

TEST_F(AdsTest, AnOfferIsCreditedOnce) {
    start();
    const double diamonds = get<BasePlayerModel>().diamonds();
    const auto network = AdNetwork::current();
    // Two controllers ask for the same page one after the other. The offer taken from it must
    // still be paid a single time.
    platform::create<BurstlyInterstitialController>("offers")->showAd();
    const auto page = platform::create<BurstlyInterstitialController>("offers");
    page->showAd();
    advance(100);
    ASSERT_TRUE(network->page());
    network->takeOffer(0);
    network->closePage();
    // Closing the page may look for rewards as well, so this poll could meet one that is already
    // under way.
    get<OfferRewards>().poll();
    advance(60'000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 2);
    // The network's balance is emptied by the claim. If it stayed at 2, the next poll would find
    // the same diamonds again.
    EXPECT_EQ(Burstly::context()->call("BurstlyCurrency::GetBalance", {"diamonds"}).integer(), 0);
    get<OfferRewards>().poll();
    advance(60'000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 2);
}

TEST_F(AdsTest, WhatAPageHasPaidIsThereWhenItIsClosed) {
    start();
    const double diamonds = get<BasePlayerModel>().diamonds();
    ASSERT_TRUE(isHeldUpAfter("postslot"));
    // Paid while the page is open and without a poll in the test, so that closing the page has to
    // fetch it.
    Burstly::context()->call("BurstlyCurrency::IncreaseBalance", {3, "diamonds"});
    advance(1000);
    AdNetwork::current()->closePage();
    advance(1000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 3);
}

/// An offer can take a day, such as a level in another game.
TEST_F(AdsTest, AnOfferThatWasPaidWhileThePlayerWasAwayIsCreditedAtTheReturn) {
    start();
    const double diamonds = get<BasePlayerModel>().diamonds();
    platform::simulated::focus(false);
    // A day in milliseconds: 24 * 3600 * 1000. The payment comes at its end, and regaining the
    // focus is what leads to the claim.
    advance(86'400'000);
    Burstly::context()->call("BurstlyCurrency::IncreaseBalance", {52, "diamonds"});
    platform::simulated::focus(true);
    advance(1000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 52);
}

TEST_F(AdsTest, WhoIsInTheStoreIsToldOfTheReward) {
    start();
    std::vector<double> told;
    bus().on([&](const ShowPurchaseConfirmation& reward) { told.push_back(reward.amount); });
    for (const bool isStoreOpen : {false, true}) {
        // An empty record will do, as it only matters whether there is a store at all.
        const auto store = isStoreOpen ? record() : nullptr;
        get<StoreModel>().store = store;
        Burstly::context()->call("BurstlyCurrency::IncreaseBalance", {2, "diamonds"});
        get<OfferRewards>().poll();
        advance(60'000);
        // The list is shared by both rounds: 0 entries with the store closed, 1 with it open. A
        // late notice of the first reward would make it 2.
        EXPECT_EQ(told.size(), isStoreOpen);
    }
    EXPECT_EQ(told.back(), 2);
}

/// The next one may be loaded for minutes, while the network still speaks of the one before.
TEST_F(AdsTest, WhatAPlayerHasEarnedIsNotPaidToTheNext) {
    start();
    const double diamonds = get<BasePlayerModel>().diamonds();
    Burstly::context()->call("BurstlyCurrency::IncreaseBalance", {2, "diamonds"});
    // The reward belongs to the old player. From here the poll finds another id in the model while
    // the network's balance is still that of the one before.
    bus().tell(PlayerReplaced{});
    get<PlayerStatsModel>().readFromMessage({.id = "other"});
    get<OfferRewards>().poll();
    advance(60'000);
    bus().tell(PlayerLoaded{});
    advance(60'000);
    // Neither the poll during the change nor the loading of the other player may credit the 2
    // diamonds.
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds);
    // The first player returns and is paid now, so the reward was held back and not thrown away.
    load({.id = "player"});
    advance(60'000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 2);
}

TEST_F(AdsTest, TheBadgeKeepsToTheEdgeOfAWindowThatChangesItsSize) {
    // The width of the badge at scale 1. It grows with the scale: 57 * 0.75 = 42.75 and 57 * 1.2 =
    // 68.4, each met within a pixel.
    constexpr double points = 57;
    const platform::Rect window = sorbel::DisplayGlobalContext::screenManager().stageBounds();
    // The network gets the size of the game's own window before start(), so that the badge is
    // first placed on a screen that fits it.
    AdNetwork::setScreen({window.width, window.height}, 1);
    start();
    bus().tell(PlayerAdmitted{});
    advance(100);
    const std::pair<platform::Point, double> screens[] = {{{1280, 480}, 0.75}, {{1024, 768}, 1.2}, {{1136, 640}, 1}};
    for (const auto& [size, scale] : screens) {
        AdNetwork::setScreen(size, scale);
        const AdNetwork::Banner badge = AdNetwork::current()->banners().begin()->second;
        // The right edge of the badge must lie on the right edge of the window. No time passes
        // after setScreen(), so the badge has to follow at once.
        EXPECT_NEAR(badge.x + badge.width, size.x, 1);
        EXPECT_NEAR(badge.width, points * scale, 1);
    }
}

TEST_F(AdsTest, TheBadgeMakesWayForEveryDialog) {
    start();
    bus().tell(PlayerAdmitted{});
    advance(100);
    const auto isSeen = [] { return !AdNetwork::current()->banners().empty(); };
    EXPECT_TRUE(isSeen());
    // A screen must have been entered, or there would be no dialog manager of the current screen
    // to try.
    const auto screen = platform::create<sorbel::ScreenView>("lobby");
    views().addScreen(screen);
    views().enterScreen(screen);
    for (sorbel::UIDialogViewManager* const stack :
         {&views().dialogManager(), &views().errorDialogManager(), views().currentScreenDialogManager()}) {
        const auto dialog = platform::create<sorbel::UIDialogView>(), other = platform::create<sorbel::UIDialogView>();
        // Two dialogs are open, in the first round on the same stack and later on different ones.
        // Closing one must not bring the badge back while the other is still there.
        views().dialogManager().openDialogInFront(other);
        stack->openDialogInFront(dialog);
        other->close();
        EXPECT_FALSE(isSeen());
        dialog->close();
        EXPECT_TRUE(isSeen());
    }
}

TEST_F(AdsTest, TheBadgeKeepsItsPlaceInAGameThatMovesInItsWindow) {
    start();
    bus().tell(PlayerAdmitted{});
    advance(100);
    // The place of the badge as a share of the visible game, 0 at its top and 1 at its bottom.
    // Pixels would change with the window even if the badge kept its place.
    const auto height = [] {
        const platform::Rect& seen = platform::DisplayList::current()->stage()->viewport();
        return (AdNetwork::current()->banners().begin()->second.y - seen.y) / seen.height;
    };
    const double before = height();
    // A tall window, in which the game's viewport lies elsewhere than before. The badge may be off
    // by a hundredth of the game's height.
    platform::simulated::resize(*stage, 960, 1080);
    advance(100);
    EXPECT_NEAR(height(), before, 0.01);
}

TEST_F(AdsTest, TheBadgeStaysAwayWhenEveryOfferHasBeenTaken) {
    start();
    const auto network = AdNetwork::current();
    // Leaves the screen before the player is admitted again, so that each call is a new visit and
    // not a second admission to the same lobby.
    const auto enterLobby = [&] {
        get<sorbel::ScreenNavigationContext>().signalScreenLeft.dispatch();
        bus().tell(PlayerAdmitted{});
        advance(100);
    };
    enterLobby();
    network->tapBanner(network->banners().begin()->first);
    while (!network->page()->offers.empty()) {
        // The badge stays as long as at least one offer is left, even while the page is open. It
        // goes with the last one.
        EXPECT_FALSE(network->banners().empty());
        network->takeOffer(0);
    }
    network->closePage();
    EXPECT_TRUE(network->banners().empty());
    // A new visit doesn't bring the badge back, as there is still nothing to offer.
    enterLobby();
    EXPECT_TRUE(network->banners().empty());
}

TEST_F(AdsTest, TheGameGoesOnAfterAPageOfOffersThatOutlastedItsLobby) {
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
    // The lobby has gone, but its page is still open and pays. Afterwards the sound must return,
    // the reward be credited and the badge stay away.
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
    // Claims what there is and makes sure that the network has nothing left, so each earn() begins
    // from 0.
    const auto update = [this] {
        get<OfferRewards>().poll();
        advance(1000);
        EXPECT_EQ(Burstly::context()->call("BurstlyCurrency::GetBalance", {"coins"}).integer(), 0);
    };
    // The game has ended after it had saved a reward of 5, and 2 more were earned since.
    earn(7);
    proto::PlayerStats saved{.id = "player"};
    // The account is named by the network's user, the player and the currency. It must match what
    // the game looks for, or the 5 already claimed would not be found.
    saved.offerAccounts = {proto::OfferAccount{.id = "user/player/coins", .claimed = 5}};
    get<PlayerStatsModel>().readFromMessage(saved);
    update();
    // Of the 7 earned, 5 had been saved, so 2 are paid at 100 coins each. Diamonds, in the tests
    // above, are paid one for one.
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins + 200);
    // The saved number is a running total, not the last payment: 5 + 2 = 7.
    EXPECT_EQ(saves->changes.back().burstlyRewardClaimChange->account->claimed, 7u);
    earn(1);
    update();
    // One more is worth another 100, so the total of earlier claims isn't held against a balance
    // that began anew.
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins + 300);
}
