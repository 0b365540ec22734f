#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/init/PlayerCommands.h"
#include "brisnel/save/SaveEvent.h"
#include "sorbel/game/ScreenNavigationEvents.h"

using namespace brisnel;

namespace {

class PlayerLoadTest : public AccessFixture {
protected:
    /// Runs the game on the device until the player is there.
    void play() {
        restart();
        context->commandMap()->execute<PlayerSetupCommand>();
        loads = 0;
        context->bus()->addEventListener(SyncSaveEvent::SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD,
                                         [this](const SyncSaveEvent& event) {
                                             ++loads;
                                             event.callback(std::exchange(hasSavesOnDisk, false));
                                         });
        context->bus()->addEventListener(sorbel::ScreenNavigationEvents::SET_HOME,
                                         [this](const sorbel::IDataEvent& event) { home = event.get("home").text(); });
        isLoaded = false;
        context->bus()->addEventListener(RestEvents::GET_PLAYER_STATS_SUCCESS, [this] { isLoaded = true; });
        dispatch(Request(Request::BOOTSTRAP));
        auth().beginAuth();
        ASSERT_TRUE(waitFor([&] { return isLoaded && player().isInitialized(); }));
    }

    BasePlayerModel& player() { return get<BasePlayerModel>(); }
    PlayerStatsModel& stats() { return get<PlayerStatsModel>(); }

    /// Lets the player have reached something.
    void keepOnServer(std::int64_t coins, std::int64_t diamonds, const std::string& progress) {
        const auto message = proto::parse<proto::PlayerStats>("id: '" + auth().orxId() + "'" + progress, "progress");
        const auto store = [&](server::State& state, const auto&, auto&) {
            state.database.run("replace into player values (?, ?, ?, ?, '')",
                               {auth().orxId(), coins, diamonds, proto::write(message)});
        };
        server::Response response;
        server.withState(store)({}, response);
    }

    bool isLoaded = false;
    int loads = 0;
    bool hasSavesOnDisk = false;
    std::string home;
};

} // namespace

TEST_F(PlayerLoadTest, ComesBackToWhatThePlayerHas) {
    play();
    EXPECT_GT(player().coins(), 0);
    EXPECT_EQ(stats().id, auth().orxId());
    EXPECT_EQ(stats().xp()->level(), 1u);
    EXPECT_TRUE(stats().getSlot("s1g1m1"));
    EXPECT_EQ(home, "s1");

    keepOnServer(150, 25,
                 "saveRevision: 7 xp { level: 5 points: 120 } suiteProgress { id: 's1' slots { slotId: 's1g1m1'"
                 " bonusModeState { modeId: 's1g1m1_freespins' modeType: FREE_SPIN slotMachineState { betLevel: 3"
                 " reelPositions { positions: [1, 2, 3, 4, 5] } } freeSpinState { spinsRemaining: 9 } } } }"
                 "rideStatus { rideId: 'lucky_collection' phase: 1 }");
    play();
    EXPECT_EQ(player().coins(), 150);
    EXPECT_EQ(player().diamonds(), 25);
    EXPECT_EQ(stats().xp()->points(), 120);
    EXPECT_EQ(stats().saveVersion, 7);
    EXPECT_EQ(*stats().rideStatus().rideId, "lucky_collection");
    EXPECT_EQ(stats().getSlot("s1g1m1_freespins")->bonusModeState->betLevel, 3u);
    EXPECT_EQ(loads, 1);
}

TEST_F(PlayerLoadTest, LoadsAgainWhenTheServerHasHeardOfMore) {
    hasSavesOnDisk = true;
    play();
    EXPECT_EQ(loads, 2);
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

TEST_F(PlayerLoadTest, LearnsTheAccountOfASessionThatGoesOn) {
    play();
    const std::string account = auth().orxId();
    get<OrxId>().value.clear();
    dispatch(Request(Request::GET_PLAYER_STATS));
    EXPECT_TRUE(waitFor([&] { return auth().orxId() == account; }));
}
