/*
 * Runs LoginFlow against a test server, with two fake endpoints in place of Google and Facebook. A
 * login starts with StartLogin on the bus, and the handlers of the fixture turn whichever event
 * ends it into one word in outcome, which the tests wait for and compare. Ordered faults and
 * direct changes to the server's database bring about the rarer cases. Further tests ask the
 * server for a linked game with various tokens, and search the log and the stored files for a
 * token.
 */
#include "brisnel/account/LoginFlow.h"

#include "brisnel/access/AccessFixture.h"
#include "brisnel/access/FakeEndpoint.h"
#include "brisnel/account/AccountLinks.h"
#include "exchange/Signature.h"
#include "server/State.h"

#include <ctime>

using namespace brisnel;
using server::Accounts;

namespace {

class LoginFlowTest : public AccessFixture {
protected:
    LoginFlowTest() {
        context->injector()->mapValue<IGoogleGamesService>(google);
        get<LoginModel>().addEndpoint(LoginEndpointType::GOOGLE, google);
        get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, facebook);
        // Both begin signed out. That matters for Facebook too, as a second login that is present
        // changes how the flow ends.
        google->isSignedIn = facebook->isSignedIn = false;
        context->bus()->on([this](const LoginSucceeded& event) { outcome = event.isNewUser ? "linked" : "known"; });
        context->bus()->on<LoginFailed>([this] { outcome = "failed"; });
        context->bus()->on([this](const OfferToReplaceAccount& event) {
            outcome = "other game";
            otherGame = event.other;
        });
        // Here the outcome is the key of the message itself, such as "login_failed_link_taken".
        context->bus()->on([this](const ShowInGameAlert& alert) { outcome = alert.message; });
    }

    /// What becomes of a sign-in with Google.
    std::string connect() {
        // An outcome left from the login before would end the wait at once and be taken for the
        // new one.
        outcome.clear();
        // Signed out first, so that every call goes through a whole sign-in, even after one that
        // had succeeded.
        google->isSignedIn = false;
        context->bus()->tell(StartLogin{LoginEndpointType::GOOGLE});
        EXPECT_TRUE(waitFor([this] { return !outcome.empty(); }));
        return outcome;
    }

    std::shared_ptr<FakeEndpoint> google = std::make_shared<FakeEndpoint>("google", context->bus());
    std::shared_ptr<FakeEndpoint> facebook = std::make_shared<FakeEndpoint>("facebook", context->bus());
    // Member initialisers run in this order and before the constructor's body, so the flow exists
    // before the endpoints are mapped and the handlers are added.
    std::shared_ptr<LoginFlow> flow = platform::create<LoginFlow>();
    std::string outcome;
    proto::GameSummary otherGame;
};

} // namespace

TEST_F(LoginFlowTest, TheLinksOnTheServerDecide) {
    ASSERT_TRUE(signIn());
    // A fault ordered without "times" is used up by one request: the next login gets past get_link
    // and fails at create_link instead.
    server.faults().order("get_link status=500");
    EXPECT_EQ(connect(), "failed");
    server.faults().order("create_link status=500");
    EXPECT_EQ(connect(), "failed");
    // Somebody else is quicker.
    server.faults().order("create_link status=409");
    // A conflict while linking isn't a failure. It means that the login belongs to another game by
    // now, which is then offered.
    EXPECT_EQ(connect(), "other game");

    // The first login creates the link and the second finds it, hence "linked" and then "known".
    EXPECT_EQ(connect(), "linked");
    EXPECT_EQ(connect(), "known");
    // The player's account is now linked to a different Google id, so this one is turned away and
    // signed out again.
    server.use([](server::State& state) { state.database.run("update link set id = 'another'"); });
    EXPECT_EQ(connect(), "login_failed_link_taken");
    EXPECT_FALSE(google->isSignedIn);

    // Now the Google login belongs to a second account with a game of its own, while the player's
    // account has no link.
    server.use([](server::State& state) {
        state.database.run("delete from link");
        const auto other = state.accounts.signIn(Accounts::External{"google", "player"});
        state.players.change(other.account, [](server::Player& player) {
            player.coins = 4200;
            player.stats.xp.set().level = 7;
        });
    });
    // Nobody is to choose without having seen both games.
    server.faults().order("get_linked_game status=500");
    EXPECT_EQ(connect(), "failed");
    EXPECT_EQ(connect(), "other game");
    EXPECT_EQ(otherGame.coins, 4200);
    EXPECT_EQ(otherGame.level, 7);
    // The login stays while the player has the choice between the games.
    EXPECT_TRUE(google->isSignedIn);
    // With Facebook signed in as well, the same Google login ends in a message and a sign-out
    // instead of an offer.
    facebook->isSignedIn = true;
    EXPECT_EQ(connect(), "login_failed_link_mismatch");
    EXPECT_FALSE(google->isSignedIn);
}

TEST_F(LoginFlowTest, ShowsALinkedGameOnlyToWhoHasProvedTheLogin) {
    ASSERT_TRUE(signIn());
    // Asks for the linked game with this token and gives the HTTP status, where 0 means that no
    // answer has come yet.
    const auto statusFor = [this](const std::string& token) {
        int status = 0;
        get<Server>().ask(
            GetLinkedGame{{LoginEndpointType::GOOGLE, token}}, [&] { status = 200; },
            [&](const sorbel::RestAnswer& refusal) { status = refusal.status; });
        EXPECT_TRUE(waitFor([&] { return status != 0; }));
        return status;
    };
    const std::string token = google->accessToken();
    EXPECT_EQ(statusFor(token), 200);
    // Refused in turn: a token with its first character changed, one from the other network, and
    // the bare account id.
    EXPECT_EQ(statusFor("x" + token.substr(1)), 403);
    EXPECT_EQ(statusFor(facebook->accessToken()), 403);
    EXPECT_EQ(statusFor("player"), 403);
    // Signed like a real one, but its end is the present second, so the refusal comes from the
    // time and not from the signature.
    const std::string old =
        R"({"network":"google","accountId":"player","end":)" + std::to_string(std::time(nullptr)) + "}";
    EXPECT_EQ(statusFor(exchange::withSignature(old, platform::signReceipt(old))), 403);
}

TEST_F(LoginFlowTest, WhoIsSignedInThereForLongProvesItAnew) {
    ASSERT_TRUE(signIn());
    // Set by hand, as connect() would sign the player out first. The login must then refresh its
    // proof once.
    google->isSignedIn = true;
    context->bus()->tell(StartLogin{LoginEndpointType::GOOGLE});
    EXPECT_TRUE(waitFor([this] { return !outcome.empty(); }));
    EXPECT_EQ(outcome, "linked");
    EXPECT_EQ(google->refreshed, 1);
}

TEST_F(LoginFlowTest, LeavesNoTokenInFilesOrInTheLog) {
    ASSERT_TRUE(signIn());
    const std::string account = auth().orxId();
    EXPECT_EQ(connect(), "linked");
    // With this flag the next sign-in has Google to go by, and must arrive at the same account.
    get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(LoginEndpointType::GOOGLE, true);
    ASSERT_TRUE(signIn());
    EXPECT_EQ(auth().orxId(), account);

    const auto doesNotTell = testing::Not(testing::HasSubstr(google->accessToken()));
    EXPECT_THAT(log.lines, testing::Each(doesNotTell));
    for (const auto& file : std::filesystem::recursive_directory_iterator(storage.directory())) {
        // Directories count as empty text, which can't contain the token.
        const std::string content = file.is_regular_file() ? platform::files::read(file.path()) : "";
        EXPECT_THAT(content, doesNotTell) << file.path();
    }
}
