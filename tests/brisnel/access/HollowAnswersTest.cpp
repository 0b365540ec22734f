/*
 * Answers the client from an HTTP server inside the test, and checks that an answer without the
 * needed values is not taken for a success and doesn't overwrite what the client has. The
 * constructor registers the handlers, listens on a thread of its own and then restarts the client
 * on the new port. The handlers read the strings signIn, session and identity at each request.
 * These have no lock, so a test has to set them before the requests that read them go out.
 */
#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "proto/Player.h"
#include "sorbel/display/GlidelPlus.h"

#include <httplib.h>
#include <nlohmann/json.hpp>

using namespace brisnel;

namespace {

/// A server whose answers are well-formed and say nothing, unless the test makes them better.
class HollowAnswersTest : public AccessFixture {
protected:
    HollowAnswersTest() {
        hollow.Get("/rest/oauth/.*", [&](const httplib::Request&, httplib::Response& response) {
            ++signIns;
            response.set_content(signIn, "application/json");
        });
        hollow.Post("/rest/auth/auth", [&](const httplib::Request&, httplib::Response& response) {
            ++authorizations;
            response.set_content(session, "application/x-protobuf");
        });
        hollow.Get("/rest/player", [](const httplib::Request&, httplib::Response& response) {
            // The first wallet names its currency but has no balance, the second has both, so that
            // a lacking balance can be told from one of zero.
            const proto::BasePlayer player{
                .orxId = "ann",
                .wallets = {{.currencyType = "COINS"}, {.balance = std::int64_t{3}, .currencyType = "DIAMONDS"}}};
            response.set_content(proto::write(player), "application/x-protobuf");
        });
        hollow.Get("/rest/player/stats", [](const httplib::Request&, httplib::Response& response) {
            response.set_content(proto::write(proto::PlayerStats{.id = "ann"}), "application/x-protobuf");
        });
        hollow.Get("/rest/bootstrap", [&](const httplib::Request& request, httplib::Response& response) {
            const bool hasSession = request.has_header("x-sorbel-session");
            ++(hasSession ? bootstrapsWithSession : bootstrapsWithout);
            // With a session the answer is 401, and without one it is a 200 with no body, so
            // dropping the session gets the client further but not to a start.
            response.status = hasSession ? 401 : 200;
        });
        hollow.Get("/rest/tessik/identity", [&](const httplib::Request&, httplib::Response& response) {
            response.set_content(identity, "application/json");
        });
        // Its end would wait for connections that are kept open.
        hollow.set_keep_alive_max_count(1);
        // Binding is separate from listening, so that the port is known before the thread starts.
        port = hollow.bind_to_any_port("127.0.0.1");
        thread = std::thread([&] { hollow.listen_after_bind(); });
        // Goes on only when the server runs, so that neither the client nor the destructor's
        // stop() meets one that doesn't yet.
        while (!hollow.is_running())
            std::this_thread::yield();
        // The base constructor has already made a client for the real server's port; this one
        // takes its place.
        restart();
    }
    ~HollowAnswersTest() override {
        // Makes listen_after_bind() return, without which join() would never end. Both come before
        // the members go, because the handlers still use them.
        hollow.stop();
        thread.join();
    }

    httplib::Server hollow;
    std::thread thread;
    std::string signIn = "{}";
    std::string session;
    std::string identity = "{}";
    // Written on the server's threads and read on the test's, hence atomic.
    std::atomic<int> signIns = 0;
    std::atomic<int> authorizations = 0;
    std::atomic<int> bootstrapsWithSession = 0;
    std::atomic<int> bootstrapsWithout = 0;
};

} // namespace

TEST_F(HollowAnswersTest, AreNoSignIn) {
    // Each of these parses as JSON but lacks the orxId, the code or both, so the client must not
    // go on to the authorization.
    for (const char* answer : {"{}", "null", R"({"orxId": "ann"})", R"({"code": "1"})"}) {
        signIn = answer;
        signIns = 0;
        restart();
        auth().beginAuth();
        loop.advance(11'000);
        // At once, after 4 and after 6 seconds.
        EXPECT_EQ(signIns, 4) << answer;
        EXPECT_EQ(authorizations, 0) << answer;
        EXPECT_EQ(auth().orxId(), "") << answer;
    }
}

TEST_F(HollowAnswersTest, AreNoSession) {
    // The sign-in is complete this time. What lacks is the token: session is left without bytes,
    // which protobuf reads as a message with no field set.
    signIn = R"({"orxId": "ann", "code": "1"})";
    // Stored before the restart, so that the new client finds it. Failed authorizations must not
    // cost the player this secret, as the last line checks.
    platform::KeyStore().set("anon-secret", "the only key to the account");
    restart();
    auth().beginAuth();
    loop.advance(11'000);
    EXPECT_EQ(authorizations, 4);
    EXPECT_EQ(authenticated, 0);
    EXPECT_FALSE(isAuthorized());
    EXPECT_EQ(auth().anonymousSecret(), "the only key to the account");
}

TEST_F(HollowAnswersTest, LeaveABalanceThatTheyLack) {
    signIn = R"({"orxId": "ann", "code": "1"})";
    session = proto::write(proto::AuthResponse{.sessionToken = std::string("session")});
    context->addPlayer();
    // Set by hand, since this test makes no start() that would load it.
    get<BrisnelConfigModel>().setConfig(std::make_shared<proto::BrisnelConfig>());
    get<BrisnelConfigModel>().setInitialized();
    auto& player = get<BasePlayerModel>();
    player.setCoins(77);
    auth().beginAuth();
    // The diamonds show that the wallets have been taken over, so the coins are looked at only
    // after the answer that could have changed them.
    EXPECT_TRUE(waitFor([&] { return player.diamonds() == 3; }));
    EXPECT_EQ(player.coins(), 77);
}

TEST_F(HollowAnswersTest, AreNoStart) {
    // The session of an earlier run is over, which the start doesn't mind.
    platform::KeyStore().set("session-token", "over");
    restart();
    context->start();
    ASSERT_TRUE(waitForAlert());
    // The session is sent once and dropped after the 401. The two requests that follow without it
    // succeed but bring nothing, and then the alert comes.
    EXPECT_EQ(bootstrapsWithSession, 1);
    EXPECT_EQ(bootstrapsWithout, 2);
}

TEST_F(HollowAnswersTest, AreNoIdentity) {
    sorbel::GlidelPlus::initGlidel();
    int identities = 0;
    context->bus()->on<TessikIdentitySet>([&] { ++identities; });
    context->bus()->tell(ServersFound{});
    loop.advance(1000);
    EXPECT_EQ(identities, 0);

    // The game asks again when it has been played for a while.
    identity = R"({"ombrixDeviceId": "d", "uid": "u"})";
    // Glidel's time is moved by hand, apart from the loop's. After 299,000 nothing is asked yet,
    // although the answer would now be good; the next 2,000 make 301,000, and the request has gone
    // out.
    sorbel::GlidelPlus::tick(299'000);
    loop.advance(1000);
    EXPECT_EQ(identities, 0);
    sorbel::GlidelPlus::tick(2'000);
    EXPECT_TRUE(waitFor([&] { return identities == 1; }));
}
