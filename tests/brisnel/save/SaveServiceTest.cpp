#include "Refusals.h"
#include "brisnel/access/PlayerFixture.h"
#include "brisnel/account/SaveFirst.h"
#include "brisnel/common/rest/GetVersion.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/save/ChangeJournal.h"
#include "brisnel/save/SaveDeltaFile.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/runtime/Application.h"
#include "play/Chance.h"
#include "proto/SaveChange.h"
#include "sorbel/game/GameEvents.h"

#include <random>

using namespace brisnel;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

class SaveServiceTest : public PlayerFixture {
protected:
    /// Starts the game, with no save but those that the test asks for.
    void play() {
        PlayerFixture::play();
        setIntervals(0, 0);
        startCoins = static_cast<std::int64_t>(player().coins());
        outcomes.clear();
        sent.clear();
        context->bus()->on<NothingToSave>([this] { outcomes.push_back(-1); });
        context->bus()->on([this](const ChangesSaved& saved) { outcomes.push_back(saved.httpStatus); });
        context->bus()->on([this](const SavingFailed& failed) { outcomes.push_back(failed.httpStatus); });
        onAsked("save_change", [this](const platform::Record& values) {
            sent.push_back(proto::read<proto::ChangeList>(values.get("changelist").text()));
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

    /// The player opens the account on a tablet.
    void openElsewhere() {
        onServer([&](server::State& state) {
            const auto opened = state.accounts.signIn(auth().anonymousSecret());
            state.accounts.authorize(opened.account, opened.code, "tablet", 1);
        });
    }
    /// The tablet wins something.
    void saveElsewhere(int coins) {
        onServer([&](server::State& state) {
            const auto won = encode(proto::Change(proto::BurstlyRewardClaimChange{.awards = {proto::coins(coins)}}));
            const std::string account = auth().orxId();
            state.players.save(account,
                               {.revision = state.players.find(account).stats.saveRevision, .changes = join({won})}, 0);
        });
    }
    /// Without a save.
    void buyOn(const std::string& device) {
        onServer([&](server::State& state) {
            const proto::WalletReward coins{.amount = 300, .currencyType = "COINS"};
            state.purchases.credit(auth().orxId(), "order", {.rewards = {{.walletReward = coins}}}, device);
        });
    }
    /// Back on this device, the player wants to go on, or the game has been killed meanwhile.
    void comeBack(bool isKilled) {
        if (isKilled)
            return PlayerFixture::play();
        service().commitToServer();
        ASSERT_TRUE(waitFor([&] { return auth().state() == AuthStates::PLAYED_ELSEWHERE; }));
        isLoaded = false;
        auth().playHere();
        ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    }

    std::vector<std::string> savedFiles() {
        std::vector<std::string> names;
        for (const auto& file : platform::files::list(storage / "app-data"))
            if (file.filename().string().ends_with(auth().orxId()))
                names.push_back(file.filename().string().substr(0, 5));
        return names;
    }

    /// In the file of those that weren't sent yet.
    std::size_t countWaiting() {
        return SaveDeltaFile(SaveDeltaFile::Kind::local, storage / "app-data", auth().orxId())
            .read(analytics())
            .changes.size();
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

/// The game can end at any moment.
TEST_F(SaveServiceTest, KeepsWhatBelongsTogetherAsAWhole) {
    play();
    service().batchTogether([this] {
        win(5);
        win(6);
        EXPECT_EQ(countWaiting(), 0u);
    });
    EXPECT_EQ(countWaiting(), 2u);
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

TEST_F(SaveServiceTest, BringsWhatItCouldNotReadAtFirst) {
    play();
    const std::int64_t before = startCoins;
    for (const char* const file : {"localSaveDelta", "serverSaveDelta"}) {
        server.faults().order("save_change times=2 status=503");
        win(1);
        service().commitToServer();
        win(10);
        context.reset();
        server.faults().order("save_change");
        const Refusals atStart(Refusals::Call::openFile, 10, file);
        play();
        EXPECT_EQ(atStart.count(), 10);
        win(100);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(1));
    }
    EXPECT_EQ(playerOnServer().coins, before + 222);
}

TEST_F(SaveServiceTest, NobodyWaitsForTheDisk) {
    play();
    const int before = countWaitsForDisk();
    win(5);
    service().commitToServer();
    ASSERT_TRUE(waitForOutcomes(1));
    win(6);
    context->bus()->tell(sorbel::GamePaused{});
    ASSERT_TRUE(waitForOutcomes(3));
    EXPECT_EQ(countWaitsForDisk(), before);
    EXPECT_EQ(gained(), 11);
}

/// Then a loss of power could take one of the two files, but not both.
TEST_F(SaveServiceTest, KeepsWhatIsSentInBothFilesUntilTheDiskHasIt) {
    play();
    const std::int64_t before = startCoins;
    server.faults().order("save_change times=2 status=503");
    {
        const Refusals slow(Refusals::Call::syncFile, Refusals::all);
        win(5);
        service().commitToServer();
        win(60);
        ASSERT_TRUE(waitForOutcomes(1));
        EXPECT_THAT(savedFiles(), ElementsAre("local", "serve"));
        EXPECT_EQ(countWaiting(), 2u);
    }
    service().commitToServer();
    ASSERT_TRUE(waitForOutcomes(2));
    EXPECT_EQ(countWaiting(), 1u);
    play();
    EXPECT_EQ(startCoins, before + 65);
}

TEST_F(SaveServiceTest, FindsEachChangeOnceWhereverTheLastRunEnded) {
    // What was sent, what waits, by revision; and whether the server had accepted the first.
    struct Case {
        const char* name;
        int sentVersion;
        int localVersion;
        std::vector<int> waiting;
        bool isAccepted;
    };
    for (const Case& ended :
         {Case{"before the changes were taken out of the one file", 0, 0, {1, 20, 300}, false},
          Case{"before they were sent", 0, 1, {300}, false}, Case{"before the answer came", 0, 1, {300}, true}}) {
        SCOPED_TRACE(ended.name);
        play();
        const std::int64_t before = startCoins;
        const int version = stats().saveVersion;
        const auto win = [](int coins) {
            return encode(proto::Change(proto::BurstlyRewardClaimChange{.awards = {proto::coins(coins)}}));
        };
        const EncodedChanges first{win(1), win(20)};
        EncodedChanges waiting;
        std::ranges::transform(ended.waiting, std::back_inserter(waiting), win);
        const auto keep = [&](SaveDeltaFile::Kind kind, const EncodedChanges& changes, int revision) {
            SaveDeltaFile file(kind, storage / "app-data", auth().orxId());
            file.replace({revision, changes});
            file.store();
        };
        keep(SaveDeltaFile::Kind::server, first, version + ended.sentVersion);
        keep(SaveDeltaFile::Kind::local, waiting, version + ended.localVersion);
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
    int coins = 0;
    for (const auto& [fault, status] :
         {std::pair("status=400", 400), {"status=500", 500}, {"status=503", 503}, {"body=spoiled", 200}}) {
        server.faults().order(std::string("save_change ") + fault);
        outcomes.clear();
        win(++coins);
        EXPECT_TRUE(service().commitToServer());
        EXPECT_FALSE(service().commitToServer());
        ASSERT_TRUE(waitForOutcomes(1));
        EXPECT_THAT(outcomes, ElementsAre(status));
        EXPECT_EQ(alert(), "");
        EXPECT_THAT(savedFiles(), ElementsAre("serve"));

        win(1000);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(2));
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(3));
        EXPECT_EQ(gained(), 1000 * coins + coins * (coins + 1) / 2);
        EXPECT_EQ(*sent[sent.size() - 2].changes, *sent[sent.size() - 3].changes);
    }
}

/// However often the player wins, and others ask the server.
TEST_F(SaveServiceTest, AsksAServerThatRefusesSavesLaterAndLater) {
    play();
    setIntervals(60, 2);
    server.faults().order("save_change times=99 status=503");
    constexpr int seconds = 600;
    for (int second = 0; second < seconds; ++second) {
        win(1);
        platform::Shared<Server>()->ask(GetVersion{});
        loop.advance(1000);
    }
    EXPECT_LT(sent.size(), 9u);
    server.faults().order("save_change");
    EXPECT_TRUE(waitFor([&] { return gained() == seconds; }, 301'000));
}

/// Nobody knows how long there is a network, or whether the player goes on on another device.
TEST_F(SaveServiceTest, SendsAllThatWaitsAsSoonAsTheServerIsBack) {
    play();
    setIntervals(60, 100);
    constexpr const char* endpoints[] = {"save_change", "version_check"};
    for (const std::string endpoint : endpoints)
        server.faults().order(endpoint + " times=999 status=503");
    const auto look = [&] { platform::Shared<Server>()->ask(GetVersion{}); };
    constexpr int changes = 3000;
    for (int change = 0; change < changes; ++change) {
        win(1);
        if (change % 10 == 0)
            look();
        loop.advance(200);
    }
    for (const char* const endpoint : endpoints)
        server.faults().order(endpoint);
    sent.clear();
    look();
    EXPECT_TRUE(waitFor([&] { return gained() == changes; }, 2000));
    EXPECT_LT(sent.size(), 7u);
}

TEST_F(SaveServiceTest, TriesAgainInTheBackground) {
    play();
    setIntervals(60, 0);
    server.faults().order("save_change status=503");
    win(5);
    platform::Application& device = platform::Application::current();
    device.dispatchEvent(platform::Event(platform::Application::deactivate));
    context->bus()->tell(sorbel::GamePaused{});
    EXPECT_TRUE(waitFor([&] { return gained() == 5; }, 61'000));
    EXPECT_THAT(outcomes, Contains(503));
    device.dispatchEvent(platform::Event(platform::Application::activate));
}

TEST_F(SaveServiceTest, ReportsOnceThatASaveStaysUnanswered) {
    play();
    loop.onResultAwaited = [] { return 20'000.0; };
    win(1);
    service().commitToServer();
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }, 120'000));
    EXPECT_THAT(outcomes, ElementsAre(0, 0));
    EXPECT_EQ(std::ranges::count(analytics().names, "error_server_save_timeout"), 1);
}

/// Thousands of changes can wait after a day without a network, and each answer can take its time.
TEST_F(SaveServiceTest, SendsManyAtOnceWhileSomebodyWaits) {
    play();
    setIntervals(0, 10);
    server.faults().order("save_change times=99 status=503");
    for (int changes = 0; changes < 1000; ++changes)
        win(1);
    server.faults().order("save_change");
    sent.clear();
    loop.onResultAwaited = [] { return 9000.0; };
    FirstEvent outcome;
    std::string end;
    saveFirst(outcome, [&] { end = "saved"; }, [&] { end = "given up"; });
    EXPECT_TRUE(waitFor([&] { return !end.empty(); }, 600'000));
    EXPECT_EQ(end, "saved");
    EXPECT_EQ(gained(), 1000);
    EXPECT_LT(sent.size(), 8u);
}

TEST_F(SaveServiceTest, SignsInAnewWhenTheSessionIsOver) {
    play();
    setIntervals(0, 1);
    server.faults().order("save_change status=401");
    bool isSignedIn = false;
    context->bus()->on<SessionGiven>([&] { isSignedIn = true; });
    win(5);
    ASSERT_TRUE(waitFor([&] { return isSignedIn && isAuthorized(); }));
    EXPECT_THAT(outcomes, ElementsAre(401));
    win(6);
    ASSERT_TRUE(waitForOutcomes(2));
    service().commitToServer();
    ASSERT_TRUE(waitForOutcomes(3));
    EXPECT_EQ(gained(), 11);
}

/// Another device has merely looked, or it has won something itself. Then what waits here is lost, and the player hears
/// of it, unless the server had it before and only its answer was lost.
TEST_F(SaveServiceTest, KeepsWhatWaitsUnlessAnotherDeviceHasSaved) {
    struct Case {
        const char* name;
        bool isSavedElsewhere;
        int lostAnswer;
        int waiting;
        int kept;
        const char* alert;
    };
    for (const bool isKilled : {false, true})
        for (const Case& visit : {Case{"looked", false, 0, 30'000, 30'000, ""},
                                  {"looked, after a lost answer", false, 5, 30'000, 30'005, ""},
                                  {"played", true, 0, 30'000, 0, "Some Winnings Are Lost"},
                                  {"played, and more was spent than won here", true, 0, -400, 0, ""},
                                  {"played, after a lost answer", true, 5, 0, 5, ""},
                                  {"played, and more waited", true, 5, 30'000, 5, "Some Winnings Are Lost"}}) {
            SCOPED_TRACE(std::string(visit.name) + (isKilled ? ", and this game was killed" : ""));
            play();
            if (visit.lostAnswer) {
                server.faults().order("save_change body=spoiled");
                win(visit.lostAnswer);
                service().commitToServer();
                ASSERT_TRUE(waitForOutcomes(1));
            }
            openElsewhere();
            if (visit.waiting)
                win(visit.waiting);
            if (visit.isSavedElsewhere)
                saveElsewhere(300);
            comeBack(isKilled);
            EXPECT_EQ(gained(), visit.kept + (visit.isSavedElsewhere ? 300 : 0));
            EXPECT_EQ(player().coins(), startCoins + gained());
            EXPECT_EQ(alert(), visit.alert);
            EXPECT_THAT(savedFiles(), IsEmpty());
            if (auto* shown = platform::NativeAlert::visible())
                shown->press();
        }
}

/// Phone and tablet are played by turns, and a computer at any time, while whatever can fail does. Each win is twice
/// the one before it, so that a balance shows which ones it consists of.
TEST_F(SaveServiceTest, LosesOnlyWhatAnotherDeviceHasOvertakenAndSaysSo) {
    struct Win {
        std::string device;
        /// What there was, and since when the device had it.
        std::int64_t balance;
        int loadedIn;
        /// The turn in which the server had it; 0 before that.
        int savedIn = 0;
        bool isLost = false;
    };
    play();
    const std::string secret = auth().anonymousSecret();
    for (std::uint32_t seed = 0; seed < 40; ++seed) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        const std::int64_t before = playerOnServer().coins;
        std::vector<Win> wins;
        std::string device;
        int turn = 1, loadedIn = 0;
        const auto has = [&](std::int64_t coins, std::size_t win) { return ((coins - before) >> win & 1) != 0; };
        const auto nextWin = [&](const std::string& on, std::int64_t coins) {
            wins.push_back({.device = on, .balance = coins - before, .loadedIn = loadedIn});
            return 1 << (wins.size() - 1);
        };
        const auto playOn = [&](const std::string& next) {
            device = next;
            context.reset();
            platform::files::setStorageDirectory(storage / device.c_str());
            platform::KeyStore().set("anon-secret", secret);
            play();
        };
        const auto playOnComputer = [&] {
            openElsewhere();
            for (int saves = chance.upTo(3); saves > 0; --saves)
                saveElsewhere(nextWin("computer", playerOnServer().coins));
        };
        const auto goOnHere = [&] {
            if (auth().state() != AuthStates::PLAYED_ELSEWHERE)
                return;
            isLoaded = false;
            auth().playHere();
            ASSERT_TRUE(waitFor([&] { return isLoaded; }));
        };
        const auto compare = [&] {
            const std::int64_t onServer = playerOnServer().coins, here = static_cast<std::int64_t>(player().coins());
            bool isLost = false;
            for (std::size_t win = 0; win < wins.size(); ++win) {
                if (wins[win].savedIn == 0 && has(onServer, win))
                    wins[win].savedIn = turn;
                if (wins[win].device == device && !wins[win].isLost && !has(here, win))
                    isLost = wins[win].isLost = true;
            }
            if (std::exchange(isLoaded, false))
                loadedIn = turn;
            EXPECT_TRUE(!isLost || alert() == "Some Winnings Are Lost") << "in turn " << turn;
            if (auto* shown = platform::NativeAlert::visible())
                shown->press();
            ++turn;
        };
        const auto winHere = [&] { win(nextWin(device, static_cast<std::int64_t>(player().coins()))); };
        const auto fail = [&](const char* order) { return [this, order] { server.faults().order(order); }; };
        const std::function<void()> turns[] = {winHere,
                                               winHere,
                                               [&] { service().commitToServer(); },
                                               [&] { loop.advance(chance.upTo(20'000)); },
                                               fail("save_change times=99 status=503"),
                                               fail("save_change times=2 body=spoiled"),
                                               fail("save_change"),
                                               fail("get_player_stats_proto times=2 status=503"),
                                               [&] { playOn("phone"); },
                                               [&] { playOn("tablet"); },
                                               [&] {
                                                   server.faults().order("save_change times=99 status=503");
                                                   playOn(device);
                                               },
                                               playOnComputer};
        playOn("phone");
        for (compare(); turn < 30; compare()) {
            chance.anyOf(turns)();
            goOnHere();
        }
        server.faults().order("save_change");
        for (const char* const last : {"phone", "tablet"}) {
            playOn(last);
            compare();
        }

        const std::int64_t kept = playerOnServer().coins - before;
        EXPECT_EQ(kept >> wins.size(), 0) << "Something counts twice";
        for (std::size_t win = 0; win < wins.size(); ++win) {
            const Win& own = wins[win];
            EXPECT_EQ(has(before + kept, win), !own.isLost) << win;
            EXPECT_TRUE(own.isLost || (own.balance & ~kept) == 0) << win << " was won with what is lost";
            EXPECT_TRUE(!own.isLost || std::ranges::any_of(wins,
                                                           [&](const Win& other) {
                                                               return other.device != own.device &&
                                                                      other.savedIn > own.loadedIn;
                                                           }))
                << win << " is lost, though nobody has saved since";
        }
    }
}

/// An older server doesn't tell whose its last save was. Then what was sent is repeated, and what waits stays.
TEST_F(SaveServiceTest, LeavesItOpenWhetherASaveHasArrivedUntilTheServerTells) {
    play();
    const auto journal = platform::create<ChangeJournal>("other");
    const proto::Change won(proto::BurstlyRewardClaimChange{.awards = {proto::coins(5)}});
    journal->record(won, 7);
    journal->take(1);
    EXPECT_EQ(journal->settle({.saveRevision = 8}).size(), 0u);
    EXPECT_TRUE(journal->isSending());
    journal->record(won, 7);
    EXPECT_EQ(journal->settle({.saveRevision = 8}).size(), 1u);
    EXPECT_TRUE(journal->isSending());
    EXPECT_EQ(journal->settle({.saveRevision = 8, .lastSave = "another"}).size(), 0u);
    EXPECT_EQ(journal->takeLoss(), ChangeJournal::Loss::givenUp);
}

/// It refuses what another device has overtaken, also when that is repeated.
TEST_F(SaveServiceTest, GivesUpWhatAnOlderServerRefuses) {
    for (const int waiting : {0, 70}) {
        play();
        server.faults().order("save_change status=503");
        win(5);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(1));
        if (waiting)
            win(waiting);
        const std::int64_t before = startCoins;
        saveElsewhere(300);
        onServer([](server::State& state) { state.database.run("delete from save"); });
        play();
        EXPECT_EQ(startCoins, before + 300);
        EXPECT_THAT(savedFiles(), IsEmpty());
        ASSERT_EQ(alert(), "Some Winnings Are Lost");
        platform::NativeAlert::visible()->press();
    }
}

/// Spins that have cost more than they won are nobody's loss, but neither do they make up for a pack.
TEST_F(SaveServiceTest, TellsOfALossWhenThePlayerMissesSomething) {
    play();
    const auto journal = platform::create<ChangeJournal>("other");
    const proto::Award pack{.name = "s1g1m1", .value = "1"}, openedPack{.name = "s1g1m1", .value = "-1"};
    const std::pair<proto::Change, bool> changes[] = {
        {proto::Change(proto::SpinChange{.awards = {proto::coins(-50), proto::coins(1050), proto::xp(1)}}), false},
        {proto::Change(proto::SpinChange{.awards = {proto::coins(-50), proto::coins(1051)}}), true},
        {proto::Change(proto::LevelUpChange()), true},
        {proto::Change(proto::CollectiblesChange()), false},
        {proto::Change(proto::CollectiblesChange{.luckyPackDeltas = {pack}}), true},
        {proto::Change(proto::CollectiblesChange{.luckyPackDeltas = {openedPack},
                                                 .collectibleItemAwardDeltas = {{.name = "cherry", .value = "1"}}}),
         true},
        {proto::Change(proto::EnterBonusModeChange{.machineId = "s1g1m1"}), true},
        {proto::Change(proto::EnterBonusModeChange{.machineId = "s1g2m1"}), false},
        {proto::Change(proto::TournamentWinAwardChange()), false}};
    for (const auto& [change, isMissed] : changes) {
        journal->record(proto::Change(proto::SpinChange{.machineId = "s1g1m1", .awards = {proto::coins(-1000)}}), 7);
        journal->record(change, 7);
        journal->giveUpBefore(8);
        EXPECT_EQ(journal->takeLoss() == ChangeJournal::Loss::givenUp, isMissed) << proto::print(change);
    }
}

/// Another device can save before the next ones are sent.
TEST_F(SaveServiceTest, SendsABonusGameWithTheSpinThatHasWonIt) {
    play();
    const auto journal = platform::create<ChangeJournal>("other");
    const proto::Change spin(proto::SpinChange{.machineId = "s1g1m1"});
    for (const proto::Change& change : {spin, proto::Change(proto::EnterBonusModeChange{.machineId = "s1g1m1"}), spin})
        journal->record(change, 7);
    journal->take(1);
    EXPECT_EQ(journal->sent().size(), 2u);
}

/// Then a save is due as soon as there is a session, while the player is loaded.
TEST_F(SaveServiceTest, ShowsWhatHasWaitedHoweverLateTheAnswersAre) {
    play();
    setIntervals(0, 1);
    std::minstd_rand random;
    loop.onResultAwaited = [&] { return static_cast<double>(random() % 1000); };
    for (int visit = 1; visit <= 20; ++visit) {
        openElsewhere();
        win(5);
        comeBack(false);
        EXPECT_EQ(gained(), 5 * visit);
        EXPECT_EQ(player().coins(), startCoins + gained());
    }
}

/// Its session was over, too, so that nobody has told this one. The question for that may be refused once.
TEST_F(SaveServiceTest, NoticesWhatAnotherDeviceHasBrought) {
    play();
    const auto renewSession = [&] {
        auth().beginAuth(SignIn::Proof::renewed);
        loop.advance(8000);
    };
    renewSession();
    EXPECT_TRUE(isAuthorized());
    for (const auto& visit :
         std::initializer_list<std::function<void()>>{[&] { saveElsewhere(300); }, [&] { buyOn("tablet"); }}) {
        visit();
        const double before = player().coins();
        server.faults().order("get_player_stats_proto status=503");
        renewSession();
        EXPECT_EQ(auth().state(), AuthStates::PLAYED_ELSEWHERE);
        isLoaded = false;
        auth().playHere();
        EXPECT_TRUE(waitFor([&] { return isLoaded; }));
        EXPECT_EQ(player().coins(), before + 300);
    }
}

/// Whatever this device knows of it by then.
TEST_F(SaveServiceTest, TakesItsOwnPaymentForNobodyElses) {
    play();
    buyOn(platform::Shared<DeviceIdService>()->deviceId());
    auth().beginAuth(SignIn::Proof::renewed);
    loop.advance(2000);
    EXPECT_TRUE(isAuthorized());
}

/// What was won is there at once, and once, also when the server had it all along.
TEST_F(SaveServiceTest, BeginsWithWhatTheServerDoesNotTake) {
    for (const char* const fault : {"status=503", "body=spoiled"}) {
        SCOPED_TRACE(fault);
        play();
        const std::int64_t before = startCoins;
        server.faults().order(std::string("save_change times=99 ") + fault);
        win(5);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(1));
        get<SaveDeltaHelper>().record(proto::LevelUpChange{.xp = proto::XP{.level = 5}, .coinsToAward = 60});
        play();
        EXPECT_EQ(startCoins, before + 65);
        EXPECT_EQ(stats().xp()->level(), 5u);
        win(700);
        server.faults().order("save_change");
        EXPECT_TRUE(waitFor([&] { return gained() == 700; }));
        EXPECT_EQ(player().coins(), startCoins + 700);
    }
}

/// Some pay as soon as there is a player. Whoever has waited for that finds what the earlier run has left, too.
TEST_F(SaveServiceTest, FillsThePlayerOnceAndWithAllThatWaits) {
    play();
    const std::int64_t before = startCoins;
    server.faults().order("save_change times=99 status=503");
    win(5);
    start();
    std::vector<double> balances;
    stats().onEachLoad([&] { balances.push_back(player().coins()); });
    stats().whenInitialized([&] { win(1000); });
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_THAT(balances, ElementsAre(before + 5));
    EXPECT_EQ(player().coins(), before + 1005);
}

/// Another device has saved once, as this one might have, and then saves are refused. What can't count any more takes
/// nothing with it.
TEST_F(SaveServiceTest, BuildsOnThePlayerWhoWasLoaded) {
    for (const bool isSent : {false, true}) {
        SCOPED_TRACE(isSent);
        play();
        const std::int64_t before = startCoins;
        server.faults().order("save_change times=99 status=503");
        win(1000);
        if (isSent)
            service().commitToServer();
        loop.advance(1000);
        win(2000);
        saveElsewhere(300);
        play();
        EXPECT_EQ(startCoins, before + 300);
        ASSERT_EQ(alert(), "Some Winnings Are Lost");
        platform::NativeAlert::visible()->press();
        win(5000);
        server.faults().order("save_change");
        service().commitToServer();
        EXPECT_TRUE(waitFor([&] { return gained() == 5000; }));
        EXPECT_TRUE(isAuthorized());
        EXPECT_EQ(alert(), "");
    }
}

/// Whether another device plays is asked by the next save, and not by a start.
TEST_F(SaveServiceTest, BeginsWhateverConflicts) {
    play();
    const std::int64_t before = startCoins;
    server.faults().order("session times=99 status=500");
    win(5);
    saveElsewhere(300);
    play();
    EXPECT_EQ(startCoins, before + 300);
    ASSERT_EQ(alert(), "Some Winnings Are Lost");
    platform::NativeAlert::visible()->press();

    win(70);
    server.faults().order("save_change times=99 status=409");
    play();
    EXPECT_EQ(startCoins, before + 370);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(alert(), "");
}

/// Nobody is locked out, and the player hears that something is missing.
TEST_F(SaveServiceTest, GoesOnWithoutAFileThatCanNeverBeRead) {
    struct Case {
        std::vector<const char*> files;
        int kept;
    };
    for (const Case& broken : {Case{{"server"}, 60}, {{"local"}, 5}, {{"server", "local"}, 0}}) {
        SCOPED_TRACE(broken.kept);
        play();
        const std::int64_t before = startCoins;
        server.faults().order("save_change status=503");
        win(5);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(1));
        win(60);
        std::vector<platform::files::Path> files;
        for (const char* const name : broken.files)
            files.push_back(storage / "app-data" / (name + ("SaveDeltaBatch" + auth().orxId())));
        const BadSectors forever(files);
        const double start = clock.sinceStart();
        play();
        EXPECT_LT(clock.sinceStart() - start, 15'000);
        EXPECT_EQ(startCoins, before + broken.kept);
        ASSERT_EQ(alert(), "Some Winnings Are Lost");
        platform::NativeAlert::visible()->press();
        win(100);
        service().commitToServer();
        ASSERT_TRUE(waitForOutcomes(1));
        EXPECT_EQ(gained(), 100);
    }
}

TEST_F(SaveServiceTest, SendsAtOnceWhatTheDiskDoesNotTake) {
    play();
    setIntervals(0, 100);
    win(5);
    {
        const Refusals fullDisk(Refusals::Call::openFile, Refusals::all, "SaveDelta");
        win(6);
        ASSERT_TRUE(waitForOutcomes(1));
    }
    EXPECT_EQ(gained(), 11);
}

TEST_F(SaveServiceTest, AnswersEachSyncOnce) {
    play();
    std::vector<std::string> answers;
    const auto sync = [&](const char* name) {
        service().syncSaveToServer([&answers, name](SaveService::Sync result) {
            answers.push_back(std::string(name) + (result == SaveService::Sync::sent ? ": sent" : ": not sent"));
        });
    };
    sync("nothing");
    EXPECT_THAT(answers, ElementsAre("nothing: sent"));
    server.faults().order("save_change times=2 status=503");
    win(5);
    sync("leaving");
    sync("changing");
    win(6);
    ASSERT_TRUE(waitFor([&] { return answers.size() == 3; }));
    EXPECT_THAT(answers, ElementsAre("nothing: sent", "leaving: not sent", "changing: not sent"));
    EXPECT_TRUE(waitFor([&] { return gained() == 11; }));

    // Whoever would leave the account now would leave what it has won.
    answers.clear();
    win(7);
    auth().beginAuth();
    sync("without a session");
    EXPECT_THAT(answers, ElementsAre("without a session: not sent"));

    answers.clear();
    ASSERT_TRUE(waitFor([&] { return isAuthorized(); }));
    sync("before another player");
    service().sendWhatWaits(proto::PlayerStats{.id = "other"}, {});
    EXPECT_THAT(answers, ElementsAre("before another player: not sent"));
}

TEST_F(SaveServiceTest, DoesNotPlayOnFromWhatLacksEarlierChanges) {
    play();
    win(5);
    get<SaveDeltaHelper>().record(proto::LevelUpChange{.xp = proto::XP{.level = 5}});
    const std::int64_t before = startCoins;
    // The session is over between the loads of the wallet and of the progress: for now nothing can be sent.
    server.faults().order("get_player_proto status=401");
    play();
    // With the new session, the game also looks whether another device has saved.
    EXPECT_EQ(loads, 3);
    EXPECT_EQ(startCoins, before + 5);
    EXPECT_EQ(stats().xp()->level(), 5u);
}

TEST_F(SaveServiceTest, KeepsWhatWaitsWhenTheAnswerBeforeItWasLost) {
    play();
    server.faults().order("save_change body=spoiled");
    win(5);
    service().commitToServer();
    win(1000);
    ASSERT_TRUE(waitForOutcomes(1));
    EXPECT_EQ(gained(), 5);
    // The progress tells that the save had arrived.
    isLoaded = false;
    get<PlayerLoader>().load();
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_EQ(gained(), 1005);
    EXPECT_EQ(player().coins(), startCoins + 1005);
}

/// Somebody opens the account elsewhere just then, so that the server refuses to have it repeated.
TEST_F(SaveServiceTest, KeepsWhatWaitsWhenASaveThatHasArrivedIsRefused) {
    play();
    const std::int64_t before = startCoins;
    server.faults().order("save_change body=spoiled");
    win(5);
    service().commitToServer();
    win(1000);
    ASSERT_TRUE(waitForOutcomes(1));
    server.faults().order("save_change times=99 status=409");
    play();
    EXPECT_EQ(startCoins, before + 1005);
    EXPECT_EQ(alert(), "");
}

TEST_F(SaveServiceTest, SavesOnBehindABatchThatCannotBeRead) {
    play();
    server.faults().order("save_change times=99 status=503");
    win(5);
    service().commitToServer();
    ASSERT_TRUE(waitForOutcomes(1));
    win(6);
    const auto file = storage / "app-data" / ("serverSaveDeltaBatch" + auth().orxId());
    platform::files::write(file, platform::files::read(file).substr(0, 40));
    server.faults().order("save_change");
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
    const proto::PlayerStats other{.id = "other"};
    service().sendWhatWaits(other, {});
    win(70);
    stats().readFromMessage(other);
    win(1000);

    get<OrxId>().value = account;
    EXPECT_FALSE(service().commitToServer());
    isLoaded = false;
    get<PlayerLoader>().load();
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_EQ(gained(), 81);
}

/// Nobody knows when there is room again.
TEST_F(SaveServiceTest, KeepsChangesAsSoonAsTheDiskTakesThem) {
    platform::files::write(storage / "app-data", "no folder");
    play();
    EXPECT_THAT(analytics().names, Contains("error_save_file_low_disk_space"));
    win(5);
    EXPECT_THAT(log.lines, Contains(HasSubstr("Cannot write local save delta batch to disk.")));
    context->bus()->tell(sorbel::GameResumed{});
    platform::files::remove(storage / "app-data");
    win(6);
    const std::int64_t before = startCoins;
    play();
    EXPECT_EQ(startCoins, before + 11);
}
