/*
 * Tests tournaments from a player's first look to the payment of the prize, with a real database
 * in a temporary folder. Play reaches the server as saved changes, which carry the time of the
 * event and may arrive later. Asking for the running tournament gives the ranking, settling
 * decides those that are over and puts the result into the player's history, and claiming pays it.
 * Tests pass every time themselves, so they can reopen the state, change the plan or turn the
 * clock back in between.
 */
#include "proto/Amount.h"
#include "server/State.h"

#include <gmock/gmock.h>

namespace {

using namespace server;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

/// Ann and Bob play on one machine, where the tournaments take 15 minutes, and so do the simulated players.
class TournamentsTest : public testing::Test {
protected:
    static constexpr std::int64_t minute = 60'000;

    TournamentsTest() { open(); }
    // The state has its database in the folder, so it is closed before the folder goes.
    ~TournamentsTest() override {
        state.reset();
        remove_all(folder);
    }

    // Tests also call this in the middle, as a restart of the server: what was saved comes back
    // from the file, while the release has to be set again.
    void open() {
        state.reset();
        state.emplace(folder / "state.db");
        plan(configuration);
    }
    // Puts a new release in the place of the old one, as an update under a running server would.
    // The highest bet is 2000 up to level 6 and 20'000 from level 7 on. Many expected scores rest
    // on the first of these.
    void plan(const proto::TournamentsConfig& tournaments) {
        Release release;
        release.catalogue.topBets = {{.level = 1, .coins = 2000}, {.level = 7, .coins = 20'000}};
        release.tournaments = TournamentPlan(tournaments);
        state->release = std::make_shared<Release>(std::move(release));
    }

    /// What the player does at that time, and what the server hears of later, if it isn't there.
    template <class Details>
    void save(const std::string& account, Details details, std::int64_t time, std::int64_t arrival = 0) {
        // The revision is read anew for each save, so the change builds on the player's latest
        // state and is not turned down as outdated. An arrival of 0 stands for the time of the
        // event itself.
        proto::Change change(std::move(details));
        change.timestamp = static_cast<std::uint64_t>(time);
        const proto::Changes changes{.changes = {std::move(change)}};
        EXPECT_EQ(state->players.save(
                      account,
                      {.revision = state->players.find(account).stats.saveRevision, .changes = proto::write(changes)},
                      arrival ? arrival : time),
                  Players::Saving::done);
    }
    /// A spin at the highest bet of the first levels.
    void spin(const std::string& account, std::int64_t won, std::int64_t time, std::int64_t arrival = 0) {
        save(account,
             proto::SpinChange{.machineId = "m", .awards = {proto::coins(-2000), proto::coins(won)}, .betAmount = 2000},
             time, arrival);
    }
    // This is more than a look: whoever asks gets an entry in the tournament. at() throws when
    // none is running, so the test fails instead of going on with an empty one.
    proto::Tournament running(const std::string& account, std::int64_t time) {
        return state->tournaments.running(account, 1, time).tournaments.at(0);
    }
    // Looks for the player in the ranking that this same player is shown, and therefore enters
    // them, too. Without a place in it the result is an empty entry.
    proto::PlayerEntry entryOf(const std::string& account, std::int64_t time) {
        const proto::Tournament tournament = running(account, time);
        for (const proto::PlayerEntry& entry : tournament.leaderboard->playerEntries)
            if (*entry.id == account)
                return entry;
        return {};
    }
    // Sets the level directly, without any play that would bring points.
    void reach(const std::string& account, std::uint32_t level) {
        state->players.change(account, [&](Player& player) { player.stats.xp.set().level = level; });
    }
    // A loss is a negative amount. The change doesn't say which spin it belongs to; the server has
    // to work that out.
    void gamble(const std::string& account, std::int64_t won, std::int64_t time) {
        save(account, proto::GambleBonusChange{.modeId = "m", .result = {.award = proto::coins(won)}}, time);
    }
    /// The player takes what the game has shown. True when the server has paid just that.
    bool claim(const std::string& account, const proto::FinishedTournament& shown, std::int64_t time) {
        // The coins are compared because the save itself succeeds even when nothing is paid.
        const std::int64_t before = state->players.find(account).coins;
        save(account,
             proto::TournamentWinAwardChange{.finishedTournament =
                                                 proto::FinishedTournament{.id = shown.id, .award = shown.award}},
             time);
        return state->players.find(account).coins == before + sumOf(*shown.award);
    }
    std::vector<proto::FinishedTournament> historyOf(const std::string& account) {
        return state->players.find(account).stats.finishedTournaments;
    }

    // mkdtemp writes the final name over the six X and creates the folder, so it needs a string
    // that it may change. Each test gets a folder of its own.
    const std::filesystem::path folder = [] {
        std::string name = std::filesystem::temp_directory_path() / "tournaments-XXXXXX";
        return std::filesystem::path(mkdtemp(name.data()));
    }();
    // In every hour, one tournament takes the minutes 0 to 15 and one 15 to 30, and then there is
    // none until the next hour. The first place gets half of the pool, the second and the third a
    // tenth each. Each bet adds 0.005 of itself to the pool, 10 coins for a bet of 2000.
    const proto::TournamentsConfig configuration = proto::parse<proto::TournamentsConfig>(
        R"(series {
             id: "m" slots: "m" everyMinutes: 60 starts: [0, 15] minutes: 15 players: 60 weight: 1
             people: "robin" betsInPool: 0.005
             prizes { minRank: 1 maxRank: 1 share: 0.5 } prizes { minRank: 2 maxRank: 3 share: 0.1 }
           })",
        "");
    std::optional<State> state;
};

} // namespace

TEST_F(TournamentsTest, ForgetsWhoHasOnlyLookedAtOne) {
    constexpr std::int64_t day = 24 * 60 * minute;
    running("ann", day);
    running("bob", day);
    spin("bob", 0, day);
    const auto entriesAt = [&](std::int64_t time) {
        for (const char* account : {"ann", "bob"})
            state->tournaments.settle(account, time);
        return state->database.run("select account from tournamentEntry order by account");
    };
    EXPECT_THAT(entriesAt(2 * day), SizeIs(2)) << "Ann's spins may still come.";
    // The tournament ended at day + 15 minutes, so this is a day and a minute after its end, when
    // late spins are no longer awaited. Bob stays because he has played, although he won nothing.
    EXPECT_THAT(entriesAt(2 * day + 16 * minute), ElementsAre(Database::Row{"bob"}));
}

TEST_F(TournamentsTest, SimulatedPlayersPlayLikePeople) {
    const TournamentRound round{state->release->tournaments.series()[0], 0, 2000};
    std::size_t joined = 0, leading = 0;
    std::map<std::string, std::int64_t> scores;
    // Each minute is simulated from the beginning again, so the results have to fit together:
    // nobody may vanish, and no score may sink or leap. The map starts everyone at 0, so the limit
    // of 1000 also holds for the first score of somebody who has just joined.
    for (std::int64_t time = 0; time <= round.end(); time += minute) {
        const auto players = TournamentPlan::simulate(round, time);
        EXPECT_GE(players.size(), joined);
        joined = players.size();
        for (const Standing& player : players) {
            // Nobody loses points, nor wins a fortune each minute.
            EXPECT_GE(player.score, scores[player.account]);
            EXPECT_LE(player.score, scores[player.account] + 1000);
            scores[player.account] = player.score;
        }
    }
    EXPECT_EQ(joined, 60);
    for (const auto& [account, score] : scores)
        leading += score > 1000;
    // The scores have to be spread: somebody gets above 1000 points, but fewer than a quarter of
    // the 60 do.
    EXPECT_GT(leading, 0);
    EXPECT_LT(leading, 15);
}

TEST_F(TournamentsTest, CountsTheSpinsOfItsMachineAndTime) {
    spin("ann", 20'000, 5 * minute);
    // A point takes a tenth of the highest bet, here 200 coins, so 20'000 make 100 points. What
    // was won counts in full, without taking off the bet, or it would be 90.
    EXPECT_EQ(entryOf("ann", 6 * minute).score, 100);
    save("ann", proto::SpinChange{.machineId = "other", .awards = {proto::coins(20'000)}}, 5 * minute);
    EXPECT_EQ(entryOf("ann", 6 * minute).score, 100);
    save("ann", proto::FreeSpinBonusChange{.machineId = "m", .awards = {proto::coins(399)}}, 6 * minute);
    // 399 coins are one point more, as fractions are cut off.
    EXPECT_EQ(entryOf("ann", 6 * minute).score, 101);
    // A gamble gives points, and takes no more than those.
    gamble("ann", 2000, 7 * minute);
    EXPECT_EQ(entryOf("ann", 7 * minute).score, 111);
    gamble("ann", -22'000, 7 * minute);
    // 22'000 lost would be 110 points, but only the 10 that gambling has brought are taken back.
    EXPECT_EQ(entryOf("ann", 7 * minute).score, 101);
    // The next tournament begins anew.
    EXPECT_EQ(entryOf("ann", 16 * minute).score, 0);
}

TEST_F(TournamentsTest, AGambleBelongsToTheTournamentOfItsSpin) {
    // This is the last millisecond of the first tournament. The gamble three seconds later falls
    // into the second one by its own time, yet its 14'800 / 200 = 74 points go to the first.
    spin("ann", 20'000, 15 * minute - 1);
    gamble("ann", 14'800, 15 * minute + 3000);
    EXPECT_EQ(entryOf("ann", 16 * minute).score, 0);
    // Asking for a time before the end gives the first tournament again, now with 100 + 74 points.
    EXPECT_EQ(entryOf("ann", 15 * minute - 1).score, 174);
    gamble("ann", -34'800, 16 * minute);
    EXPECT_EQ(entryOf("ann", 15 * minute - 1).score, 100);
    // After a spin that was in none, it is in none either.
    spin("ann", 20'000, 40 * minute);
    gamble("ann", 20'000, 60 * minute);
    EXPECT_EQ(entryOf("ann", 60 * minute).score, 0);
}

TEST_F(TournamentsTest, OfTwoWithAsManyPointsOneIsAheadForBoth) {
    spin("ann", 10'000'000, 5 * minute);
    spin("bob", 10'000'000, 5 * minute);
    // Whoever asks must not be put first for asking, or both would be told that they lead. The
    // ranking is therefore requested by one and the other in turn.
    for (const char* looking : {"ann", "bob", "ann"}) {
        running(looking, 6 * minute);
        EXPECT_EQ(entryOf("ann", 6 * minute).rank, 1) << looking;
        EXPECT_EQ(entryOf("bob", 6 * minute).rank, 2) << looking;
    }
}

TEST_F(TournamentsTest, IsDecidedAndPaidOnce) {
    spin("ann", 10'000'000, 5 * minute);
    spin("bob", 9'000'000, 5 * minute);
    spin("eve", 2000, 5 * minute);
    EXPECT_EQ(entryOf("bob", 6 * minute).rank, 2);
    const auto settle = [&](std::int64_t now) {
        for (const char* player : {"ann", "bob", "eve"})
            state->tournaments.settle(player, now);
    };
    // At the very end nothing is decided yet. Bob's last spin brings 10'000 points, which lifts
    // him from 45'000 to 55'000 and past Ann's 50'000.
    settle(15 * minute);
    EXPECT_THAT(historyOf("ann"), IsEmpty()) << "The last spins may still come.";
    spin("bob", 2'000'000, 15 * minute - 1);

    // The state is opened anew before each settling, so what has been decided must be known from
    // the database. Otherwise the histories would grow by one with each run.
    for (int run = 0; run < 3; ++run) {
        open();
        settle((16 + run) * minute);
    }
    ASSERT_THAT(historyOf("bob"), SizeIs(1));
    ASSERT_THAT(historyOf("ann"), SizeIs(1));
    EXPECT_EQ(historyOf("bob")[0].playerEntry->rank, 1);
    EXPECT_EQ(historyOf("ann")[0].playerEntry->rank, 2);
    EXPECT_THAT(historyOf("eve"), IsEmpty()) << "Too few points for a rank.";

    const proto::FinishedTournament won = historyOf("bob")[0];
    EXPECT_GT(sumOf(*won.award), 2000);
    EXPECT_TRUE(claim("bob", won, 17 * minute));
    EXPECT_FALSE(claim("bob", won, 18 * minute)) << "Another device has shown it, too.";
    // Nor when it has long left the history, and a late spin has the tournament decided anew.
    state->players.change("bob", [](Player& player) { player.stats.finishedTournaments.clear(); });
    spin("bob", 0, 14 * minute, 19 * minute);
    settle(19 * minute);
    EXPECT_THAT(historyOf("bob"), IsEmpty());
}

TEST_F(TournamentsTest, CountsSpinsThatComeLate) {
    constexpr std::int64_t later = 60 * minute, muchLater = 2000 * minute;
    spin("ann", 20'000, 5 * minute);
    state->tournaments.settle("ann", later);
    ASSERT_THAT(historyOf("ann"), SizeIs(1));
    EXPECT_GT(historyOf("ann")[0].playerEntry->rank, 3);
    EXPECT_FALSE(historyOf("ann")[0].claimed) << "Also who has no prize is told.";

    // Each call adds a spin that was made during the tournament but arrives 45 minutes after its
    // end, and has the result decided again.
    const auto rankAfter = [&](std::int64_t won) {
        spin("ann", won, 6 * minute, later);
        state->tournaments.settle("ann", later);
        return *historyOf("ann").back().playerEntry->rank;
    };
    const auto shown = [&] { return historyOf("ann").back(); };
    std::uint32_t rank = 0;
    // 10'000 coins bring 50 points at a time, so Ann climbs slowly and stops at the first rank
    // that has a prize. It must not be the top one yet, since the test needs room for a better
    // result.
    while (rank = rankAfter(10'000), rank > 3) {
    }
    EXPECT_GT(rank, 1u);
    const proto::FinishedTournament first = shown();
    // The game has shown that already when more points come. It is paid as it was shown, and the rest is told then.
    EXPECT_EQ(rankAfter(50'000'000), 1u);
    const std::int64_t whole = sumOf(*shown().award);
    EXPECT_TRUE(claim("ann", first, later));
    // The entry now offers the difference between the better prize and the one already paid, and
    // is open again until that is claimed, too.
    EXPECT_EQ(sumOf(*shown().award), whole - sumOf(*first.award));
    EXPECT_FALSE(shown().claimed);
    EXPECT_TRUE(claim("ann", shown(), later));
    EXPECT_TRUE(shown().claimed);

    // Nobody waits for ever, but who comes then hears of it.
    spin("ann", 50'000'000, 20 * minute, muchLater);
    state->tournaments.settle("ann", muchLater);
    ASSERT_THAT(historyOf("ann"), SizeIs(2));
    EXPECT_EQ(historyOf("ann")[1].playerEntry->rank, 0);
    EXPECT_FALSE(historyOf("ann")[1].claimed);
}

TEST_F(TournamentsTest, NobodyCanSpoilThePrizes) {
    const auto pool = [&] { return *running("ann", 6 * minute).prizeTable->cumulativePrizeTotal; };
    const std::uint64_t before = pool();
    // A negative bet takes nothing out of the pool, and a huge one counts as 2000, the highest of
    // this tournament: 2000 * 0.005 = 10 coins.
    for (const std::int64_t bet : {-9'000'000'000'000'000, 9'000'000'000'000'000})
        save("eve", proto::SpinChange{.machineId = "m", .awards = {proto::coins(1)}, .betAmount = bet}, 5 * minute);
    EXPECT_EQ(pool(), before + 10) << "That of the highest bet.";
    // At level 8 Eve may bet 20'000, but she stays in the tournament she entered, where again no
    // more than 2000 count.
    reach("eve", 8);
    save("eve", proto::SpinChange{.machineId = "m", .awards = {proto::coins(1)}, .betAmount = 20'000}, 5 * minute);
    EXPECT_EQ(pool(), before + 20) << "That of those who are in it.";
    // Nor can anybody play ahead.
    spin("eve", 20'000, 20 * minute, 6 * minute);
    EXPECT_EQ(entryOf("eve", 7 * minute).score, 10);
    EXPECT_EQ(entryOf("eve", 21 * minute).score, 0);
}

TEST_F(TournamentsTest, KeepsThePointsWhenTheClockGoesBack) {
    spin("ann", 20'000, 20 * minute);
    // Bob asks with a time before the tournament in which Ann already has points. That must not
    // clear away what lies ahead of his time.
    running("bob", 7 * minute);
    EXPECT_EQ(entryOf("ann", 21 * minute).score, 100);
}

/// It goes on as it was shown, and pays that, whatever becomes of the plan.
TEST_F(TournamentsTest, GoesByTheRulesItBeganWith) {
    // The later plans have a smaller first prize, no tournaments at all, or tournaments of 5
    // minutes. The shorter one has to come last in the loop, since the check after it expects its
    // plan to be in force.
    proto::TournamentsConfig poorer = configuration, without, shorter = configuration;
    poorer.series[0].prizes[0].share = 0.2;
    shorter.series[0].minutes = 5;
    std::int64_t start = 0;
    for (const auto& later : {poorer, without, shorter}) {
        SCOPED_TRACE(proto::print(later));
        plan(configuration);
        spin("ann", 10'000'000, start + minute);
        const proto::Tournament shown = running("ann", start + 2 * minute);
        plan(later);
        // Minute 10 would be after the end under the shorter plan, and in no tournament under the
        // empty one. It still counts: twice 50'000 points.
        spin("ann", 10'000'000, start + 10 * minute);
        const proto::Tournament now = running("ann", start + 11 * minute);
        EXPECT_EQ(*now.endTime, *shown.endTime);
        EXPECT_EQ(entryOf("ann", start + 11 * minute).score, 100'000);
        state->tournaments.settle("ann", start + 20 * minute);
        EXPECT_EQ(*historyOf("ann").back().award, *now.prizeTable->prizes[0].award);
        // The pool grows with each bet, so the prize may be larger than it was when first shown,
        // but not smaller.
        EXPECT_GE(sumOf(*historyOf("ann").back().award), sumOf(*shown.prizeTable->prizes[0].award));
        // The next plan is tried in a tournament that begins an hour later, untouched by the one
        // just settled.
        start += 60 * minute;
    }
    // The next one goes by the new plan.
    EXPECT_EQ(*running("ann", start).endTime, start + 5 * minute);
}

TEST_F(TournamentsTest, ShowsWhoAPlayerIsAtFacebook) {
    spin("ann", 20'000, 5 * minute);
    state->accounts.link("bob", {"facebook", "5002"});
    // Somebody else's link doesn't show here, nor does one to another service below.
    EXPECT_EQ(*entryOf("ann", 6 * minute).externalId, "");
    state->accounts.link("ann", {"google", "kim"});
    state->accounts.link("ann", {"facebook", "5001"});
    EXPECT_EQ(*entryOf("ann", 6 * minute).externalId, "5001");
    // The link stays, and opens the game again when the player comes back.
    save("ann", proto::FacebookConnectionChange{.isConnected = false}, 6 * minute);
    EXPECT_EQ(*entryOf("ann", 6 * minute).externalId, "");
    save("ann", proto::FacebookConnectionChange{.isConnected = true}, 6 * minute);
    EXPECT_EQ(*entryOf("ann", 6 * minute).externalId, "5001");
}

TEST_F(TournamentsTest, PlayersMeetThoseWhoBetAsMuch) {
    reach("bob", 8);
    // Ann is told of this tournament at level 1, which settles where she plays. Bob, at level 8,
    // is given another.
    const std::string named = running("ann", 5 * minute).id;
    EXPECT_NE(named, *running("bob", 5 * minute).id);
    // The one that was named is the one that counts, also when the player gets on before the first spin. But for who
    // can bet ten times as much, a point takes ten times as much.
    reach("ann", 8);
    spin("ann", 12'500, 6 * minute);
    EXPECT_EQ(*running("ann", 7 * minute).id, named);
    // 12'500 / 2000 is 6.25, cut to 6. By the measure of her old level, 200 coins a point, it
    // would be 62, so getting on brings no advantage over those who stayed behind.
    EXPECT_EQ(entryOf("ann", 7 * minute).score, 6);
    EXPECT_EQ(running("ann", 7 * minute).scoreDivisor, 2000u);
}
