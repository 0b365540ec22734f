/*
 * Plays the timed bonus of the top bar from the countdown to the payment, with scripted taps and
 * simulated time. The fixture sets the time of the last collect in the player's stats and sends a
 * bus event, upon which the bar takes it up. The scripts then look at the countdown and the
 * buttons, while the wallet and the recorded saves show what was paid. The first test needs none
 * of this and asks the model alone for bonus and price.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "sorbel/core/ServerTime.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::Shared;
namespace {

constexpr double msPerMinute = 60'000;

class TimedBonusTest : public FeatureFixture {
protected:
    // The last collect is set before the lobby is entered, so each test begins with a whole wait
    // of four hours ahead of it.
    TimedBonusTest() {
        setUp<TopHUDSetupCommand>();
        setUp<TimedBonusSetupCommand>();
        collectedBefore(0);
        enterLobby();
    }

    void enterLobby() {
        bus().tell(ToggleTopHUD{});
        advance(100);
        bus().tell(LobbyEntered{});
    }

    // Negative minutes put the collect into the future. This changes the stats only; call reload()
    // afterwards to have the bar follow.
    void collectedBefore(double minutes) {
        stats->getSuiteProgress("s1")->minorTimeStamp = sorbel::ServerTime::instance().time() - minutes * msPerMinute;
    }
    void reload() { bus().tell(PlayerLoaded{}); }
    // With negative forMinutes the time of shorter waits has already ended when it is told.
    void shorten(int minutes, double forMinutes) {
        stats->bonusCollectionFrequency = minutes;
        stats->bonusCollectionEndTime = sorbel::ServerTime::instance().time() + forMinutes * msPerMinute;
        bus().tell(TimedBonusShortened{});
    }
    // A start such as "3:59:5" leaves the last digit open, since a second or more has gone by
    // since the collect.
    void expectCountdown(const std::string& start) {
        advance(1000);
        play("expect collectionsButtonCollect " + start);
    }
    // Needs at least one saved change, and the last one must be that of a bonus.
    const proto::CollectBonusChange& saved() const { return *saves->changes.back().collectBonusChange; }

    const Shared<PlayerStatsModel> stats;
    const Shared<BasePlayerModel> wallet;
};

} // namespace

TEST(CollectionsModel, PaysAndCostsWhatTheLevelSays) {
    const auto model = platform::create<CollectionsModel>();
    // Without a config there is no bonus, but there is a price of 3.
    EXPECT_EQ(model->queryMinorBonus(1), 0);
    EXPECT_EQ(model->queryAutoFinishAmount(1), 3);
    struct Case {
        const char* minor;
        std::uint32_t level;
        double bonus;
        double price;
    };
    // A row holds from its level up to the next one, and the first row also holds below its level:
    // 3 and 9 both pay 100. At level 35 the award "much" is no number and pays 0, and the cost of
    // 0 is passed over, so the 5 of level 10 stands.
    constexpr const char* table = "levelConfig: [{ level: 5 award { name: 'coins' value: '100' } },"
                                  " { level: 10 award { name: 'coins' value: '200' } levelHurryUpCost: 5 },"
                                  " { level: 20 award { name: 'coins' value: 'much' } levelHurryUpCost: 0 }]";
    // A cost of 0 doesn't make the bonus free: the price falls back to 3, or to the hurryUpCost
    // where the config has one.
    constexpr const char* free = "levelConfig { level: 1 award { name: 'coins' value: '1' } levelHurryUpCost: 0 }";
    for (const Case& expected :
         {Case{table, 3, 100, 3},
          {table, 9, 100, 3},
          {table, 10, 200, 5},
          {table, 35, 0, 5},
          {free, 1, 1, 3},
          {"hurryUpCost: 7 levelConfig { level: 1 award { name: 'coins' value: '1' } levelHurryUpCost: 0 }", 1, 1,
           7}}) {
        model->config = std::make_shared<proto::CollectionsConfig>(proto::parse<proto::CollectionsConfig>(
            std::string("minorConfig { harvestDuration: 1 ") + expected.minor + " }", "config"));
        EXPECT_EQ(model->queryMinorBonus(expected.level), expected.bonus) << expected.minor << expected.level;
        EXPECT_EQ(model->queryAutoFinishAmount(expected.level), expected.price) << expected.minor << expected.level;
    }
}

TEST_F(TimedBonusTest, PaysWhenTheCountdownHasEnded) {
    expectCountdown("3:59:5");
    // The 240 minutes are exactly one whole wait.
    collectedBefore(240);
    reload();
    const double before = wallet->coins();
    play("tap collectionsButtonGo");
    const double bonus = get<CollectionsModel>().queryMinorBonus(1);
    EXPECT_GT(bonus, 0);
    EXPECT_EQ(wallet->coins(), before + bonus);
    EXPECT_EQ(amountOf(saved().award.at(0)), bonus);
    // What is saved must be the same time of collecting that the next countdown starts from.
    EXPECT_EQ(static_cast<double>(*saved().timestamp), stats->getSuiteProgress("s1")->minorTimeStamp);
    EXPECT_EQ(saves->commits, 1);
    expectCountdown("3:59:5");
    play("gone collectionsButtonGo");
}

TEST_F(TimedBonusTest, IsThereWhenAClockWasWrongWhenItWasCollected) {
    // A collect 400 days ahead can't be waited for, so the bonus counts as due. Ten minutes ahead
    // are treated otherwise, as the last test shows.
    collectedBefore(-400 * 24 * 60);
    reload();
    play("tap collectionsButtonGo");
    expectCountdown("3:59:5");
}

TEST_F(TimedBonusTest, IsOffWhileTheBarIsAlsoWhenItComesThen) {
    // The hold lasts to the end of the test, so the bonus falls due while the bar is off and must
    // not turn its button on.
    const TopHUDHold spin;
    collectedBefore(240);
    reload();
    play("! tap collectionsButtonGo");
}

TEST_F(TimedBonusTest, ComesAtOnceForDiamonds) {
    const double coins = wallet->coins(), diamonds = wallet->diamonds();
    play("tap collectionsButtonCollect");
    play("tap btnAccept");
    EXPECT_EQ(wallet->diamonds(), diamonds - get<CollectionsModel>().queryAutoFinishAmount(1));
    EXPECT_EQ(wallet->coins(), coins + get<CollectionsModel>().queryMinorBonus(1));
    expectCountdown("3:59:5");
}

TEST_F(TimedBonusTest, IsOfferedAsItWillBePaid) {
    play("tap collectionsButtonCollect");
    // The label shows hundredths: 800 stands for the 80'000 coins that are paid in the end.
    play("expect labelAmount 400");
    // A spin behind the dialog has brought a new level.
    stats->xp()->setLevel(5);
    bus().tell(LeveledUp{{.formerLevel = 1, .level = 5}});
    play("expect labelAmount 800");
    const double coins = wallet->coins();
    play("tap btnAccept");
    EXPECT_EQ(wallet->coins(), coins + 80'000);
}

TEST_F(TimedBonusTest, IsBoughtOnceAndKept) {
    const double diamonds = wallet->diamonds(), price = get<CollectionsModel>().queryAutoFinishAmount(1);
    // The second round finds the bonus already bought and must not take diamonds again.
    for (int times = 0; times < 2; ++times) {
        bus().tell(HurryMinorBonus{});
        EXPECT_EQ(wallet->diamonds(), diamonds - price);
    }
    EXPECT_TRUE(saved().timestamp.has());
    // The time 0 makes the bonus due. It has to be saved as a value that is there, hence the check
    // of has() before.
    EXPECT_EQ(*saved().timestamp, 0);

    // A bar that is made anew knows it, too.
    bus().tell(ToggleTopHUD{.isVisible = false});
    enterLobby();
    play("tap collectionsButtonGo");
    // One change is the purchase, the other the collect.
    EXPECT_EQ(saves->changes.size(), 2);
}

TEST_F(TimedBonusTest, LeadsToTheStoreWhoCannotPay) {
    wallet->setDiamonds(get<CollectionsModel>().queryAutoFinishAmount(1) - 1);
    note(&ShowStore::tab);
    play("tap collectionsButtonCollect");
    play("tap btnAccept");
    EXPECT_THAT(told, testing::ElementsAre("showStore 1"));
    EXPECT_TRUE(saves->changes.empty());

    // The offer stays, until there is nothing left to wait for.
    play("expect btnAccept");
    // The bonus falls due while the offer is open, so the dialog has to close by itself.
    collectedBefore(240);
    reload();
    play("gone btnAccept");
    play("expect collectionsButtonGo");
}

TEST_F(TimedBonusTest, CanBeShortened) {
    struct Case {
        const char* what;
        double collectedBefore;
        int minutes;
        double forMinutes;
        const char* countdown;
    };
    // After 190 of 240 minutes 50 are left, and the shorter wait doesn't change them. After 40
    // minutes a wait of 60 leaves 20. A wait of 0 minutes counts as none, and so does a time that
    // ended 50 minutes ago, before the collect; both leave 200 minutes, which is 3:20.
    for (const Case& expected : {Case{"only where it gets shorter", 190, 60, 100, "0:49:5"},
                                 {"from the last collect on", 40, 60, 100, "0:19:5"},
                                 {"not to nothing", 40, 0, 100, "3:19:5"},
                                 {"not by a time that had ended before", 40, 60, -50, "3:19:5"}}) {
        SCOPED_TRACE(expected.what);
        // Otherwise the reload would still find the shorter wait of the case before.
        stats->bonusCollectionFrequency = 0;
        collectedBefore(expected.collectedBefore);
        reload();
        shorten(expected.minutes, expected.forMinutes);
        expectCountdown(expected.countdown);
    }
    // What has been shortened stays so when that time is over, also after the next start.
    collectedBefore(40);
    // The time ended five minutes ago but after the collect 40 minutes ago, so the wait of 60
    // minutes holds and 20 are left.
    shorten(60, -5);
    reload();
    expectCountdown("0:19:5");
}

TEST_F(TimedBonusTest, IsThereForANewPlayer) {
    stats->getSuiteProgress("s1")->minorTimeStamp = SuiteProgressModel::neverCollected;
    reload();
    play("expect collectionsButtonGo");
}

TEST_F(TimedBonusTest, IsNeverFurtherAwayThanAWholeWait) {
    collectedBefore(-10);
    reload();
    // The collect lies ten minutes ahead, which would make 4:10. The countdown stands at the full
    // four hours, also after the second that expectCountdown lets pass.
    expectCountdown("4:00:00");
}
