/*
 * Checks that the client takes over the player's wallet and stats from the server, and only from
 * answers that are whole and up to date. play() restarts the client and waits for the player,
 * while start() returns before the loop has run, so that a test can still add listeners. The
 * device's storage and the server's database outlast a restart, which is how one run meets what
 * another has left.
 */
#include "brisnel/access/PlayerFixture.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "proto/Player.h"
#include "proto/SaveChange.h"

using namespace brisnel;

using PlayerLoadTest = PlayerFixture;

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
    // Written straight into the server's table between two runs, so that only a new load can bring
    // these values to the client.
    onServer([&](server::State& state) {
        state.database.run("replace into player (account, coins, diamonds, stats) values (?, 150, 25, ?)",
                           {auth().orxId(), proto::write(progress)});
    });
    play();
    EXPECT_EQ(player().coins(), 150);
    EXPECT_EQ(player().diamonds(), 25);
    EXPECT_EQ(stats().xp()->points(), 120);
    EXPECT_EQ(stats().saveVersion, 7);
    EXPECT_EQ(*stats().rideStatus().rideId, "lucky_collection");
    // A bonus mode is found by its own modeId, though it is kept within the slot s1g1m1.
    EXPECT_EQ(stats().getSlot("s1g1m1_freespins")->bonusModeState->betLevel, 3u);
}

TEST_F(PlayerLoadTest, WaitsForTheWallet) {
    // 600,000 ms is far more than the 60,000 that waitForAlert() allows, so the alert can only
    // come from the client giving up on the answer.
    server.faults().order("get_player_proto times=3 delay=600000");
    start();
    ASSERT_TRUE(waitForAlert());
    int timesReady = 0;
    context->bus()->on<PlayerReady>([&] { ++timesReady; });
    // Held back while there is no wallet, and answered with PlayerReady when it comes. Once the
    // player is there, the answer comes within the call, as the count of 2 below shows.
    context->bus()->tell(AwaitPlayer{});
    EXPECT_EQ(timesReady, 0);
    EXPECT_TRUE(waitFor([&] { return timesReady > 0; }));
    EXPECT_GT(player().coins(), 0);
    // Cleared to show at the end whether PlayerLoaded has been told again.
    isLoaded = false;
    context->bus()->tell(AwaitPlayer{});
    EXPECT_EQ(timesReady, 2);
    // Another account is asked for, and turns out to be the same.
    auth().changeAccount();
    context->bus()->tell(AwaitPlayer{});
    EXPECT_EQ(timesReady, 2);
    EXPECT_TRUE(waitFor([&] { return timesReady == 3; }));
    EXPECT_FALSE(isLoaded) << "Nothing has to be loaded for that";
}

/// What an earlier run has left is saved meanwhile, so that the first answer lacks it.
TEST_F(PlayerLoadTest, KeepsTheNewestWalletWhenAnOlderOneIsLate) {
    play();
    const double coins = player().coins();
    get<SaveDeltaHelper>().record(proto::BurstlyRewardClaimChange{.awards = {proto::coins(500)}});
    start();
    int wallets = 0;
    // Only the first request for the wallet gets a delay of 5,000 ms. The comparison is made when
    // the request goes out and kept in the lambda, so later requests don't change it.
    onAsked("get_player_proto", [&] { loop.onResultAwaited = [late = ++wallets == 1] { return late ? 5000 : 0; }; });
    // Takes the delay away again, so that it doesn't hold up the stats too.
    onAsked("get_player_stats_proto", [&] { loop.onResultAwaited = nullptr; });
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    // The 500 coins are there exactly once: the late wallet has neither removed them nor had them
    // added twice.
    EXPECT_EQ(player().coins() - coins, 500);
}

/// Also when something is still to be saved, which needs the player first.
TEST_F(PlayerLoadTest, TakesNoPlayerFromAnAnswerWithoutOne) {
    play();
    const double coins = player().coins();
    int won = 0;
    for (const char* fault : {"get_player_proto times=3 body=empty", "get_player_stats_proto times=3 body=empty",
                              "get_player_proto times=3 body=spoiled", "get_player_stats_proto times=3 body=cut"}) {
        // Each turn leaves a different award to be saved, 1, 2, 3 and then 4 coins, so the sum of
        // 10 at the end shows that the failed loads have cost none.
        get<SaveDeltaHelper>().record(proto::BurstlyRewardClaimChange{.awards = {proto::coins(++won)}});
        server.faults().order(fault);
        start();
        EXPECT_TRUE(waitForAlert()) << fault;
        EXPECT_FALSE(isLoaded) << fault;
        ASSERT_TRUE(waitFor([&] { return isLoaded; })) << fault;
    }
    EXPECT_EQ(player().coins() - coins, 1 + 2 + 3 + 4);
}

TEST_F(PlayerLoadTest, LeavesNothingBehindWhenItEndsInTheMiddle) {
    restart();
    context->addPlayer();
    // With this many failures the content doesn't arrive, so the client is signed in but still
    // busy with its start when it ends.
    server.faults().order("content times=99 status=500");
    context->start();
    ASSERT_TRUE(signIn() && waitForAlert());
    // Weak pointers don't keep the services alive, so they expire only if no pending request or
    // callback still owns one.
    const std::weak_ptr errors = context->injector()->get<ErrorHandlingService>();
    const std::weak_ptr catalogue = context->injector()->get<BrisnelConfigModel>();
    context.reset();
    EXPECT_TRUE(errors.expired());
    EXPECT_TRUE(catalogue.expired());
}

TEST_F(PlayerLoadTest, LearnsTheAccountOfASessionThatGoesOn) {
    play();
    const std::string account = auth().orxId();
    // Only the account is forgotten and the session stays, so the id has to come back with what
    // load() fetches.
    get<OrxId>().value.clear();
    get<PlayerLoader>().load();
    EXPECT_TRUE(waitFor([&] { return auth().orxId() == account; }));
}
