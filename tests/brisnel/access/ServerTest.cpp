/*
 * Asks a test server for a player's coins and checks what the caller, the alert and the sign-in
 * state learn from good, bad, late and missing answers. The request types differ in whether they
 * wait for a session and whether they hold the game. ask() turns each outcome into a text in
 * heard, and hear() runs the loop until one is there. Faults are ordered before the request that
 * is to meet them.
 */
#include "brisnel/common/rest/Server.h"

#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "proto/Player.h"

using namespace brisnel;
using testing::ElementsAre;

namespace {

struct GetCoins {
    static constexpr const char* endpoint = "get_player_proto";
    using Answer = proto::BasePlayer;

    static void write(platform::Record& values) { values.set("player_fields", "WALLET.COINS"); }
    // An exception here turns a readable answer into a refusal that keeps its HTTP status, hence
    // "refused 200" for the empty body.
    static void check(const Answer& player) {
        if (player.wallets.empty())
            throw platform::Error("There is no wallet");
    }
};
// Without a session this is refused with 0 instead of waiting, and a 401 goes to the caller
// instead of being asked again.
struct GetCoinsNow : GetCoins {
    static constexpr auto session = Server::Session::present;
};
struct GetCoinsForGame : GetCoins {
    static constexpr bool holdsGame = true;
};

class ServerTest : public AccessFixture {
protected:
    template <class Request = GetCoins>
    void ask(const std::string& name = "asked") {
        // The callbacks run after ask() has returned, so they hold their own copy of the name.
        get<Server>().ask(
            Request{}, [this, name] { heard.push_back(name + " answered"); },
            [this, name](const sorbel::RestAnswer& refusal) {
                heard.push_back(name + " refused " + std::to_string(refusal.status));
            });
    }
    std::vector<std::string> hear(double ms = 100'000) {
        // Stops at the first outcome but hands over all there are. When time runs out the list is
        // empty, and the caller's matcher fails.
        waitFor([this] { return !heard.empty(); }, ms);
        return std::exchange(heard, {});
    }

    std::vector<std::string> heard;
};

} // namespace

TEST_F(ServerTest, TellsOnlyTheCallerOfAFailure) {
    ASSERT_TRUE(signIn());
    struct Case {
        const char* fault;
        const char* outcome;
    };
    // The delay is longer than the 100,000 ms of hear(), so the 0 comes from giving up, not from a
    // late answer.
    for (const Case& expected : {Case{"", "asked answered"}, Case{"status=500", "asked refused 500"},
                                 Case{"status=404", "asked refused 404"}, Case{"body=empty", "asked refused 200"},
                                 Case{"body=cut", "asked refused 200"}, Case{"delay=600000", "asked refused 0"}}) {
        if (*expected.fault)
            server.faults().order(std::string("get_player_proto ") + expected.fault);
        ask();
        EXPECT_THAT(hear(), ElementsAre(expected.outcome)) << expected.fault;
        EXPECT_EQ(alert(), "") << expected.fault;
    }
}

TEST_F(ServerTest, HearsFromAnyAnswerThatAnotherDeviceHasTheAccount) {
    ASSERT_TRUE(signIn());
    server.faults().order("get_player_proto status=409");
    ask();
    EXPECT_THAT(hear(), ElementsAre("asked refused 409"));
    EXPECT_EQ(auth().state(), AuthStates::PLAYED_ELSEWHERE);
}

TEST_F(ServerTest, SendsWhatWaitsWhenThereIsASession) {
    ask<GetCoinsNow>("now");
    ask("later");
    // Even the refusal for want of a session comes through the loop, not from within ask().
    EXPECT_THAT(heard, testing::IsEmpty());
    EXPECT_THAT(hear(1000), ElementsAre("now refused 0"));
    ASSERT_TRUE(signIn());
    EXPECT_THAT(hear(), ElementsAre("later answered"));

    // The server knows the session no longer. What was refused is asked again, and what waits meanwhile is asked then.
    server.faults().order("get_player_proto times=2 status=401");
    ask<GetCoinsNow>("now");
    ask("refused");
    context->bus()->addOnce(wayOf({}).signedIn, [this] { ask("waiting"); });
    EXPECT_TRUE(waitFor([this] { return heard.size() == 3; }));
    EXPECT_THAT(heard, testing::UnorderedElementsAre("now refused 401", "refused answered", "waiting answered"));
}

/// Whoever has come since is neither told anything nor signed in again.
TEST_F(ServerTest, AnswersNobodyWhoAsksForAnotherPlayer) {
    ASSERT_TRUE(signIn());
    // Counted for the new player, a late 401 would cost the session, a 409 would end the game here
    // and a 503 would hold it.
    for (const char* status : {"200", "401", "409", "503"}) {
        if (std::string_view(status) != "200")
            server.faults().order(std::string("get_player_proto status=") + status);
        std::vector<bool> answers;
        context->bus()->on([&](const ServerAnswered& answer) { answers.push_back(answer.isWell); });
        // Results now take 5,000 ms. The 100 ms below send both requests but leave their answers
        // on the way while the player changes.
        loop.onResultAwaited = [] { return 5000; };
        ask("late");
        ask<GetCoinsForGame>("game");
        loop.advance(100);
        loop.onResultAwaited = nullptr;
        auth().giveWay();
        ask("waiting");
        auth().playHere();
        ASSERT_TRUE(waitFor([this] { return isAuthorized(); }));
        const std::string session = auth().sessionToken();
        ask("new");
        // Outlasts the 5,000 ms, so both late answers have come before heard is compared.
        loop.advance(10'000);
        EXPECT_THAT(std::exchange(heard, {}),
                    ElementsAre("waiting refused 0", "new answered", "late refused 0", "game refused 0"))
            << status;
        EXPECT_EQ(auth().sessionToken(), session) << status;
        EXPECT_THAT(answers, testing::Each(true)) << status;
    }
}

/// It is the same player, whom nobody has replaced meanwhile.
TEST_F(ServerTest, AnswersAfterTheSessionHasBeenRenewed) {
    ASSERT_TRUE(signIn());
    loop.onResultAwaited = [] { return 5000; };
    ask("late");
    loop.advance(100);
    loop.onResultAwaited = nullptr;
    // Only the session changes here, so the answer on its way still counts, unlike after
    // giveWay().
    auth().beginAuth(SignIn::Proof::renewed);
    EXPECT_THAT(hear(), ElementsAre("late answered"));
}

TEST_F(ServerTest, AsksUntilTheGameCanGoOn) {
    ASSERT_TRUE(signIn());
    // Two refusals are used up unseen, and the third try brings the only outcome the caller hears.
    server.faults().order("get_player_proto times=2 status=503");
    ask<GetCoinsForGame>();
    EXPECT_THAT(hear(), ElementsAre("asked answered"));
    EXPECT_EQ(alert(), "");

    // What fails for longer is told once, goes by itself, and can be hurried.
    server.faults().order("get_player_proto times=99 status=503");
    ask<GetCoinsForGame>("one");
    ask<GetCoinsForGame>("other");
    ASSERT_TRUE(waitForAlert());
    loop.advance(300'000);
    EXPECT_EQ(alert(), "Unable to Connect");
    EXPECT_THAT(analytics().names, testing::Contains("game_error_gameplay").Times(2));
    // An order without a fault takes back what is left of the 99, so the next try succeeds.
    server.faults().order("get_player_proto");
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([this] { return heard.size() == 2; }, 1000));
    EXPECT_EQ(alert(), "");
}
