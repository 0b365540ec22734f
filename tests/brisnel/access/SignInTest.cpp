/*
 * Signs in to a test server on a stepped clock and follows the session through renewal, refusal,
 * restart and takeover. An oauth endpoint gives the account and a code, authorize_proto makes a
 * session of them, and a Ping shows whether the server accepts it. The KeyStore outlives
 * restart(), while services, fakes and bus handlers have to be set up again after it. Tests
 * therefore order faults and add handlers before the step that is to meet them.
 */
#include "brisnel/access/AccessFixture.h"
#include "brisnel/access/FakeEndpoint.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/login/LoginEvents.h"
#include "brisnel/tessik/CheckForTessikIdCommand.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/runtime/Device.h"
#include "server/State.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

#include <httplib.h>
#include <nlohmann/json.hpp>

using namespace brisnel;
using platform::KeyStore;
using testing::Contains;
using testing::ElementsAre;

namespace {

/// Waits for a session that the server knows.
struct Ping {
    // The endpoint alone is enough: Server also takes a request without an Answer, write or check.
    static constexpr const char* endpoint = "session";
};

class SignInTest : public AccessFixture {
protected:
    /// The milliseconds between the sign-ins until the session is there.
    std::vector<double> delays() {
        std::vector<double> times;
        onAsked("orx_oauth_anon", [&] { times.push_back(clock.sinceStart()); });
        EXPECT_TRUE(signIn());
        // Runs from the back so that the time before is still a point in time when it is
        // subtracted. Requests at 50, 60, 4060 and 10060 become 50, 10, 4000 and 6000, and the
        // first, which is no distance, is erased. At least one request must have been made.
        for (std::size_t last = times.size() - 1; last > 0; --last)
            times[last] -= times[last - 1];
        times.erase(times.begin());
        return times;
    }
    bool ping() {
        bool isAnswered = false;
        get<Server>().ask(Ping{}, [&] { isAnswered = true; });
        // Long enough for a refused session to be replaced and the request to be asked again, so
        // this tests recovery as well.
        return waitFor([&] { return isAnswered; }, 120'000);
    }
};

} // namespace

TEST_F(SignInTest, ComesBackToTheSameAccount) {
    bool wasPending = false;
    // Has to be added before signIn(), as the event comes while that is still running.
    context->bus()->once<SessionGiven>([&] { wasPending = auth().isAuthenticationPending(); });
    ASSERT_TRUE(signIn());
    EXPECT_TRUE(wasPending);
    EXPECT_EQ(authenticated, 1);
    EXPECT_THAT(analytics().names, ElementsAre("appstart_afterinstall")) << "Nobody knows yet what the player has";
    context->bus()->tell(PlayerLoaded{});
    EXPECT_THAT(analytics().names, ElementsAre("appstart_afterinstall", "session_start"));
    EXPECT_EQ(KeyStore().get("auth-external-login"),
              R"({"amazon":false,"apple":false,"facebook":false,"google":false})");
    const std::string account = auth().orxId();
    const std::string token = auth().sessionToken();
    ASSERT_FALSE(account.empty());

    // The token is kept across the restart, but the account is known again only after a sign-in,
    // which also brings a new token.
    restart();
    EXPECT_EQ(auth().orxId(), "");
    EXPECT_EQ(auth().sessionToken(), token);
    ASSERT_TRUE(signIn());
    EXPECT_EQ(auth().orxId(), account);
    EXPECT_NE(auth().sessionToken(), token);
    context->bus()->tell(PlayerLoaded{});
    // The list starts empty after a restart, and the event for a new installation doesn't come a
    // second time.
    EXPECT_THAT(analytics().names, ElementsAre("session_start"));
}

TEST_F(SignInTest, RenewsTheSessionInTime) {
    server.sessionHours = 24;
    ASSERT_TRUE(signIn());
    const std::string first = auth().sessionToken();
    // A day has 86,400,000 ms. The token changes between 64,700,000 and 64,900,000, which fits a
    // renewal after three quarters, at 64,800,000.
    loop.advance(64'700'000);
    EXPECT_EQ(auth().sessionToken(), first);
    loop.advance(200'000);
    EXPECT_NE(auth().sessionToken(), first);
    // A renewal is no new arrival of the player, so it isn't counted.
    EXPECT_EQ(authenticated, 1);

    // However many sessions there were, a pause sends what waits once.
    context->bus()->tell(sorbel::GamePaused{});
    // Two sessions have been given by now. A pause handler added for each of them would commit
    // twice.
    EXPECT_EQ(saves().commits, 1);
    EXPECT_EQ(analytics().flushes, 1);
}

TEST_F(SignInTest, TakesASessionWithoutAnEndForAShortOne) {
    server.sessionHours = 0;
    ASSERT_TRUE(signIn());
    const std::string first = auth().sessionToken();
    // The change falls between 5,300,000 and 5,500,000 ms. Three quarters of two hours are
    // 5,400,000, so a missing end is treated like a session of two hours.
    loop.advance(5'300'000);
    EXPECT_EQ(auth().sessionToken(), first);
    loop.advance(200'000);
    EXPECT_NE(auth().sessionToken(), first);
}

TEST_F(SignInTest, TriesAgainLaterAndLater) {
    // Three failures make four sign-ins and so three distances: the first retry comes at once, the
    // next after 4 seconds, the last after 6.
    server.faults().order("orx_oauth_anon times=3 status=500");
    EXPECT_THAT(delays(),
                ElementsAre(testing::Lt(100), testing::DoubleNear(4000, 100), testing::DoubleNear(6000, 100)));
}

TEST_F(SignInTest, AsksLessOftenForSessionsThatAreRefusedAtOnce) {
    server.sessionHours = 0;
    int signIns = 0;
    onAsked("orx_oauth_anon", [&] { ++signIns; });
    ASSERT_TRUE(signIn());
    // The server refuses each session it gives here, so this request keeps waiting and every
    // refusal leads to another sign-in.
    get<Server>().ask(Ping{});
    loop.advance(60'000);
    // At once, and then after 4, 6, 8 seconds and so on.
    EXPECT_EQ(signIns, 8);
    server.sessionHours = 24;
    EXPECT_TRUE(ping());
}

TEST_F(SignInTest, RecoversFromAnswersThatAreNoSignIn) {
    // These answers arrive with a good status but can't be read. They have to count as failures
    // that are tried again, without an alert.
    for (const char* fault : {"orx_oauth_anon body=cut", "authorize_proto body=cut", "authorize_proto body=spoiled"}) {
        server.faults().order(fault);
        EXPECT_TRUE(signIn()) << fault;
        EXPECT_EQ(alert(), "") << fault;
        restart();
    }
}

TEST_F(SignInTest, GoesOnWithItsSessionWhileNobodyCanSignIn) {
    ASSERT_TRUE(signIn());
    const std::string token = auth().sessionToken();
    for (const std::string endpoint : {"orx_oauth_anon", "authorize_proto"}) {
        SCOPED_TRACE(endpoint);
        server.faults().order(endpoint + " times=99 status=503");
        auth().beginAuth(SignIn::Proof::renewed);
        // One second leaves no room for the pauses between retries, so the session at hand must be
        // taken up again without waiting for the server to recover.
        EXPECT_TRUE(waitFor([&] { return isAuthorized(); }, 1000));
        EXPECT_EQ(auth().sessionToken(), token);
        EXPECT_TRUE(ping());
        // Takes back the rest of the 99 failures, which would otherwise meet the next pass.
        server.faults().order(endpoint);
    }
    // One that the server has forgotten is of no use.
    server.use([](server::State& state) { state.database.run("delete from session"); });
    server.faults().order("orx_oauth_anon times=4 status=503");
    // Now there is nothing to fall back on: the request has to outlast four failed sign-ins and go
    // out with a new token.
    EXPECT_TRUE(ping());
    EXPECT_NE(auth().sessionToken(), token);
}

TEST_F(SignInTest, TellsOnlyAPlayerWhoWaitsForIt) {
    for (const char* fault : {"orx_oauth_anon times=3 delay=600000", "orx_oauth_anon times=3 status=503",
                              "authorize_proto times=3 status=400"}) {
        restart();
        server.faults().order(fault);
        auth().beginAuth();
        // Three failures are enough for an alert when the player waits. The fourth try succeeds,
        // and the alert has to go without being pressed.
        ASSERT_TRUE(waitForAlert()) << fault;
        EXPECT_EQ(alert(), "Unable to Connect");
        EXPECT_TRUE(waitFor([&] { return isAuthorized(); })) << fault;
        EXPECT_EQ(alert(), "") << fault;

        server.faults().order(fault);
        auth().beginAuth(SignIn::Proof::renewed);
        // Ends at an alert as well as at a session, so that one which comes up and goes again
        // isn't missed.
        EXPECT_TRUE(waitFor([&] { return isAuthorized() || !alert().empty(); })) << fault;
        EXPECT_EQ(alert(), "") << fault;
    }
}

TEST_F(SignInTest, PlaysOnWhenNothingCanBeStored) {
    // A directory in the place of the key file keeps the store from writing its key.
    create_directory(storage / "keystore.key");
    restart();
    ASSERT_TRUE(signIn());
    const std::string account = auth().orxId();
    remove(storage / "keystore.key");
    ASSERT_TRUE(signIn());
    // The secret was held in memory all the while. The second sign-in uses it again and can now
    // store it, as the next check shows.
    EXPECT_EQ(auth().orxId(), account);
    EXPECT_EQ(KeyStore().get("anon-secret"), auth().anonymousSecret());
}

TEST_F(SignInTest, NoticesAnotherDevice) {
    ASSERT_TRUE(signIn());
    int takeovers = 0;
    context->bus()->on<PlayedElsewhere>([&] { ++takeovers; });
    // Coming back to the game makes it ask the server about its session, and the second gives the
    // answer time to arrive.
    const auto resume = [&] {
        context->bus()->tell(sorbel::GameResumed{});
        loop.advance(1000);
    };
    resume();
    EXPECT_EQ(takeovers, 0);

    // The other device has the same account.
    httplib::Client other("127.0.0.1", port);
    // The secret of this device leads to the same account. What makes the server see a takeover is
    // the different deviceId sent with the code.
    const auto signedIn = nlohmann::json::parse(
        other.Get("/rest/oauth/anonymous/brisnel/?orx-secret-token=" + auth().anonymousSecret())->body);
    const proto::AuthRequest request{.orxId = signedIn["orxId"].get<std::string>(),
                                     .accessCode = signedIn["code"].get<std::string>(),
                                     .deviceId = std::string("another")};
    EXPECT_EQ(other.Post("/rest/auth/auth", proto::write(request), "application/x-protobuf")->status, 200);
    resume();
    // The second return finds the same state and must not tell of the takeover again.
    resume();
    EXPECT_EQ(takeovers, 1);
    // Nothing but the player takes the account back.
    loop.advance(24 * 3'600'000);
    // A day is longer than any renewal or retry seen above, so none of them may have taken the
    // account back.
    EXPECT_EQ(auth().state(), AuthStates::PLAYED_ELSEWHERE);
    EXPECT_EQ(authenticated, 1);
    auth().playHere();
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
    // Unlike a renewal, taking the account back counts as a new arrival.
    EXPECT_EQ(authenticated, 2);
    resume();
    EXPECT_EQ(takeovers, 1);
}

TEST_F(SignInTest, WaitsForASaveOnItsWay) {
    ASSERT_TRUE(signIn());
    saves().isSaving = true;
    // A refused start is only put off: the dispatch below sets it going without another call to
    // beginAuth().
    EXPECT_FALSE(auth().beginAuth());
    const std::string token = auth().sessionToken();
    // Cleared before the dispatch, so that whoever hears it finds no save under way.
    saves().isSaving = false;
    saves().saveServiceIdleNotification.dispatch();
    EXPECT_TRUE(waitFor([&] { return isAuthorized() && auth().sessionToken() != token; }));
}

TEST_F(SignInTest, ReusesTheSessionWhenSigningInIsOff) {
    ASSERT_TRUE(signIn());
    const std::string token = auth().sessionToken();
    restart();
    // Set after the restart, because the services are new then. The stored token is taken at once,
    // without a turn of the loop.
    get<KillSwitchService>().orxAuthEnabled = false;
    EXPECT_TRUE(auth().beginAuth());
    EXPECT_TRUE(isAuthorized());
    EXPECT_EQ(auth().sessionToken(), token);

    // One that the server doesn't know is of no use.
    server.faults().order("session times=9 status=401");
    // The refusals end only when a new session is given, so the game must sign in although that is
    // switched off.
    context->bus()->once<SessionGiven>([&] { server.faults().order("session"); });
    get<Server>().ask(Ping{});
    EXPECT_TRUE(waitFor([&] { return isAuthorized() && auth().sessionToken() != token; }));
    EXPECT_TRUE(ping());
}

TEST_F(SignInTest, PrefersTheAccountThatThePlayerChose) {
    const auto google = std::make_shared<FakeEndpoint>("google", context->bus());
    const auto facebook = std::make_shared<FakeEndpoint>("facebook", context->bus());
    get<LoginModel>().addEndpoint(LoginEndpointType::GOOGLE, google);
    get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, facebook);
    // The same object serves as login endpoint and as games service, so both sides see one state
    // and one count of refreshes.
    context->injector()->mapValue<IGoogleGamesService>(google);
    get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(LoginEndpointType::GOOGLE, true);

    ASSERT_TRUE(signIn());
    // Only Google's flag is set, so Facebook is left alone although its endpoint is there.
    EXPECT_FALSE(facebook->isLoggedIn());
    const std::string account = auth().orxId();

    // The token is renewed once for each sign-in, before a refresh or after a failure.
    EXPECT_EQ(google->refreshed, 0);
    server.faults().order("orx_oauth_google status=500");
    ASSERT_TRUE(signIn());
    EXPECT_EQ(google->refreshed, 1);
    auth().beginAuth(SignIn::Proof::renewed);
    // Checked before the loop runs again: a renewal refreshes the token first, not only after a
    // failure.
    EXPECT_EQ(google->refreshed, 2);
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
    EXPECT_NE(auth().orxId(), "");

    // When that doesn't help either, the player has to sign in there again: but not because of a server in trouble.
    bool isAsked = false;
    context->bus()->on([&](const RepeatLogin& login) { isAsked = login.endpoint == LoginEndpointType::GOOGLE; });
    server.faults().order("orx_oauth_google times=4 status=503");
    auth().beginAuth(SignIn::Proof::renewed);
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
    EXPECT_FALSE(isAsked);
    // A games service that doesn't answer keeps nobody from a session, either, and can't tell of a new sign-in.
    google->isSilent = true;
    // Just one refusal, so the next try succeeds even with the old token. Without an answer from
    // the games service, the 401 is no proof that the player must sign in again.
    server.faults().order("orx_oauth_google status=401");
    auth().beginAuth(SignIn::Proof::renewed);
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }, 60'000));
    EXPECT_FALSE(isAsked);
    google->isSilent = false;
    // Now the service answers and its fresh token is refused as well, which is what makes the game
    // ask the player.
    server.faults().order("orx_oauth_google times=9 status=401");
    auth().beginAuth(SignIn::Proof::renewed);
    EXPECT_TRUE(waitFor([&] { return isAsked; }));
    EXPECT_EQ(auth().state(), AuthStates::UNAUTH);
}

/// Who is signed in on the device can change outside the game.
TEST_F(SignInTest, AsksBeforeSomebodyElsesGameComes) {
    for (const auto& [type, name] :
         {std::pair(LoginEndpointType::GOOGLE, "google"), {LoginEndpointType::FACEBOOK, "facebook"}}) {
        SCOPED_TRACE(name);
        std::shared_ptr<FakeEndpoint> network;
        // The restart drops the endpoint, so a new one is added each time, with its person set
        // before the game can ask for it.
        const auto restartAs = [&](const char* person) {
            restart();
            network = std::make_shared<FakeEndpoint>(name, context->bus());
            network->person = person;
            context->injector()->mapValue<IGoogleGamesService>(network);
            get<LoginModel>().addEndpoint(type, network);
        };
        restartAs("player");
        get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(type, true);
        // Games of before didn't keep whose account that is.
        KeyStore().remove("auth-external-people");
        // This sign-in meets an enabled network without a stored person and has to note who it is.
        // Otherwise the next start couldn't tell "robin" from "player".
        restartAs("player");
        ASSERT_TRUE(signIn());
        const std::string account = auth().orxId();

        restartAs("robin");
        bool isAsked = false;
        context->bus()->on<LoginMissing>([&] { isAsked = true; });
        auth().beginAuth();
        loop.advance(5000);
        EXPECT_TRUE(isAsked);
        EXPECT_FALSE(isAuthorized());
        server.use([&](server::State& state) {
            EXPECT_FALSE(state.accounts.accountOf({name, "robin"})) << "Nobody has chosen to begin there";
        });
        // No restart is needed: the next sign-in asks the network again and finds the person it
        // knows.
        network->person = "player";
        ASSERT_TRUE(signIn());
        EXPECT_EQ(auth().orxId(), account);
    }
}

/// As when the player has waited long enough for the other one.
TEST_F(SignInTest, KeepsTheAccountWhoseSuccessorDoesNotCome) {
    ASSERT_TRUE(signIn());
    const std::string account = auth().orxId();
    server.faults().order("orx_oauth_anon delay=600000");
    auth().changeAccount(AuthService::OnRefusal::tell);
    loop.advance(30'000);
    // The next sign-in would meet a 503, so the way back to the old account can't depend on its
    // first try.
    server.faults().order("orx_oauth_anon status=503");
    auth().keepAccount();
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
    EXPECT_EQ(auth().orxId(), account);
}

TEST_F(SignInTest, KnowsTheDeviceByItsLastIdentityUntilItGetsANewOne) {
    int identities = 0;
    const auto identify = [&] {
        // Added again on each call, as the handler doesn't outlive a restart. If it did, the last
        // event would count twice and identities would be 3.
        context->bus()->on<TessikIdentitySet>([&] { ++identities; });
        context->bus()->tell(ServersFound{});
        loop.advance(10'000);
    };
    server.faults().order("tessikId times=3 status=500");
    identify();
    EXPECT_EQ(identities, 0);
    context->commandMap()->execute<CheckForTessikIdCommand>();
    ASSERT_TRUE(waitFor([&] { return identities == 1; }));
    const std::string user = get<TessikIdentity>().tessikUserId();

    restart();
    EXPECT_FALSE(get<TessikIdentity>().isSet());
    server.faults().order("tessikId times=3 body=spoiled");
    identify();
    // The server gives nothing readable this time, so the event and the user id come from what was
    // stored before the restart.
    EXPECT_EQ(identities, 2);
    EXPECT_EQ(get<TessikIdentity>().tessikUserId(), user);
}

TEST_F(SignInTest, TellsOnlyWhatTheDeviceMayBeKnownBy) {
    /// A phone that tells everything.
    class Phone : public platform::Described<Phone, platform::Extension> {
    public:
        Phone() {
            // Each function answers with its own name, so a value in the request shows where it
            // came from.
            for (const char* name : {"getManufacturer", "getModel", "getMacAddress", "getImei", "getMeid"})
                add(name, 0, [name](auto) { return name; });
        }
    };
    constexpr const char* extension = "com.ombrix.sorbel.ane.SorbelExtension";
    platform::Extension::provide(extension, "", [] { return platform::create<Phone>(); });
    struct Case {
        platform::Device::Profile profile;
        const char* system;
        const char* names;
    };
    using Profile = platform::Device::Profile;
    // The extension offers everything to all five devices, so what is missing from names was held
    // back by the game. Between iOS 6.1 and 7.0 macHash gives way to idfv.
    for (const Case& expected : {Case{Profile::desktop, "Linux", "androidId "},
                                 {Profile::emulator, "Linux", "androidId "},
                                 {Profile::android, "Linux 3.0", "androidId imei macHash meid "},
                                 {Profile::ios, "iPhone OS 6.1", "macHash "},
                                 {Profile::ios, "iPhone OS 7.0", "idfv "}}) {
        platform::Device::current() = platform::Device::of(expected.profile);
        platform::Device::current().operatingSystem = expected.system;
        sorbel::BuildGlobalProperties::setup(false, false);
        restart();
        std::string names;
        onAsked("tessikId", [&](const platform::Record& values) {
            // Fixes the order in names: the expected texts follow it, with a space after each
            // name.
            for (const char* name : {"androidId", "idfv", "imei", "macHash", "meid"})
                names += values.has(name) ? std::string(name) + " " : "";
            // The address must never be sent as the phone tells it.
            EXPECT_NE(values.get("macHash"), platform::Value("getMacAddress"));
        });
        context->commandMap()->execute<CheckForTessikIdCommand>();
        EXPECT_EQ(names, expected.names) << expected.system;
    }
    platform::Extension::withdraw(extension, "");
    // The device and the build properties are global, so they are put back for the tests that
    // follow.
    platform::Device::current() = platform::Device::of(Profile::desktop);
    sorbel::BuildGlobalProperties::setup(false, false);
}
