/*
 * Plays the collectibles feature through its screens and compares what the player has with what
 * was saved. The fixture sets up alerts and collectibles and enters a screen; the tests then add
 * packs to the player's progress, tell events on the bus, tap through the dialogs by script and
 * let time pass. The wallet, the progress and the saved changes must agree at the end, also when
 * the player leaves halfway. Events that the feature sends are collected in a list.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/RideEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "proto/Achievement.h"
#include "sorbel/display/view/ScreenView.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;

namespace {

/// A player with lucky packs, on some screen.
class CollectiblesTest : public FeatureFixture {
protected:
    CollectiblesTest() {
        injector().mapSingleton<TopHUDHolds>();
        setUp<AlertsSetupCommand>();
        setUp<CollectiblesSetupCommand>();
        const auto screen = platform::create<sorbel::ScreenView>("screen");
        views().addScreen(screen);
        // The packs and the album are opened over this screen, and one test leaves it while cards
        // are being dealt.
        views().enterScreen(screen);
    }

    CollectiblesProgressModel& progress() { return *get<PlayerStatsModel>().collectiblesProgress(); }
    BasePlayerModel& wallet() { return get<BasePlayerModel>(); }

    /// What the server was told of, in hundredths of a coin, diamonds and items.
    std::int64_t saved(proto::Awards proto::CollectiblesChange::* deltas, std::string_view name) {
        double sum = 0;
        // Goes through all changes saved so far, so the caller gets a total and not the last step.
        // Each change must carry a collectibles part, as it is read without a check. An empty name
        // counts every award in the list.
        for (const proto::Change& change : saves->changes)
            for (const proto::Award& award : (*change.collectiblesChange).*deltas)
                if (name.empty() || award.name == name)
                    sum += amountOf(award);
        return std::llround(sum);
    }
    std::int64_t numItems() {
        std::int64_t items = 0;
        for (const proto::CollectiblesSlotConfig& slot : get<CollectiblesConfigModel>().slots())
            for (const proto::CollectiblesItemReq& item : slot.setConfig.front().reqs)
                items += progress().getCollectibleCount(item.collectibleId);
        return items;
    }
    // The coins must be read before the test changes anything. Diamonds are compared with the 50
    // the player starts with, and items with none, so it suits only a player who had no items.
    void expectAllSaved(std::int64_t coinsBefore) {
        EXPECT_EQ(std::llround(wallet().coins()) - coinsBefore,
                  saved(&proto::CollectiblesChange::walletDeltas, "coins"));
        EXPECT_EQ(std::llround(wallet().diamonds()) - 50, saved(&proto::CollectiblesChange::walletDeltas, "diamonds"));
        EXPECT_EQ(numItems(), saved(&proto::CollectiblesChange::collectibleItemAwardDeltas, ""));
    }
    void spin(const char* modeId = "s1g1m1") {
        // In the base game the mode has the same id as the machine; another mode id stands for a
        // spin within a bonus.
        bus().tell(SpinEnded{.machine = {.slotId = "s1g1m1", .modeId = modeId}});
    }
    void open() { bus().tell(OpenLuckyPacks{}); }
};

} // namespace

TEST_F(CollectiblesTest, PromisesTheFirstPackUntilItIsThere) {
    get<ConfigService>().getConfig<proto::FirstTimeConfig>(
        "firsttime_events", [this](auto config) { get<FirstTimeConfigModel>().setConfig(std::move(config)); });
    bus().on([this](const TriggerRide& event) { told.push_back(event.eventType); });
    // A reference into the player's model, so the assignments below change what the feature sees.
    proto::RideStatus& ride = get<PlayerStatsModel>().rideStatus();
    spin();
    // As long as this ride is the current one, a spin does not ask for it again.
    ride.rideId = "first_pack";
    spin();
    // Another ride has taken its place, and has ended.
    ride = {};
    // The ride is gone, but a spin in another mode does not bring it back; the next one in the
    // base game does.
    spin("s1g1m1_freespins");
    EXPECT_THAT(told, ElementsAre("first_pack"));
    spin();
    // With a pack there, the promise is kept and further spins ask for nothing, so the ride was
    // triggered twice in all.
    progress().addLuckyPacks("s1g1m1", 1);
    spin();
    EXPECT_THAT(told, ElementsAre("first_pack", "first_pack"));
}

TEST_F(CollectiblesTest, OpensAllPacksAndLeadsToTheAlbum) {
    const auto coins = std::llround(wallet().coins());
    progress().addLuckyPacks("s1g1m1", 3);
    progress().addLuckyPacks("s2g3m1", 1);
    open();
    play("tap btnOpenAll");
    play("expect txtCollectionSlotName");
    EXPECT_EQ(progress().totalUnopenedLuckyPacks(), 0);
    // The packs of both machines go in one opening, and each is taken from the machine it belongs
    // to.
    EXPECT_EQ(saved(&proto::CollectiblesChange::luckyPackDeltas, "s1g1m1"), -3);
    EXPECT_EQ(saved(&proto::CollectiblesChange::luckyPackDeltas, "s2g3m1"), -1);
    expectAllSaved(coins);
}

TEST_F(CollectiblesTest, ExperienceFromAPackCountsWhenAllOfItIsThere) {
    const std::shared_ptr<XPModel> xp = get<PlayerStatsModel>().xp();
    progress().addLuckyPacks("s1g1m1", 3);
    bus().on([&](const XpEarned& check) {
        // The event carries no points of its own. When it arrives, the experience must already be
        // both in the model and in the saved change, so the two are compared inside the handler.
        EXPECT_EQ(check.points, 0);
        EXPECT_EQ(std::llround(xp->points()), saved(&proto::CollectiblesChange::walletDeltas, "xp"));
        told.push_back("checked");
    });
    const auto news = platform::create<sorbel::UIDialogView>();
    open();
    play("tap btnOpenAll");
    // The dialog is queued while the packs are being opened, and must wait until the album has
    // been closed too.
    get<DialogQueue>().show(DialogQueue::Place::levelUp, news);
    // Ends only when the last pack is open; each step looks again that the queue has not shown its
    // dialog.
    while (progress().totalUnopenedLuckyPacks() > 0) {
        EXPECT_FALSE(get<DialogQueue>().shown()) << "Nothing covers the cards.";
        advance(100);
    }
    play("expect txtCollectionSlotName");
    // At least one check for each of the three packs, or the handler's expectations would prove
    // nothing.
    EXPECT_GE(told.size(), 3);
    // Nor the album.
    advance(300);
    EXPECT_FALSE(get<DialogQueue>().shown());
    play("tap btnClose");
    advance(300);
    EXPECT_EQ(get<DialogQueue>().shown(), news);
}

TEST_F(CollectiblesTest, HidesNothingThatWasWonWhenThePlayerLeavesInTheMiddle) {
    const auto coins = std::llround(wallet().coins());
    progress().addLuckyPacks("s1g1m1", 2);
    open();
    play("tap btnOpenAll");
    advance(1100);
    // By now the first of the two packs has been opened and the second has not. Its contents must
    // be in the wallet and in the saved changes, and the other pack must still be there.
    views().exitCurrentScreen();
    advance(100);
    EXPECT_EQ(progress().totalUnopenedLuckyPacks(), 1);
    expectAllSaved(coins);
}

TEST_F(CollectiblesTest, LeavesPacksAloneThatNothingIsKnownOf) {
    // No opening is offered for this slot. Closing the dialog still leads to the album, and the
    // pack is neither opened nor lost.
    progress().addLuckyPacks("s9g9m9", 1);
    open();
    play("expect txtInstructions");
    play("! expect btnOpenAll");
    play("tap btnClose");
    play("expect txtCollectionSlotName");
    EXPECT_EQ(progress().totalUnopenedLuckyPacks(), 1);
}

TEST_F(CollectiblesTest, EachSetHasItsAchievement) {
    std::set<std::string> achievements;
    get<ConfigService>().getConfig<proto::AchievementConfig>("achievement_config", [&](const auto& config) {
        for (const proto::Achievement& achievement : config->achievements)
            achievements.insert(achievement.id);
    });
    std::size_t numSets = 0;
    for (const proto::CollectiblesSlotConfig& slot : get<CollectiblesConfigModel>().slots()) {
        numSets += slot.setConfig.size();
        // Each slot is marked as collected as often as it has sets, so PlayerReady has one
        // achievement to trigger for every set, and each id must be in the achievement
        // configuration.
        progress().getCollectibleSlotProgress(*slot.slotId).timesCollected = slot.setConfig.size();
    }
    bus().on([&](const TriggerAchievement& event) {
        EXPECT_TRUE(achievements.contains(event.id)) << event.id;
        told.push_back(event.id);
    });
    bus().tell(PlayerReady{});
    EXPECT_EQ(told.size(), numSets);
}

TEST_F(CollectiblesTest, CompletesASetForDiamondsAndTradesItIn) {
    get<PlayerStatsModel>().updateModelsBasedOffXP();
    const auto& set = *get<CollectiblesConfigModel>().getSet("s1g1m1", 0);
    const auto coins = std::llround(wallet().coins());
    bus().on([this](const TriggerAchievement& event) { told.push_back(event.id); });
    bus().on([this](const TriggerAchievementCategory& event) { told.push_back(event.category); });
    bus().tell(OpenCollectibles{});
    play("tap btnComplete");
    // The first tap only asks; the diamonds are paid with the confirmation.
    EXPECT_EQ(wallet().diamonds(), 50);
    play("tap btnOK");
    EXPECT_EQ(wallet().diamonds(), 50 - *set.costToComplete);
    EXPECT_EQ(numItems(), 6);
    EXPECT_THAT(told, ElementsAre("s1g1m1_complete_bronze"));
    // A level that comes behind the album opens another bet, by which all rewards go.
    play("expect txtRewardCoin 400");
    // The model gets its level before the event tells of it, so whoever hears the event finds
    // level 5 there already.
    get<PlayerStatsModel>().xp()->setLevel(5);
    bus().tell(LeveledUp{{.formerLevel = 1, .level = 5}});
    play("expect txtRewardCoin 800");
    play("tap btnTrade");
    EXPECT_EQ(progress().getCollectibleSlotProgress("s1g1m1").timesCollected, 1);
    EXPECT_EQ(numItems(), 0);
    // The 800 on the screen are 80'000 in the wallet, which counts in hundredths. The trade pays
    // by the bet of the new level and not by the 400 shown at first.
    EXPECT_EQ(wallet().coins(), coins + 80'000);
    EXPECT_THAT(told, ElementsAre("s1g1m1_complete_bronze", "collectiblesTrade"));
    expectAllSaved(coins);
    play("expect componentPrestigeAmount/txt 1");
    // There are too few diamonds for the next one.
    play("tap btnComplete");
    // The trade took all items, and the refused completion gives none.
    EXPECT_EQ(numItems(), 0);
}
