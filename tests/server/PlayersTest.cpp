/*
 * Drives a running server over HTTP as a game would, and uses Database and State directly where no
 * connection is needed. Over HTTP a player signs in for an id, a secret and a code, trades id and
 * code for a session token, and sends that token with his later requests. The tests look at what
 * outlives a restart, a damaged file or a second server on the same database, and at which saves
 * are confirmed. The server has to let go of the database before its file is damaged or its folder
 * removed.
 */
#include "proto/AccountLink.h"
#include "proto/Auth.h"
#include "proto/Player.h"
#include "server/BadRequest.h"
#include "server/Server.h"
#include "server/State.h"

#include <gtest/gtest.h>
#include <httplib.h>
#include <nlohmann/json.hpp>

#include <fstream>

namespace {

namespace fs = std::filesystem;
using server::Server;

// Gives each test a folder and a server of its own. folder is declared before server, so it exists
// by the time the constructor starts one in it.
class PlayersTest : public testing::Test {
protected:
    PlayersTest() {
        std::ofstream(folder / "release.json") << "{}";
        start();
    }
    ~PlayersTest() override {
        server.reset();
        remove_all(folder);
    }

    // Called again, this restarts the server on the same files. The new one is made before the
    // assignment ends the old one, so both have state.db open for a moment unless the test has
    // reset server first. The new port needs a new client.
    void start() {
        client.reset();
        server = std::make_unique<Server>(folder, folder / "state.db");
        client = std::make_unique<httplib::Client>("127.0.0.1", server->start());
    }

    nlohmann::json signIn(const std::string& secret = "") {
        return nlohmann::json::parse(client->Get("/rest/oauth/anonymous/brisnel/?orx-secret-token=" + secret)->body);
    }
    /// The session's token, or the status of a refusal.
    std::string authorize(const nlohmann::json& account, const nlohmann::json& code, const std::string& device) {
        // Id and code come from separate answers, so a test can try one player's code with
        // another's id.
        const proto::AuthRequest request{.orxId = account["orxId"].get<std::string>(),
                                         .accessCode = code["code"].get<std::string>(),
                                         .deviceId = device};
        const auto answer = client->Post("/rest/auth/auth", proto::write(request), "application/x-protobuf");
        return answer->status == 200 ? *proto::read<proto::AuthResponse>(answer->body).sessionToken
                                     : std::to_string(answer->status);
    }
    // 200 is a valid session, 401 an unknown or expired one, and 409 one that was ended by a
    // session on another device.
    int check(const std::string& token) { return client->Get("/rest/session", {{"x-sorbel-session", token}})->status; }
    proto::PlayerStats stats(const std::string& token) {
        return proto::read<proto::PlayerStats>(client->Get("/rest/player/stats", {{"x-sorbel-session", token}})->body);
    }

    // mkdtemp makes the folder and writes its real name over the X's, so name has to be returned
    // after the call.
    const fs::path folder = [] {
        std::string name = fs::temp_directory_path() / "players-XXXXXX";
        return mkdtemp(name.data()), name;
    }();
    std::unique_ptr<Server> server;
    std::unique_ptr<httplib::Client> client;
};

} // namespace

// The rollback ends the transaction early, as a grave database error can do by itself. The
// destructor of Transaction then finds none open and has to bear it, since an exception that
// leaves a destructor ends the program.
TEST(DatabaseTest, StandsAFailureThatHasEndedTheTransaction) {
    server::Database database{{}};
    database.run("create table number (value integer)");
    {
        const server::Database::Transaction transaction(database);
        database.run("insert into number values (1)");
        database.run("rollback");
    }
    EXPECT_TRUE(database.run("select * from number").empty());
}

TEST(DatabaseTest, GivesTheTableOfAnOldFileItsNewColumns) {
    server::Database database{{}};
    database.run("create table player (account blob primary key)");
    database.run("insert into player values ('old')");
    // The list has another order than the old table, so columns are matched by name. The second
    // round finds them all there and must not fail.
    for (int start = 0; start < 2; ++start)
        database.ensureTable("player", {"coins integer", "account blob primary key", "device blob"});
    // An older server may still add players.
    database.run("insert into player (account) values ('new')");
    using Row = server::Database::Row;
    // The new columns have values of their own, both for the row from before and for an insert
    // that doesn't name them.
    EXPECT_EQ(database.run("select coins, account, device from player"),
              (std::vector<Row>{{"0", "old", ""}, {"0", "new", ""}}));
}

// Each server is asked for 50 new accounts while the other writes to the same file. One that gave
// up on a locked file, instead of waiting, would be counted in refused.
TEST_F(PlayersTest, ServersThatShareAFileWaitForEachOther) {
    Server second(folder, folder / "state.db");
    std::atomic<int> refused = 0;
    const auto play = [&](int port) {
        httplib::Client player("127.0.0.1", port);
        for (int count = 0; count < 50; ++count)
            refused += player.Get("/rest/oauth/anonymous/brisnel/")->status != 200;
    };
    {
        const int other = second.start();
        // Both threads are joined at the end of this block, so refused is final when it is read.
        const std::jthread there(play, other), here(play, server->port());
    }
    EXPECT_EQ(refused, 0);
}

// The file is first cut in half and then replaced by text. Each time the server has to put it
// aside under a name not yet taken and start with an empty database.
TEST_F(PlayersTest, BeginsAnewWhenTheDatabaseIsDamaged) {
    const auto account = signIn();
    server.reset();
    const auto size = file_size(folder / "state.db");
    for (const auto& [place, damage] : std::initializer_list<std::pair<const char*, std::function<void()>>>{
             {"state.db.damaged", [&] { resize_file(folder / "state.db", size / 2); }},
             {"state.db.damaged2", [&] { std::ofstream(folder / "state.db") << "no database at all"; }},
         }) {
        // No server is running here: it was stopped before the loop, and again at the end of each
        // round.
        damage();
        const auto damaged = file_size(folder / "state.db");
        start();
        const auto next = signIn(account["anonymousSecret"]);
        EXPECT_NE(next["orxId"], account["orxId"]);
        // The player's only key opens the old account again as soon as the database is mended.
        EXPECT_EQ(next["anonymousSecret"], account["anonymousSecret"]);
        EXPECT_EQ(signIn(account["anonymousSecret"])["orxId"], next["orxId"]);
        EXPECT_EQ(file_size(folder / place), damaged);
        server.reset();
    }
}

/// Such as a database browser, in which somebody looks at a table.
TEST_F(PlayersTest, WhoeverReadsTheFileLocksNobodyOut) {
    server::Database browser(folder / "state.db");
    // The transaction keeps the read open after the select. Without it the browser would hold
    // nothing while the server writes the new account.
    browser.run("begin");
    browser.run("select * from account");
    EXPECT_EQ(client->Get("/rest/oauth/anonymous/brisnel/")->status, 200);
}

TEST_F(PlayersTest, AllThatIsKeptIsInOneFileAfterTheEnd) {
    const auto account = signIn();
    // state.db is the only file copied, so whatever the server has kept beside it must be in it
    // once the server has ended.
    server.reset();
    const fs::path copy = folder / "copy.db";
    copy_file(folder / "state.db", copy);
    EXPECT_FALSE(server::Database(copy).run("select * from account").empty());
}

TEST_F(PlayersTest, OpensAnAccountToItsOwnerOnly) {
    EXPECT_EQ(status(folder / "state.db").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    const auto ann = signIn(), bob = signIn();
    EXPECT_NE(ann["orxId"], bob["orxId"]);
    EXPECT_EQ(authorize(ann, bob, "phone"), "400");
    const std::string phone = authorize(ann, ann, "phone");
    // The first answer may have been lost. But nobody else can use the code.
    const std::string again = authorize(ann, ann, "phone");
    EXPECT_EQ(authorize(ann, ann, "tablet"), "400");
    EXPECT_EQ(check(phone), 200);
    EXPECT_EQ(check("nonsense"), 401);
    // This secret is replaced, whereas one that the server gave out itself is kept even when the
    // database no longer knows it, as after a damage.
    EXPECT_NE(signIn("nonsense")["anonymousSecret"], "nonsense");

    const auto elsewhere = signIn(ann["anonymousSecret"]);
    EXPECT_EQ(elsewhere["orxId"], ann["orxId"]);
    // The session on the new device ends the earlier ones, and so both tokens of the phone get
    // 409.
    const std::string tablet = authorize(elsewhere, elsewhere, "tablet");
    EXPECT_EQ(check(phone), 409);
    EXPECT_EQ(check(again), 409);
    EXPECT_EQ(check(tablet), 200);
    EXPECT_EQ(ann["orxId"], *stats(tablet).id);

    // The session that bob gets next is over at once.
    server->sessionHours = 0;
    EXPECT_EQ(check(authorize(bob, bob, "phone")), 401);
}

TEST_F(PlayersTest, TellsOfAFewLinksAtATime) {
    const auto account = signIn();
    const std::string token = authorize(account, account, "phone");
    for (const auto& [count, status] : {std::pair{1, 200}, {100'000, 400}}) {
        proto::AccountLinkDefinitions asked;
        asked.accountLinkDefinitions.resize(static_cast<std::size_t>(count));
        EXPECT_EQ(client->Post("/rest/account/links", {{"x-sorbel-session", token}}, proto::write(asked), "")->status,
                  status);
    }
}

TEST(Players, NobodyGetsBeyondTheHighestLevel) {
    server::State state({});
    server::Release release;
    release.catalogue.xpLevels = {{.level = 1}, {.level = 2}, {.level = 3, .xpToNextLevel = 500}};
    state.release = std::make_shared<server::Release>(release);
    const auto save = [&](auto details) {
        const proto::Changes changes{.changes = {proto::Change(std::move(details))}};
        // Taking the present revision each time keeps the save from being treated as a repeat or a
        // conflict.
        const std::int32_t revision = state.players.find("ann").stats.saveRevision;
        state.players.save("ann", {.revision = revision, .changes = proto::write(changes)}, 0);
        return *state.players.find("ann").stats.xp;
    };
    const auto earn = [&](std::int32_t points) { return save(proto::DebugGiveXpChange{.amount = points}); };
    EXPECT_EQ(earn(900), (proto::XP{.level = 1, .points = 900}));
    // The level is cut to the highest in the catalogue, 3, and the 9 points stay.
    EXPECT_EQ(save(proto::LevelUpChange{.xp = proto::XP{.level = 4'000'000'000, .points = 9}}),
              (proto::XP{.level = 3, .points = 9}));
    // 9 + 900 would be 909, but at the highest level the points stop at its xpToNextLevel. At
    // level 1 all 900 were kept.
    EXPECT_EQ(earn(900), (proto::XP{.level = 3, .points = 500}));
}

TEST_F(PlayersTest, FollowsTheRevisionsOfSaves) {
    const auto account = signIn();
    const std::string token = authorize(account, account, "phone");
    const auto save = [&](int revision, const char* ride) {
        const proto::Change change(proto::RideStatusChange{.rideStatus = proto::RideStatus{.rideId = ride}});
        // An award that is no number. It stands before the ride, and the ride has to be saved all
        // the same, so such a change is left out by itself and not with the whole list.
        const proto::Change unsound(proto::AwardUserChange{.awards = {{.name = "coins", .value = "many"}}});
        const proto::ChangeList list{.revision = revision,
                                     .changes = proto::write(proto::Changes{.changes = {unsound, change}})};
        return client->Post("/rest/save", {{"x-sorbel-session", token}}, proto::write(list), "application/x-protobuf")
            ->status;
    };
    // What nobody will ever understand keeps nobody from playing on.
    struct Case {
        int revision;
        const char* ride;
        int status;
        int nextRevision;
        const char* keptRide;
    };
    // A save at the expected revision moves it on by one. An older revision gets 200 if it brings
    // the same changes as it did then, and 409 if it brings others; neither alters anything. A
    // revision ahead, 4 where 1 is expected, is taken with 202, and the count goes on at 5. The
    // last row has the largest 32-bit number, which has no successor.
    for (const Case& expected : {Case{0, "a", 200, 1, "a"},
                                 {0, "a", 200, 1, "a"},
                                 {0, "b", 409, 1, "a"},
                                 {4, "b", 202, 5, "b"},
                                 {5, "c", 200, 6, "c"},
                                 // Its answer was lost, and others have saved since.
                                 {0, "a", 200, 6, "c"},
                                 {5, "a", 409, 6, "c"},
                                 {2'147'483'647, "d", 400, 6, "c"}}) {
        EXPECT_EQ(save(expected.revision, expected.ride), expected.status) << expected.revision << expected.ride;
        // After a restart the answers have to come from the file, the session and the earlier
        // saves included.
        start();
        const proto::PlayerStats kept = stats(token);
        EXPECT_EQ(kept.saveRevision, expected.nextRevision);
        EXPECT_EQ(*kept.rideStatus->rideId, expected.keptRide);
    }
    EXPECT_EQ(client->Post("/rest/save", {{"x-sorbel-session", token}}, "\x0b", "")->status, 400);
}

TEST(Players, WhatNobodyHasIsNotKeptForever) {
    server::State state({});
    const auto save = [&](int revision, std::size_t nameLength) {
        const proto::Change ride(
            proto::RideStatusChange{.rideStatus = proto::RideStatus{.rideId = std::string(nameLength, 'r')}});
        state.players.save("ann", {.revision = revision, .changes = proto::write(proto::Changes{.changes = {ride}})},
                           0);
    };
    constexpr std::size_t megabyte = 1 << 20;
    // A save can't make a player this big, and the refused one uses up no revision.
    EXPECT_THROW(save(0, megabyte), server::BadRequest);
    EXPECT_EQ(state.players.find("ann").stats.saveRevision, 0);
    // change isn't held to that limit, so it can make a player who is too big already, for credit
    // to pay.
    state.players.change("rich", [](server::Player& player) { player.stats.id = std::string(megabyte, 'r'); });
    state.players.credit("rich",
                         {.rewards = {{.walletReward = proto::WalletReward{.amount = 500, .currencyType = "COINS"}}}});
    EXPECT_EQ(state.players.find("rich").coins, 500) << "Whoever has paid gets it, however much he has";
    constexpr int saves = 1500;
    for (int revision = 0; revision < saves; ++revision)
        save(revision, 1);
    // Of 1500 saves 1000 rows remain, so the table is trimmed as it grows.
    EXPECT_EQ(state.database.run("select count(*) from save"), std::vector<server::Database::Row>{{"1000"}});
}

// A kind of change that the server doesn't know refuses the whole save, unlike a known kind with a
// senseless value, which is merely left out.
TEST(Players, WhatTheServerDoesntKnowYetIsNotConfirmed) {
    server::State state({});
    proto::Change ofNewerGame;
    ofNewerGame.type = static_cast<proto::Change::ChangeType>(77);
    const proto::Change won(proto::AwardUserChange{.awards = {proto::coins(500)}});
    const auto save = [&](std::vector<proto::Change> changes) {
        return state.players.save(
            "ann", {.revision = 0, .changes = proto::write(proto::Changes{.changes = std::move(changes)})}, 0);
    };
    EXPECT_THROW(save({won, ofNewerGame}), server::BadRequest);
    EXPECT_EQ(state.players.find("ann").coins, 0) << "It comes with the rest";
    // Revision 0 is still free after the refusal, so the same coins can be sent again and are paid
    // once.
    EXPECT_EQ(save({won}), server::Players::Saving::done);
    EXPECT_EQ(state.players.find("ann").coins, 500);
}
