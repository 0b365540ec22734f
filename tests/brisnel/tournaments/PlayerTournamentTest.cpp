/*
 * Follows a player through tournaments: points from spins, questions to the server, the end, and
 * the prizes. A test feeds the tournaments model as the server would, lets the player's model
 * handle spins and moves the simulated time on. The fixture writes down each question, and results
 * come in through finish(), from where TournamentWins announces them as dialogs. Tests that look
 * at the bar, the list or the dialogs drive them with scripts. The order of steps matters, since
 * pauses between questions, the end of a tournament and the queue of dialogs all depend on the
 * time that has passed.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/tournaments/TournamentsOnMachine.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"
#include "brisnel/tournaments/dialog/TournamentsView.h"
#include "brisnel/tournaments/hud/TournamentsHUDMediator.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/chrono.h>
#include <gmock/gmock.h>

using namespace brisnel;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

/// There is a tournament on the machines "m" and "n". Nobody answers what is asked of the server.
class PlayerTournamentTest : public FeatureFixture {
protected:
    // The models are singletons, so that a test, the views and the player's model all work on the
    // same ones. The player's model is fetched last, when all of these are mapped.
    PlayerTournamentTest() {
        injector().mapSingleton<TournamentsModel>();
        injector().mapSingleton<PlayerTournamentHistoryModel>();
        injector().mapSingleton<PlayerTournamentModel>();
        injector().mapSingleton<TournamentWins>();
        injector().mapSingleton<TopHUDHolds>();
        injector().mapSingleton<ProfilePicLoaderCache>();
        injector().mapSingleton<BuildConfigModel>();
        // Any endpoint but the two named here is noted as "history".
        brisnel::server().asked.add([this](const std::string& endpoint, const platform::Record&) {
            asked.emplace_back(endpoint == "tournaments_user"  ? "machine"
                               : endpoint == "tournaments_all" ? "all"
                                                               : "history");
        });
        player = injector().get<PlayerTournamentModel>();
    }

    // The tournament began a second ago, so it is on at once. The slot has to be one of those that
    // take part, as the tournament is looked up by it. A further call brings "t" again with a new
    // end.
    void join(const char* slotId, std::uint64_t minimumScore = 0, std::uint64_t leftMs = 60'000) {
        const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
        get<TournamentsModel>().readFromMessage({.tournaments = {{.id = "t",
                                                                  .name = "dash",
                                                                  .startTime = now - 1000,
                                                                  .endTime = now + leftMs,
                                                                  .participatingSlots = {"m", "n", "s1g1m1"},
                                                                  .minimumScoreToWin = minimumScore}}});
        player->startedPlayingTournamentInSlot(get<TournamentsModel>().getActiveTournamentEntryModelBySlotId(slotId),
                                               slotId);
    }
    // Reads the leaderboard that is kept on the client, so no answer of the server is needed.
    // There has to be an active tournament.
    std::int64_t points() { return player->activeTournament()->clientLeaderboard().getPlayerScoreByOrxId("player"); }
    // Empties the list, so each check sees just what was asked since the one before.
    std::vector<std::string> takeAsked() { return std::exchange(asked, {}); }
    // Hands over results the way the server's history does; the text is that of the player's stats
    // with their finishedTournaments.
    void finish(const std::string& tournaments) {
        get<PlayerTournamentHistoryModel>().readFromServerHistory(
            proto::parse<proto::PlayerStats>(tournaments, "stats").finishedTournaments);
    }

    std::vector<std::string> asked;
    std::shared_ptr<PlayerTournamentModel> player;
};

} // namespace

TEST_F(PlayerTournamentTest, APointTakesMoreOfWhoCanBetMoreAlsoWithoutANetwork) {
    join("m");
    // On the first level a point takes 20 coins, so 2000 make 100 points. On level 10 it takes 60,
    // and 6000 coins bring 100 more.
    player->handleSpin("m", 2000);
    EXPECT_EQ(points(), 100);
    // The highest bet is three times that of the first level.
    get<PlayerStatsModel>().xp()->setLevel(10);
    player->handleSpin("m", 6000);
    EXPECT_EQ(points(), 200);
}

TEST_F(PlayerTournamentTest, AsksNowAndThenHowTheOthersAreDoing) {
    player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), ElementsAre("machine", "history")) << "An earlier run may have left one before its end.";
    // The machine is asked about again after 30 seconds. The history has a longer pause and stays
    // out of the second question.
    advance(29'000);
    player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), IsEmpty());
    advance(1000);
    player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), ElementsAre("machine"));

    join("m");
    // No time passes from here on, so it is the number of spins that brings the next question. The
    // fifth one is held back by suppressUpdates.
    for (int spin = 0; spin < 4; ++spin)
        player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), IsEmpty());
    // During a gamble nobody is to know.
    player->suppressUpdates = true;
    player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), IsEmpty());
    // The test doesn't reset suppressUpdates itself: once the gamble is over, the next spin asks
    // again.
    player->handleGamble("m", -500);
    player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), ElementsAre("machine"));
    // Nor does anybody look on in the background.
    bus().tell(sorbel::GamePaused{});
    // What is asked for during the pause is put off, not lost: it goes out once when the game
    // resumes.
    player->requestTournamentUpdate("m");
    EXPECT_THAT(takeAsked(), IsEmpty());
    bus().tell(sorbel::GameResumed{});
    EXPECT_THAT(takeAsked(), ElementsAre("machine"));
}

TEST_F(PlayerTournamentTest, AsksNowAndThenAlsoWhenTheServerNamesNoPause) {
    // Intervals of 0 must not be taken literally, or each of the three spins would ask.
    get<BrisnelConfigModel>().bootstrapConfig =
        std::make_shared<proto::BootStrapConfig>(proto::parse<proto::BootStrapConfig>(
            "tournamentsBootConfig { autoSlotOnlyRefreshMinInterval: 0 autoHistoryRefreshMinInterval: 0 }",
            "bootstrap"));
    for (int spin = 0; spin < 3; ++spin)
        player->handleSpin("m", 0);
    EXPECT_THAT(takeAsked(), ElementsAre("machine", "history"));
}

TEST_F(PlayerTournamentTest, TheEndIsToldOnceAlsoWhenNewsComeBeforeTheCountdown) {
    // The mediator has to be mapped before the view is added, or the bar would have none.
    get<platform::MediatorMap>().map<TournamentsHUDView, TournamentsHUDMediator>();
    join("m");
    advance(55'000);
    const auto bar = platform::create<TournamentsHUDView>("m", TournamentsHUDView::Panes::all);
    root().addChildView(bar);
    // Five seconds are left, and seven steps of 990 ms pass the end in the sixth, at 5940 ms. The
    // model tells of news after each step, so the end can be noticed by way of the news as well as
    // by the countdown.
    for (int second = 0; second < 7; ++second) {
        advance(990);
        get<TournamentsModel>().updated.dispatch();
    }
    play("tap btnKeepPlaying");
    play("gone btnKeepPlaying");
    // Nor is there a second dialog for a place without a prize.
    finish("finishedTournaments { id: 't' name: 'dash' playerEntry { rank: 26 } award: { name: 'coins' value: '0' } }");
    // The player has been told of the end already, so a result without a prize is taken as settled
    // and leaves nothing waiting.
    get<TournamentWins>().announce();
    play("advance 2000");
    play("! expect btnKeepPlaying");
    EXPECT_FALSE(get<TournamentWins>().areWaiting());
    bar->dispose();
}

TEST_F(PlayerTournamentTest, WhoHasTooFewPointsIsToldHowManyItTakes) {
    get<platform::MediatorMap>().map<TournamentsHUDView, TournamentsHUDMediator>();
    const auto bar = platform::create<TournamentsHUDView>("m", TournamentsHUDView::Panes::all);
    root().addChildView(bar);
    // At 20 coins a point, 980 coins make 49 points, one too few for a place, and 1000 make just
    // the 50 that it takes.
    for (const auto& [coins, words] :
         {std::pair(980, "A place takes 50 points"), {1000, "The points are being counted"}}) {
        join("m", 50, 5000);
        player->handleSpin("m", coins);
        play(std::string("expect info ") + words);
        play("tap btnKeepPlaying");
        play("gone btnKeepPlaying");
    }
    bar->dispose();
}

TEST_F(PlayerTournamentTest, OnlyWhoLeadsWithEnoughPointsIsShownAPrize) {
    get<platform::MediatorMap>().map<TournamentsHUDView, TournamentsHUDMediator>();
    const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
    const proto::Award more = proto::coins(700), less = proto::coins(300);
    // The ranks 1 and 2 share the first prize, and both players have the 50 points it takes. The
    // third is within the ranks of the second prize but has no points, so the score is shown
    // without the prize. Amounts are shown in hundredths, 700 as 7.
    get<TournamentsModel>().readFromMessage(
        {.tournaments = {{.id = "t",
                          .name = "dash",
                          .startTime = now - 1000,
                          .endTime = now + 60'000,
                          .participatingSlots = {"m"},
                          .leaderboard = proto::Leaderboard{.playerEntries = {{.id = "a", .score = 60, .rank = 1},
                                                                              {.id = "b", .score = 50, .rank = 2},
                                                                              {.id = "c", .score = 0, .rank = 3}}},
                          .prizeTable = proto::PrizeTable{.prizes = {{.award = more, .minRank = 1, .maxRank = 2},
                                                                     {.award = less, .minRank = 3, .maxRank = 9}}},
                          .minimumScoreToWin = 50}}});
    const auto bar = platform::create<TournamentsHUDView>("m", TournamentsHUDView::Panes::all);
    root().addChildView(bar);
    play("tap btnMore");
    play("expect winner1/txtPrizeAmount 7");
    play("expect winner2/txtPrizeAmount 7");
    play("expect winner3/txtScoreAmount 0");
    play("! expect winner3/txtPrizeAmount 3");
    bar->dispose();
}

TEST_F(PlayerTournamentTest, WhoLedTheFormerOneDoesNotLeadTheNext) {
    get<platform::MediatorMap>().map<TournamentsHUDView, TournamentsHUDMediator>();
    const auto begin = [this](const char* id, proto::Leaderboard players) {
        const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
        get<TournamentsModel>().readFromMessage({.tournaments = {{.id = id,
                                                                  .name = "dash",
                                                                  .startTime = now - 1000,
                                                                  .endTime = now + 10'000,
                                                                  .participatingSlots = {"m"},
                                                                  .leaderboard = std::move(players)}}});
    };
    begin("former", {.playerEntries = {{.id = "a", .score = 60, .rank = 1}}});
    const auto bar = platform::create<TournamentsHUDView>("m", TournamentsHUDView::Panes::all);
    root().addChildView(bar);
    play("tap btnMore");
    play("expect winner1/txtScoreAmount 60");
    play("tap btnKeepPlaying");
    // Same name and same machine, but another id and nobody on the leaderboard yet. The bar has to
    // drop the leader it showed before.
    begin("next", {});
    play("tap btnMore");
    play("! expect winner1");
    bar->dispose();
}

/// Also by who only watches.
TEST_F(PlayerTournamentTest, TheLastMinuteIsFollowedClosely) {
    join("m", 0, 90'000);
    // The last minute begins after 30 of the 90 seconds, so the first question falls between 29
    // and 35 seconds. The next one comes between 69 and 75, with at least 15 seconds left. No spin
    // is made, so it is the time alone that brings them.
    for (const double quietMs : {29'000, 34'000}) {
        takeAsked();
        advance(quietMs);
        EXPECT_THAT(takeAsked(), IsEmpty());
        // The points are saved along with each of these questions, once.
        const int saved = saves->commits;
        advance(6000);
        EXPECT_EQ(saves->commits, saved + 1);
        EXPECT_THAT(takeAsked(), Contains("machine"));
    }
}

TEST_F(PlayerTournamentTest, AMachineThatOpensCanBeChosenAtOnce) {
    const auto slot = get<PlayerStatsModel>().getSlot("s1g2m1");
    const auto button =
        platform::create<TournamentsSlotButtonEntryView>("tournamentsHud", slot, "t", TournamentPlace{});
    root().addChildView(button);
    play("expect txtLevel");
    play("! tap slotButton");
    // The button has to follow the slot itself, as no event is sent here.
    slot->setUnlocked(true);
    play("gone txtLevel");
    play("tap slotButton");
    button->dispose();
}

TEST_F(PlayerTournamentTest, AWinCanBeTheLastThingInIt) {
    // The listener leaves as soon as the model tells of a change, so the tournament can vanish in
    // the middle of the call that caused it. Code that runs after such news can't count on
    // activeTournament().
    get<TournamentsModel>().updated.add([this] { player->leftTournament(); });
    join("m", 50);
    player->handleSpin("m", 2000);
    EXPECT_FALSE(player->activeTournament());
}

TEST_F(PlayerTournamentTest, ResultsComeWhileThePlayerLooksAtThem) {
    join("m");
    player->handleSpin("m", 2000);
    // The tournament has run its 60 seconds, but there is no result yet, so the list says that
    // points are being counted.
    advance(60'000);
    player->leftTournament();
    views().dialogManager().openDialogInFront(
        platform::create<TournamentsView>(ShowTournaments{.tab = ShowTournaments::history}));
    play("expect counting");
    // The open list takes up the result by itself. Showing it there counts as telling it, so no
    // dialog is left to come.
    finish("finishedTournaments { id: 't' name: 'dash' playerEntry { rank: 26 } award: { name: 'coins' value: '0' } }");
    play("expect txtRanking 26");
    play("gone counting");
    EXPECT_FALSE(get<TournamentWins>().areWaiting()) << "The player has just read it.";
    play("tap btnClose");
    play("gone btnClose");
}

TEST_F(PlayerTournamentTest, WhoReadsThePlaceInTheListIsNotToldAgain) {
    const auto end = platform::create<TournamentEndedDialogView>("m", "former");
    // This dialog takes the place where the result would be shown, so the announcement below has
    // to wait behind it.
    get<DialogQueue>().show(DialogQueue::Place::tournamentWin, end);
    play("expect btnHistory");
    finish("finishedTournaments { id: 't' name: 'dash' playerEntry { rank: 26 } award: { name: 'coins' value: '0' } }");
    get<TournamentWins>().announce();
    play("advance 1000");
    end->close();
    // The list opens right after the dialog has closed, before the waiting result gets its turn.
    // Reading rank 26 here has to take that result out of the queue.
    views().dialogManager().openDialogInFront(
        platform::create<TournamentsView>(ShowTournaments{.tab = ShowTournaments::history}));
    play("expect txtRanking 26");
    play("tap btnClose");
    play("gone btnClose");
    play("advance 2000");
    play("! expect btnKeepPlaying");
    // Points have come from another device.
    finish("finishedTournaments { id: 't' name: 'dash' playerEntry { rank: 21 } claimed: true }");
    views().dialogManager().openDialogInFront(
        platform::create<TournamentsView>(ShowTournaments{.tab = ShowTournaments::history}));
    play("expect txtRanking 21");
}

TEST_F(PlayerTournamentTest, WhoHasNoPrizeIsToldThePlaceToo) {
    const double coins = get<BasePlayerModel>().coins();
    finish("finishedTournaments { id: 't' name: 'dash' playerEntry { rank: 26 } award: { name: 'coins' value: '0' } }");
    // An award of 0 coins still gets its dialog with the rank. Closing it leaves the wallet alone
    // but is saved as told.
    get<TournamentWins>().announce();
    play("expect title Place 26");
    play("tap btnKeepPlaying");
    play("gone btnKeepPlaying");
    EXPECT_FALSE(get<TournamentWins>().areWaiting());
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins);
    EXPECT_EQ(saves->changes.size(), 1) << "Other devices needn't tell it again.";
}

TEST_F(PlayerTournamentTest, OnlyAPrizeStopsAMachineThatSpinsByItself) {
    // Has to live through the whole test, as it is what reacts to the spins.
    const auto onMachine = platform::create<TournamentsOnMachine>();
    int stops = 0;
    bus().on<CancelAutoSpin>([&] { ++stops; });
    // Each spin sends both events in this order, with the same word on whether the machine spins
    // by itself.
    const auto spin = [&](bool isAutoSpinOn) {
        bus().tell(SpinEnded{.isAutoSpinOn = isAutoSpinOn});
        bus().tell(SpinSequenceEnded{.isAutoSpinOn = isAutoSpinOn});
    };
    // Rank 26 with 0 coins waits until a spin that the player has made by hand. The 700 coins
    // below stop the machine at once.
    finish("finishedTournaments { id: 't' name: 'dash' playerEntry { rank: 26 } award: { name: 'coins' value: '0' } }");
    spin(true);
    EXPECT_EQ(stops, 0);
    play("advance 1000");
    play("! expect btnKeepPlaying");
    spin(false);
    play("tap btnKeepPlaying");
    play("gone btnKeepPlaying");
    finish(
        "finishedTournaments { id: 'u' name: 'dash' playerEntry { rank: 2 } award: { name: 'coins' value: '700' } }");
    spin(true);
    EXPECT_EQ(stops, 1);
}

TEST_F(PlayerTournamentTest, TheListAsksWhatIsOnNow) {
    join("m");
    advance(30'000);
    // Half a minute is gone, so a question about the machine is due. It is asked and thrown away
    // here, so that the check below sees just what opening the list asks for.
    player->requestTournamentUpdate();
    takeAsked();
    views().dialogManager().openDialogInFront(platform::create<TournamentsView>(ShowTournaments{}));
    play("expect txtTournament dash");
    EXPECT_THAT(takeAsked(), UnorderedElementsAre("all", "history"));
    // Others begin when that one ends. Its last minute is followed, too.
    advance(33'000);
    play("gone txtTournament");
    // By now 63 of the 60 seconds have passed. The question about the machine comes from the last
    // minute, the one about all from the end.
    EXPECT_THAT(takeAsked(), ElementsAre("machine", "all"));
    play("tap btnClose");
    play("gone btnClose");
}

TEST_F(PlayerTournamentTest, TheListComesByWeightAndPrizesWhateverMachinesHaveToldBefore) {
    const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
    // The weight decides the order first, and among equal weights the larger pool.
    const auto tell = [&](const char* name, std::uint32_t weight, std::uint64_t pool) {
        return proto::Tournament{.id = name,
                                 .name = name,
                                 .endTime = now + 60'000,
                                 .participatingSlots = {"s1g1m1"},
                                 .prizeTable = proto::PrizeTable{.cumulativePrizeTotal = pool},
                                 .weight = weight};
    };
    const auto listed = [this] {
        // The list holds other texts too, so only those that begin with "cup " are kept, in the
        // order shown.
        Driver driver(stage, game->context()->bus());
        std::vector<std::string> names = driver.execute("seen SwiperTrnMenu")["texts"];
        std::erase_if(names, [](const std::string& text) { return !text.starts_with("cup "); });
        return names;
    };
    auto& tournaments = get<TournamentsModel>();
    // This comes before the list is open, as if a machine had told of it. It must not fix the
    // order: A has the largest pool but the smallest weight and ends up last.
    tournaments.readFromMessage({.tournaments = {tell("cup A", 2, 500)}});
    views().dialogManager().openDialogInFront(platform::create<TournamentsView>(ShowTournaments{}));
    play("expect txtTournament cup A");
    tournaments.readFromMessage({.tournaments = {tell("cup B", 5, 100), tell("cup C", 5, 300)}});
    advance(100);
    EXPECT_THAT(listed(), ElementsAre("cup C", "cup B", "cup A"));
    // From then on nothing moves away under a finger.
    tournaments.readFromMessage({.tournaments = {tell("cup D", 9, 900), tell("cup B", 5, 400)}});
    advance(100);
    // D comes last in spite of its weight of 9, and B stays behind C although its pool of 400 is
    // now larger than 300.
    EXPECT_THAT(listed(), ElementsAre("cup C", "cup B", "cup A", "cup D"));
}

TEST_F(PlayerTournamentTest, CountsWholePointsAtOnce) {
    join("m", 1000);
    // Each spin is rounded down by itself: 39 coins make one point, and 19, 0 and 10 make none.
    // Added up, the 68 coins would have made three.
    for (const double coins : {39, 19, 0, 10})
        player->handleSpin("m", coins);
    EXPECT_EQ(points(), 1);
    // A machine that takes no part brings nothing. The gamble on "n" counts, as it belongs to the
    // same tournament, and its 200 coins bring ten points. A lost gamble takes none away.
    player->handleSpin("other", 2000);
    player->handleGamble("n", 200);
    player->handleGamble("n", -2000);
    EXPECT_EQ(points(), 11);

    // Whoever gets a rank is told of soon, once.
    const int saved = saves->commits;
    // A spin of 19'900 coins brings 995 points, so the first one lifts 11 to 1006, past the 1000
    // that a rank takes. That is saved at once; the two others change nothing about having a rank.
    for (int spin = 0; spin < 3; ++spin)
        player->handleSpin("m", 19'900);
    EXPECT_EQ(saves->commits, saved + 1);
}

TEST_F(PlayerTournamentTest, AsksForTheResultUntilItIsThere) {
    join("m", 0, 10'000);
    player->handleSpin("m", 2000);
    advance(20'000);
    player->leftTournament();
    takeAsked();
    player->requestTournamentUpdate("m");
    player->requestTournamentUpdate("m");
    // A question about the machine goes out each time it is requested, but the history keeps its
    // own pause and is asked once.
    EXPECT_THAT(takeAsked(), ElementsAre("machine", "history", "machine"));
    advance(300'000);
    EXPECT_EQ(std::ranges::count(takeAsked(), "history"), 3) << "The server takes its time to decide.";
    finish("finishedTournaments { id: 't' award: { name: 'coins' value: '0' } claimed: true }");
    // The result is there now, so the history is left alone.
    player->requestTournamentUpdate("m");
    EXPECT_THAT(takeAsked(), ElementsAre("machine"));
}

TEST_F(PlayerTournamentTest, AClockThatWasSlowDoesNotDelayTheResult) {
    join("m");
    player->handleSpin("m", 2000);
    auto& clock = sorbel::ServerTime::instance();
    // The time is set in whole seconds, as the format has no fraction.
    const auto putClock = [&](double ms) {
        clock.onResume();
        clock.setTime(fmt::format("{:%FT%TZ}", fmt::gmtime(static_cast<std::time_t>(ms / 1000))));
    };
    const double now = clock.time(), twentyMinutes = 1'200'000;
    // The player leaves while the clock is twenty minutes slow, so a wait for the end reckoned at
    // that moment would be twenty minutes too long. Once the clock is right, the result has to be
    // asked for within 90 seconds, as the tournament has just 60 left.
    putClock(now - twentyMinutes);
    player->leftTournament();
    putClock(now);
    takeAsked();
    advance(90'000);
    EXPECT_THAT(takeAsked(), ElementsAre("history"));
}

TEST_F(PlayerTournamentTest, NobodyWaitsForTheResultsOfAnotherPlayer) {
    join("m");
    player->handleSpin("m", 2000);
    // Loading another player drops the wait for the result. The 100 seconds reach well past the
    // end, when the first player's question would have gone out.
    load({.id = "other"});
    advance(100'000);
    EXPECT_THAT(takeAsked(), IsEmpty());
}

/// Another device had the account, and what was won and claimed here never reached the server.
TEST_F(PlayerTournamentTest, ALoadBringsBackWhatTheServerKnows) {
    // Stands for what the server knows: a prize that is not claimed. The same record is loaded
    // twice, before and after the claim.
    const auto progress = proto::parse<proto::PlayerStats>(
        "id: 'player' finishedTournaments { id: 'a' award: { name: 'coins' value: '5000' } }", "stats");
    load(progress);
    join("m");
    player->handleSpin("m", 2000);
    auto& history = get<PlayerTournamentHistoryModel>();
    history.claim(*history.findUnclaimed());
    EXPECT_FALSE(history.findUnclaimed());
    // The second load replaces what happened here, so the prize is open again and the tournament
    // with its local points is gone.
    load(progress);
    EXPECT_TRUE(history.findUnclaimed());
    EXPECT_THAT(get<TournamentsModel>().getTournaments(), IsEmpty()) << "They have points that nobody else knows of";
}

TEST_F(PlayerTournamentTest, TheLobbyTellsOfThePrizeOfATournamentThatWasLeftBefore) {
    // Fetched just to have it created before the lobby events, which it has to hear.
    get<TournamentWins>();
    join("m");
    EXPECT_EQ(get<QuestsConditionsModel>().tournamentName, "dash");
    player->handleSpin("m", 2000);
    // Going to the lobby leaves the tournament, which also clears its name from the quest facts.
    bus().tell(LobbyEntered{"s1"});
    EXPECT_EQ(get<QuestsConditionsModel>().tournamentName, "");
    takeAsked();
    advance(60'000);
    EXPECT_THAT(takeAsked(), IsEmpty()) << "The server takes its time to decide.";
    // The question comes after the end at 60 seconds, but not right away: by 72 seconds it has
    // been asked once.
    advance(12'000);
    EXPECT_THAT(takeAsked(), ElementsAre("history"));
    finish("finishedTournaments { id: 't' award: { name: 'coins' value: '700' } }");
    // The result came while the player was in the lobby; entering it again brings up the dialog,
    // with 700 shown as 7.
    bus().tell(LobbyEntered{"s1"});
    play("expect txt 7");
}

/// Whoever has played without a network can gain places after the end.
TEST_F(PlayerTournamentTest, APrizeThatGrowsBeforeItIsSeenIsShownAsItIsGiven) {
    const double coins = get<BasePlayerModel>().coins();
    {
        // The hold keeps dialogs back until this block ends, so the prize is announced with 700
        // coins and has grown to 8500 before anybody sees it.
        const DialogQueue::Hold spin;
        finish("finishedTournaments { id: 't' playerEntry { rank: 9 } award: { name: 'coins' value: '700' } }");
        get<TournamentWins>().announce();
        advance(1000);
        finish("finishedTournaments { id: 't' playerEntry { rank: 2 } award: { name: 'coins' value: '8500' } }");
    }
    play("expect award_info Place 2");
    play("expect layoutMenu 85");
    // The 8500 replace the 700 and are not added to them.
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins + 8500);
}

TEST_F(PlayerTournamentTest, EachPrizeIsGivenOnce) {
    const double coins = get<BasePlayerModel>().coins(), diamonds = get<BasePlayerModel>().diamonds();
    // Prize b ended later and is shown first, with its 10 diamonds as they are. Then comes a,
    // whose 5000 coins are shown as 50.
    const std::string history = "finishedTournaments: [{ id: 'a' endTime: 1 award: { name: 'coins' value: '5000' }"
                                "   name: 'dash' playerEntry { rank: 4 } },"
                                " { id: 'b' endTime: 2 award: { name: 'diamonds' value: '10' } }]";
    finish(history);
    TournamentWins& wins = get<TournamentWins>();
    const auto& facts = get<QuestsConditionsModel>();
    // Notes what the quests find at the moment they are told to look. Prize b has neither name nor
    // rank, hence " 0"; a gives "dash 4".
    bus().on<EvaluateQuestProgress>(
        [&] { told.push_back(fmt::format("{} {}", facts.tournamentName, facts.tournamentRank)); });
    // Whoever asks again while the dialog still comes changes nothing.
    wins.announce();
    wins.announce();
    play("expect txt 10");
    wins.announce();
    // The server may not know yet of what was claimed.
    finish(history);
    play("tap btn_ok");
    play("expect txt 50");
    play("tap btn_ok");
    play("gone btn_ok");
    EXPECT_FALSE(wins.areWaiting());
    EXPECT_EQ(get<BasePlayerModel>().coins(), coins + 5000);
    EXPECT_EQ(get<BasePlayerModel>().diamonds(), diamonds + 10);
    EXPECT_EQ(saves->changes.size(), 2);
    EXPECT_THAT(told, ElementsAre(" 0", "dash 4"));

    // Another player has other prizes.
    load({.id = "other"});
    EXPECT_THAT(get<PlayerTournamentHistoryModel>().finishedTournaments(), IsEmpty());
}
