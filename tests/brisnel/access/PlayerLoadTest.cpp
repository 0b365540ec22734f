#include "brisnel/access/PlayerFixture.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "proto/Player.h"

using namespace brisnel;

using PlayerLoadTest = PlayerFixture;

namespace {

class TakeHollowWalletCommand : public platform::Described<TakeHollowWalletCommand, RequestLoadPlayerCommand> {
public:
    using Described::Described;
    void execute() override {
        proto::AnyMessage player(proto::typeOf<proto::BasePlayer>());
        player.parse("orxId: '' wallets: [{ currencyType: 'COINS' }, { balance: 3 currencyType: 'DIAMONDS' }]",
                     "player");
        onSuccessHandler({.status = HTTP_200_OK, .message = player});
    }
};

} // namespace

TEST_F(PlayerLoadTest, ComesBackToWhatThePlayerHas) {
    play();
    EXPECT_GT(player().coins(), 0);
    EXPECT_EQ(stats().id, auth().orxId());
    EXPECT_EQ(stats().xp()->level(), 1u);
    EXPECT_TRUE(stats().getSlot("s1g1m1"));
    EXPECT_EQ(home, "s1");

    const auto progress = proto::parse<proto::PlayerStats>(
        "id: '" + auth().orxId() +
            "' saveRevision: 7 xp { level: 5 points: 120 } suiteProgress { id: 's1' slots { slotId: 's1g1m1'"
            " bonusModeState { modeId: 's1g1m1_freespins' modeType: FREE_SPIN slotMachineState { betLevel: 3"
            " reelPositions { positions: [1, 2, 3, 4, 5] } } freeSpinState { spinsRemaining: 9 } } } }"
            "rideStatus { rideId: 'lucky_collection' phase: 1 }",
        "progress");
    onServer([&](server::State& state) {
        state.database.run("replace into player values (?, 150, 25, ?, '')", {auth().orxId(), proto::write(progress)});
    });
    play();
    EXPECT_EQ(player().coins(), 150);
    EXPECT_EQ(player().diamonds(), 25);
    EXPECT_EQ(stats().xp()->points(), 120);
    EXPECT_EQ(stats().saveVersion, 7);
    EXPECT_EQ(*stats().rideStatus().rideId, "lucky_collection");
    EXPECT_EQ(stats().getSlot("s1g1m1_freespins")->bonusModeState->betLevel, 3u);
}

TEST_F(PlayerLoadTest, WaitsForTheWallet) {
    server.faults().order("get_player_proto delay=600000");
    start();
    ASSERT_TRUE(waitForAlert());
    EXPECT_TRUE(stats().isInitialized());
    EXPECT_FALSE(isLoaded);
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_GT(player().coins(), 0);
}

/// What an earlier run has left is saved meanwhile, so that the first answer lacks it.
TEST_F(PlayerLoadTest, KeepsTheNewestWalletWhenAnOlderOneIsLate) {
    play();
    const double coins = player().coins();
    get<SaveDeltaHelper>().record(proto::BurstlyRewardClaimChange{.awards = {proto::coins(500)}});
    start();
    constexpr int before = 1, after = -1;
    context->bus()->addOnce(
        Request::GET_PLAYER, [this] { loop.onResultAwaited = [] { return 5000; }; }, before);
    context->bus()->addOnce(
        Request::GET_PLAYER, [this] { loop.onResultAwaited = nullptr; }, after);
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_EQ(player().coins() - coins, 500);
}

TEST_F(PlayerLoadTest, LeavesABalanceThatTheAnswerLacks) {
    play();
    player().setCoins(77);
    context->commandMap()->map<TakeHollowWalletCommand, Request>(Request::STATS);
    dispatch(Request(Request::STATS));
    EXPECT_EQ(player().coins(), 77);
    EXPECT_EQ(player().diamonds(), 3);
}

TEST_F(PlayerLoadTest, RefusesAnAnswerThatMakesNoSense) {
    play();
    player().setCoins(77);
    server.faults().order("get_player_proto times=1 body=cut");
    dispatch(Request(Request::GET_PLAYER));
    ASSERT_TRUE(waitForAlert());
    EXPECT_EQ(player().coins(), 77);
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return player().coins() != 77; }));
}

/// Also when something is still to be saved, which needs the player first.
TEST_F(PlayerLoadTest, TakesNoPlayerFromAnAnswerWithoutOne) {
    play();
    const double coins = player().coins();
    int won = 0;
    for (const char* fault : {"get_player_proto body=empty", "get_player_stats_proto body=empty",
                              "get_player_proto body=spoiled", "get_player_stats_proto body=cut"}) {
        get<SaveDeltaHelper>().record(proto::BurstlyRewardClaimChange{.awards = {proto::coins(++won)}});
        server.faults().order(fault);
        start();
        EXPECT_TRUE(waitForAlert()) << fault;
        EXPECT_FALSE(isLoaded) << fault;
        platform::NativeAlert::visible()->press();
        ASSERT_TRUE(waitFor([&] { return isLoaded; })) << fault;
    }
    EXPECT_EQ(player().coins() - coins, 1 + 2 + 3 + 4);
}

TEST_F(PlayerLoadTest, LeavesNothingBehindWhenItEndsInTheMiddle) {
    restart();
    context->addPlayer();
    server.faults().order("content times=99 status=500");
    dispatch(Request(Request::BOOTSTRAP));
    ASSERT_TRUE(signIn() && waitForAlert());
    const std::weak_ptr errors = context->injector()->get<ErrorHandlingService>();
    const std::weak_ptr catalogue = context->injector()->get<BrisnelConfigModel>();
    context.reset();
    EXPECT_TRUE(errors.expired());
    EXPECT_TRUE(catalogue.expired());
}

TEST_F(PlayerLoadTest, LearnsTheAccountOfASessionThatGoesOn) {
    play();
    const std::string account = auth().orxId();
    get<OrxId>().value.clear();
    dispatch(Request(Request::GET_PLAYER_STATS));
    EXPECT_TRUE(waitFor([&] { return auth().orxId() == account; }));
}
