#include "brisnel/access/PlayerFixture.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/save/RequestSaveChangelistCommand.h"
#include "brisnel/save/SaveDeltaFile.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/save/SaveResponseEvent.h"
#include "sorbel/game/GameEvents.h"

using namespace brisnel;
using platform::files::Durable;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

using Response = SaveResponseEvent;

class SaveServiceTest : public PlayerFixture {
protected:
    /// Starts the game, with no save but those that the test asks for.
    void play() {
        PlayerFixture::play();
        setIntervals(0, 0);
        startCoins = static_cast<std::int64_t>(player().coins());
        outcomes.clear();
        sent.clear();
        for (const char* type : {Response::NOTHING_TO_SAVE, Response::SAVE_SUCCESSFUL, Response::SAVE_FAILED,
                                 Response::SAVE_PENDING_REAUTH})
            context->bus()->addEventListener(
                type, [this](const Response& response) { outcomes.push_back(response.httpStatus); });
        context->bus()->addEventListener(Request::SAVE_CHANGELIST, [this](const Request& event) {
            sent.push_back(proto::read<proto::ChangeList>(event.data->get("changelist").text()));
        });
        service().saveServiceIdleNotification.add([this] { ++idles; });
    }

    void setIntervals(std::uint32_t seconds, std::uint32_t count) {
        get<SaveServiceAwareBehavior>().configure(
            {.secondsBetweenSavesInterval = seconds, .transactionsBetweenSavesInterval = count}, auth());
    }
    SaveService& service() { return *context->injector()->get<SaveService>(); }

    void win(int coins) {
        get<SaveDeltaHelper>().record(proto::BurstlyRewardClaimChange{.awards = {proto::coins(coins)}});
    }
    bool waitForOutcomes(std::size_t count) {
        return waitFor([&] { return outcomes.size() >= count; });
    }
    std::int64_t gained() { return playerOnServer().coins - startCoins; }
    void closeAlert() {
        if (auto* alert = platform::NativeAlert::visible())
            alert->press();
    }
    std::vector<std::string> savedFiles() {
        std::vector<std::string> names;
        for (const auto& file : platform::files::list(storage / "app-data"))
            if (file.filename().string().ends_with(auth().orxId()))
                names.push_back(file.filename().string().substr(0, 5));
        return names;
    }

    std::int64_t startCoins = 0;
    std::vector<int> outcomes;
    std::vector<proto::ChangeList> sent;
    int idles = 0;
};

} // namespace

TEST_F(SaveServiceTest, SendsAllWhileItIsPausedSomeAtATime) {
    play();
    for (int coins = 1; coins <= 7; ++coins)
        win(coins);
    EXPECT_THAT(savedFiles(), ElementsAre("local"));
    setIntervals(0, 3);
    context->bus()->tell(sorbel::GamePaused{});
    ASSERT_TRUE(waitForOutcomes(4));
    EXPECT_THAT(outcomes, UnorderedElementsAre(200, 200, 200, -1));
    std::vector<std::size_t> sizes;
    for (const proto::ChangeList& list : sent)
        sizes.push_back(proto::read<proto::Changes>(*list.changes).changes.size());
    EXPECT_THAT(sizes, ElementsAre(3, 3, 1));
    EXPECT_EQ(idles, 1);
    EXPECT_EQ(gained(), 28);
    EXPECT_EQ(playerOnServer().stats.saveRevision, 3);
    EXPECT_EQ(stats().saveVersion, 3);
    EXPECT_THAT(savedFiles(), IsEmpty());
}

TEST_F(SaveServiceTest, SendsByCountAndByTime) {
    play();
    setIntervals(0, 3);
    win(1);
    win(2);
    EXPECT_THAT(sent, IsEmpty());
    win(3);
    ASSERT_TRUE(waitForOutcomes(1));
    EXPECT_EQ(gained(), 6);
    setIntervals(30, 0);
    win(4);
    loop.advance(29'000);
    EXPECT_EQ(gained(), 6);
    ASSERT_TRUE(waitForOutcomes(2));
    EXPECT_EQ(gained(), 10);
}

TEST_F(SaveServiceTest, BringsWhatAnEarlierRunHasLeft) {
    play();
    for (int coins = 1; coins <= 4; ++coins)
        win(coins);
    const std::int64_t before = startCoins;
    play();
    EXPECT_EQ(loads, 2);
    EXPECT_EQ(startCoins, before + 10);
    EXPECT_THAT(savedFiles(), IsEmpty());
    play();
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(startCoins, before + 10);
}

TEST_F(SaveServiceTest, FindsEachChangeOnceWhereverTheLastRunEnded) {
    // What was sent, what waits, by revision; and whether the server had accepted the first.
    struct Case {
        const char* name;
        int sentVersion;
        int localVersion;
        bool isLocalWhole;
        bool isAccepted;
    };
    for (const Case& ended :
         {Case{"before the changes were taken out of the one file", 0, 0, true, false},
          Case{"before they were sent", 0, 1, false, false}, Case{"before the answer came", 0, 1, false, true}}) {
        SCOPED_TRACE(ended.name);
        play();
        const std::int64_t before = startCoins;
        const int version = stats().saveVersion;
        const auto win = [](int coins) {
            return encode(proto::Change(proto::BurstlyRewardClaimChange{.awards = {proto::coins(coins)}}));
        };
        const EncodedChanges first{win(1), win(20)}, rest{win(300)}, whole{win(1), win(20), win(300)};
        const auto folder = storage / "app-data";
        SaveDeltaFile(SaveDeltaFile::Kind::server, folder, auth().orxId())
            .write(first, version + ended.sentVersion, Durable::now);
        SaveDeltaFile(SaveDeltaFile::Kind::local, folder, auth().orxId())
            .write(ended.isLocalWhole ? whole : rest, version + ended.localVersion, Durable::now);
        if (ended.isAccepted)
            onServer([&](server::State& state) {
                state.players.save(auth().orxId(), {.revision = version, .changes = join(first)}, 0);
            });
        play();
        EXPECT_EQ(startCoins, before + 321);
    }
}

TEST_F(SaveServiceTest, RepeatsWhatTheServerHasNotAccepted) {
    play();
    struct Case {
        const char* fault;
        int status;
        const char* alert;
    };
    int coins = 0;
    for (const Case& expected : {Case{"status=500", 500, "Cannot Communicate with the Game Server"},
                                 {"status=503", 503, "Unable to Connect"},
                                 {"body=spoiled", 200, "Unable to Connect"}}) {
        server.faults().order(std::string("save_change ") + expected.fault);
        outcomes.clear();
        win(++coins);
        EXPECT_TRUE(service().commitToServer());
        EXPECT_FALSE(service().commitToServer());
        ASSERT_TRUE(waitForOutcomes(1));
        EXPECT_THAT(outcomes, ElementsAre(expected.status));
        EXPECT_EQ(alert(), expected.alert);
        EXPECT_THAT(savedFiles(), ElementsAre("serve"));
        // To close the alert sends nothing.
        closeAlert();
        loop.advance(60'000);
        EXPECT_EQ(outcomes.size(), 1u);

        win(1000);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(2));
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(3));
        EXPECT_EQ(gained(), 1000 * coins + coins * (coins + 1) / 2);
        EXPECT_EQ(*sent[sent.size() - 2].changes, *sent[sent.size() - 3].changes);
    }
}

TEST_F(SaveServiceTest, SignsInAnewWhenTheSessionIsOver) {
    play();
    setIntervals(0, 1);
    server.faults().order("save_change status=401");
    bool isSignedIn = false;
    context->bus()->addEventListener(RestEvents::AUTHORIZE_SUCCESS, [&] { isSignedIn = true; });
    win(5);
    ASSERT_TRUE(waitFor([&] { return isSignedIn && isAuthorized(); }));
    EXPECT_THAT(outcomes, ElementsAre(401));
    win(6);
    ASSERT_TRUE(waitForOutcomes(2));
    service().commitToServer();
    ASSERT_TRUE(waitForOutcomes(3));
    EXPECT_EQ(gained(), 11);
}

TEST_F(SaveServiceTest, GivesUpWhatConflictsWithAnotherDevice) {
    play();
    int warnings = 0;
    context->bus()->on<ShowInGameAlert>([&] { ++warnings; });
    server.faults().order("save_change status=409");
    win(5);
    service().commitToServer();
    win(6);
    ASSERT_TRUE(waitForOutcomes(1));
    EXPECT_EQ(warnings, 1);
    EXPECT_THAT(savedFiles(), IsEmpty());
    EXPECT_THAT(analytics().names, Contains("error_save_session_conflict"));
    EXPECT_FALSE(service().commitToServer());
    EXPECT_EQ(gained(), 0);
}

TEST_F(SaveServiceTest, SendsAgainWhenNoAnswerComes) {
    play();
    context->commandMap()->unmap<RequestSaveChangelistCommand, Request>(Request::SAVE_CHANGELIST);
    win(5);
    EXPECT_TRUE(service().commitToServer());
    loop.advance(119'000);
    EXPECT_FALSE(service().commitToServer());
    context->bus()->tell(sorbel::GamePaused{});
    loop.advance(119'000);
    EXPECT_FALSE(service().commitToServer());
    // Whoever comes back has a whole interval again.
    context->bus()->tell(sorbel::GameResumed{});
    EXPECT_FALSE(service().commitToServer());
    loop.advance(121'000);
    EXPECT_TRUE(service().commitToServer());
    EXPECT_THAT(analytics().names, Contains("error_server_save_timeout").Times(1));
    // The answer to the first request comes too late to count.
    dispatch(Response(Response::SAVE_FAILED, 409, 1));
    EXPECT_TRUE(service().isSaveToServerInProgress());
    dispatch(Response(Response::SAVE_SUCCESSFUL, 200, 2));
    EXPECT_FALSE(service().isSaveToServerInProgress());
    dispatch(Response(Response::SAVE_SUCCESSFUL, 200, 2));
    EXPECT_THAT(analytics().names, Contains("error_server_commit_success_unexpected_response"));
}

TEST_F(SaveServiceTest, AnswersEachSyncOnce) {
    play();
    std::vector<std::string> answers;
    const auto sync = [&](const char* type, const char* name) {
        dispatch(SaveEvent(type, [&answers, name](bool isReloadNeeded) {
            answers.push_back(std::string(name) + (isReloadNeeded ? " reload" : ""));
        }));
    };
    sync(SaveEvent::SYNC_SAVE_FROM_DISK, "nothing");
    EXPECT_THAT(answers, ElementsAre("nothing"));
    server.faults().order("save_change times=2 status=503");
    win(5);
    sync(SaveEvent::SYNC_SAVE_FROM_DISK, "first");
    sync(SaveEvent::SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD, "second");
    win(6);
    // Nobody but the sync itself tries again.
    ASSERT_TRUE(waitFor([&] { return answers.size() == 3; }));
    EXPECT_THAT(answers, ElementsAre("nothing", "first", "second reload"));
    EXPECT_EQ(gained(), 11);
    // Any event has the changes sent, but a sync has someone who waits.
    win(7);
    dispatch(platform::Event(SaveEvent::SYNC_SAVE_FROM_DISK));
    EXPECT_FALSE(service().isSaveToServerInProgress());
    dispatch(platform::Event(SaveEvent::FLUSH_SAVE));
    EXPECT_TRUE(service().isSaveToServerInProgress());
}

TEST_F(SaveServiceTest, DoesNotPlayOnFromWhatLacksEarlierChanges) {
    play();
    win(5);
    get<SaveDeltaHelper>().record(proto::LevelUpChange{.xp = proto::XP{.level = 5}});
    const std::int64_t before = startCoins;
    // The session is over between the loads of the wallet and of the progress: for now nothing can be sent.
    server.faults().order("get_player_proto status=401");
    play();
    EXPECT_EQ(loads, 2);
    EXPECT_EQ(startCoins, before + 5);
    EXPECT_EQ(stats().xp()->level(), 5u);
}

TEST_F(SaveServiceTest, KeepsNobodyWaitingForAnotherAccount) {
    play();
    server.faults().order("save_change status=503");
    win(5);
    bool isAnswered = false;
    service().syncSaveToServer(SaveService::Reload::ifChanged, [&](bool) { isAnswered = true; });
    ASSERT_TRUE(waitForOutcomes(1));
    get<OrxId>().value = "other";
    stats().readFromMessage(proto::PlayerStats{.id = "other"});
    EXPECT_TRUE(waitFor([&] { return isAnswered; }));
}

TEST_F(SaveServiceTest, KeepsWhatWaitsWhenTheAnswerBeforeItWasLost) {
    play();
    server.faults().order("save_change body=spoiled");
    win(5);
    service().commitToServer();
    win(1000);
    ASSERT_TRUE(waitForOutcomes(1));
    closeAlert();
    EXPECT_EQ(gained(), 5);
    // The progress tells that the save had arrived.
    isLoaded = false;
    dispatch(Request(Request::GET_PLAYER_STATS));
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_EQ(gained(), 1005);
    EXPECT_EQ(player().coins(), startCoins + 1005);
}

TEST_F(SaveServiceTest, SavesOnBehindABatchThatCannotBeRead) {
    play();
    server.faults().order("save_change times=99 status=503");
    win(5);
    service().commitToServer();
    win(6);
    const auto file = storage / "app-data" / ("serverSaveDeltaBatch" + auth().orxId());
    platform::files::write(file, platform::files::read(file).substr(0, 40));
    server.faults().order("save_change");
    closeAlert();
    const std::int64_t before = startCoins;
    play();
    EXPECT_EQ(startCoins, before + 6);
}

TEST_F(SaveServiceTest, LeavesEachAccountItsChanges) {
    play();
    win(5);
    // Until the next player is there, changes are the former one's. But the session isn't.
    const std::string account = std::exchange(get<OrxId>().value, "other");
    win(6);
    EXPECT_FALSE(service().commitToServer());
    stats().readFromMessage(proto::PlayerStats{.id = "other"});
    win(1000);

    get<OrxId>().value = account;
    EXPECT_FALSE(service().commitToServer());
    isLoaded = false;
    dispatch(Request(Request::GET_PLAYER_STATS));
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_EQ(gained(), 11);
}

TEST_F(SaveServiceTest, PlaysOnWithoutItsFolder) {
    platform::files::write(storage / "app-data", "no folder");
    play();
    EXPECT_THAT(analytics().names, Contains("error_save_file_low_disk_space"));
    win(5);
    EXPECT_THAT(log.lines, Contains("Cannot write local save delta batch to disk. Low disk space."));
    platform::files::remove(storage / "app-data");
    context->bus()->tell(sorbel::GameResumed{});
    EXPECT_THAT(savedFiles(), ElementsAre("local"));
    service().commitToServer();
    ASSERT_TRUE(waitForOutcomes(1));
    EXPECT_EQ(gained(), 5);
}
