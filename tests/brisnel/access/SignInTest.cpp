#include "brisnel/access/AccessFixture.h"
#include "brisnel/access/FakeEndpoint.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/login/LoginEvents.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

#include <httplib.h>
#include <nlohmann/json.hpp>

using namespace brisnel;
using platform::KeyStore;
using testing::Contains;
using testing::ElementsAre;

namespace {

class SignInTest : public AccessFixture {
protected:
    /// The milliseconds between the requests of that type until the session is there.
    std::vector<double> delaysOf(const char* type) {
        std::vector<double> times;
        context->bus()->addEventListener(type, [&] { times.push_back(clock.sinceStart()); });
        EXPECT_TRUE(signIn());
        for (std::size_t last = times.size() - 1; last > 0; --last)
            times[last] -= times[last - 1];
        times.erase(times.begin());
        return times;
    }
};

} // namespace

TEST_F(SignInTest, ComesBackToTheSameAccount) {
    bool wasPending = false;
    context->bus()->addEventListener(RestEvents::AUTHORIZE_SUCCESS,
                                     [&] { wasPending = auth().isAuthenticationPending(); });
    ASSERT_TRUE(signIn());
    EXPECT_TRUE(wasPending);
    EXPECT_EQ(authenticated, 1);
    EXPECT_THAT(analytics().names, ElementsAre("session_start", "appstart_afterinstall"));
    EXPECT_EQ(KeyStore().get("auth-external-login"),
              R"({"amazon":false,"apple":false,"facebook":false,"google":false})");
    const std::string account = auth().orxId();
    const std::string token = auth().sessionToken();
    ASSERT_FALSE(account.empty());

    restart();
    EXPECT_EQ(auth().orxId(), "");
    EXPECT_EQ(auth().sessionToken(), token);
    ASSERT_TRUE(signIn());
    EXPECT_EQ(auth().orxId(), account);
    EXPECT_NE(auth().sessionToken(), token);
    EXPECT_THAT(analytics().names, ElementsAre("session_start"));
}

TEST_F(SignInTest, RenewsTheSessionInTime) {
    server.sessionHours = 24;
    ASSERT_TRUE(signIn());
    const std::string first = auth().sessionToken();
    loop.advance(64'700'000);
    EXPECT_EQ(auth().sessionToken(), first);
    loop.advance(200'000);
    EXPECT_NE(auth().sessionToken(), first);
    EXPECT_EQ(authenticated, 1);

    // However many sessions there were, a pause sends what waits once.
    context->bus()->tell(sorbel::GamePaused{});
    EXPECT_EQ(saves().commits, 1);
    EXPECT_EQ(analytics().flushes, 1);
}

TEST_F(SignInTest, TakesASessionWithoutAnEndForAShortOne) {
    server.sessionHours = 0;
    ASSERT_TRUE(signIn());
    const std::string first = auth().sessionToken();
    loop.advance(5'300'000);
    EXPECT_EQ(auth().sessionToken(), first);
    loop.advance(200'000);
    EXPECT_NE(auth().sessionToken(), first);
}

TEST_F(SignInTest, TriesAgainLaterAndLater) {
    server.faults().order("orx_oauth_anon times=3 status=500");
    EXPECT_THAT(delaysOf(Request::ORX_OAUTH),
                ElementsAre(testing::Lt(100), testing::DoubleNear(4000, 100), testing::DoubleNear(6000, 100)));
}

TEST_F(SignInTest, AsksLessOftenForSessionsThatAreRefusedAtOnce) {
    server.sessionHours = 0;
    int signIns = 0;
    context->bus()->addEventListener(Request::ORX_OAUTH, [&] { ++signIns; });
    ASSERT_TRUE(signIn());
    dispatch(Request(Request::SESSION));
    loop.advance(60'000);
    // At once, and then after 4, 6, 8 seconds and so on.
    EXPECT_EQ(signIns, 8);
    server.sessionHours = 24;
    bool isValid = false;
    context->bus()->addEventListener(RestEvents::SESSION_VALIDATION_SUCCESS, [&] { isValid = true; });
    EXPECT_TRUE(waitFor([&] { return isValid; }));
}

TEST_F(SignInTest, RecoversFromAnswersThatAreNoSignIn) {
    for (const char* fault : {"orx_oauth_anon body=cut", "authorize_proto body=cut", "authorize_proto body=spoiled"}) {
        server.faults().order(fault);
        EXPECT_TRUE(signIn()) << fault;
        EXPECT_EQ(alert(), "") << fault;
        restart();
    }
}

TEST_F(SignInTest, WaitsForThePlayerWithoutAnAnswer) {
    server.faults().order("orx_oauth_anon delay=600000");
    auth().beginAuth();
    ASSERT_TRUE(waitForAlert());
    EXPECT_EQ(alert(), "Unable to Connect");
    EXPECT_EQ(auth().state(), AuthStates::REQUESTING_ANON_AUTH);
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
}

TEST_F(SignInTest, AsksThePlayerWhenTheGameServerRefusesTheCode) {
    server.faults().order("authorize_proto status=400");
    auth().beginAuth();
    loop.advance(60'000);
    EXPECT_EQ(auth().state(), AuthStates::UNAUTH);
    EXPECT_EQ(alert(), "Unable to Connect");
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));

    // But a code can also get too old while the player is asked to try again.
    server.faults().order("authorize_proto delay=600000");
    auth().beginAuth();
    ASSERT_TRUE(waitForAlert());
    server.faults().order("authorize_proto status=400");
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
}

TEST_F(SignInTest, KeepsTheSecretWhenAnAnswerLacksIt) {
    ASSERT_TRUE(signIn());
    const std::string secret = auth().anonymousSecret();
    auth().beginAuth();
    auth().onAuthFlowSuccessHandler({{"orxId", auth().orxId()}, {"code", "c"}});
    EXPECT_EQ(auth().anonymousSecret(), secret);
}

TEST_F(SignInTest, PlaysOnWhenNothingCanBeStored) {
    create_directory(storage / "keystore.key");
    restart();
    ASSERT_TRUE(signIn());
    const std::string account = auth().orxId();
    remove(storage / "keystore.key");
    ASSERT_TRUE(signIn());
    EXPECT_EQ(auth().orxId(), account);
    EXPECT_EQ(KeyStore().get("anon-secret"), auth().anonymousSecret());
}

TEST_F(SignInTest, ReplaysARefusedRequestBeforeThoseThatWait) {
    ASSERT_TRUE(signIn());
    std::string sent;
    context->bus()->addOnce(Request::ORX_OAUTH, [&] {
        dispatch(Request(Request::SESSION));
        context->bus()->addEventListener(Request::GET_PLAYER, [&] { sent += "refused "; });
        context->bus()->addEventListener(RestEvents::SESSION_VALIDATION, [&] { sent += "waiting "; });
    });
    context->commandMap()->map<GameServerCommand, Request>(Request::GET_PLAYER);
    server.faults().order("get_player_proto status=401");
    dispatch(Request(Request::GET_PLAYER, platform::record({{"player_fields", ""}})));
    loop.advance(1000);
    EXPECT_EQ(sent, "refused waiting ");
}

TEST_F(SignInTest, SendsWhatWaitedForTheFirstSession) {
    bool isAnswered = false;
    dispatch(Request(Request::SESSION, platform::record(), [&](const sorbel::RestAnswer&) { isAnswered = true; }));
    loop.advance(1000);
    EXPECT_FALSE(isAnswered);
    ASSERT_TRUE(signIn());
    EXPECT_TRUE(waitFor([&] { return isAnswered; }));
}

TEST_F(SignInTest, NoticesAnotherDevice) {
    ASSERT_TRUE(signIn());
    const auto resume = [&] {
        context->bus()->tell(sorbel::GameResumed{});
        loop.advance(1000);
    };
    resume();
    EXPECT_TRUE(dialogs.empty());

    // The other device has the same account.
    httplib::Client other("127.0.0.1", port);
    const auto signedIn = nlohmann::json::parse(
        other.Get("/rest/oauth/anonymous/brisnel/?orx-secret-token=" + auth().anonymousSecret())->body);
    const proto::AuthRequest request{.orxId = signedIn["orxId"].get<std::string>(),
                                     .accessCode = signedIn["code"].get<std::string>(),
                                     .deviceId = std::string("another")};
    EXPECT_EQ(other.Post("/rest/auth/auth", proto::write(request), "application/x-protobuf")->status, 200);
    for (std::size_t warnings = 1; warnings <= 2; ++warnings) {
        resume();
        resume();
        ASSERT_EQ(dialogs.size(), warnings);
        EXPECT_EQ(dialogs.back().title, "multiple_session_title");
        dialogs.back().buttonHandler();
    }
}

TEST_F(SignInTest, WaitsForASaveOnItsWay) {
    ASSERT_TRUE(signIn());
    saves().isSaving = true;
    EXPECT_FALSE(auth().beginAuth());
    bool hasFailed = false;
    auth().reauthenticate([] {}, [&] { hasFailed = true; });
    saves().isSaving = false;
    saves().saveServiceIdleNotification.dispatch();
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
    EXPECT_FALSE(hasFailed);
}

TEST_F(SignInTest, ReusesTheSessionWhenSigningInIsOff) {
    ASSERT_TRUE(signIn());
    const std::string token = auth().sessionToken();
    restart();
    get<KillSwitchService>().orxAuthEnabled = false;
    EXPECT_TRUE(auth().beginAuth());
    EXPECT_TRUE(isAuthorized());
    EXPECT_EQ(auth().sessionToken(), token);

    // One that the server doesn't know is of no use.
    int requests = 0;
    context->bus()->addEventListener(Request::SESSION, [&] { ++requests; });
    bool isAnswered = false;
    server.faults().order("session times=9 status=401");
    context->bus()->addOnce(RestEvents::AUTHORIZE_SUCCESS, [&] { server.faults().order("session"); });
    dispatch(Request(Request::SESSION, platform::record(), [&](const sorbel::RestAnswer&) { isAnswered = true; }));
    EXPECT_TRUE(waitFor([&] { return isAnswered; }));
    EXPECT_EQ(requests, 2);
    EXPECT_NE(auth().sessionToken(), token);
}

TEST_F(SignInTest, PrefersTheAccountThatThePlayerChose) {
    const auto google = std::make_shared<FakeEndpoint>("google", context->bus());
    const auto facebook = std::make_shared<FakeEndpoint>("facebook", context->bus());
    get<LoginModel>().addEndpoint(LoginEndpointType::GOOGLE, google);
    get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, facebook);
    context->injector()->mapValue<IGoogleGamesService>(google);
    get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(LoginEndpointType::GOOGLE, true);

    ASSERT_TRUE(signIn());
    EXPECT_FALSE(facebook->isLoggedIn());
    const std::string account = auth().orxId();

    // The token is renewed once for each sign-in, before a refresh or after a failure.
    EXPECT_EQ(google->refreshed, 0);
    server.faults().order("orx_oauth_google status=500");
    ASSERT_TRUE(signIn());
    EXPECT_EQ(google->refreshed, 1);
    auth().beginAuth(true);
    EXPECT_EQ(google->refreshed, 2);
    EXPECT_TRUE(waitFor([&] { return isAuthorized(); }));
    EXPECT_NE(auth().orxId(), "");

    // When that doesn't help either, the player has to sign in there again.
    bool isAsked = false;
    context->bus()->on([&](const RepeatLogin& event) { isAsked = event.endpoint == LoginEndpointType::GOOGLE; });
    server.faults().order("orx_oauth_google times=9 status=500");
    auth().beginAuth(true);
    EXPECT_TRUE(waitFor([&] { return isAsked; }));
    EXPECT_EQ(auth().state(), AuthStates::UNAUTH);
}

TEST_F(SignInTest, KnowsTheDeviceByItsLastIdentityUntilItGetsANewOne) {
    int identities = 0;
    const auto identify = [&] {
        context->bus()->on<TessikIdentitySet>([&] { ++identities; });
        dispatch(sorbel::TarnelDataEvent(RestEvents::REST_CONFIG_LOADED));
        loop.advance(10'000);
    };
    server.faults().order("tessikId times=3 status=500");
    identify();
    EXPECT_EQ(identities, 0);
    dispatch(Request(Request::GET_TESSIK_ID));
    ASSERT_TRUE(waitFor([&] { return identities == 1; }));
    const std::string user = get<TessikIdentity>().tessikUserId();

    restart();
    EXPECT_FALSE(get<TessikIdentity>().isSet());
    server.faults().order("tessikId times=3 body=spoiled");
    identify();
    EXPECT_EQ(identities, 2);
    EXPECT_EQ(get<TessikIdentity>().tessikUserId(), user);
}

TEST_F(SignInTest, TellsOnlyWhatTheDeviceMayBeKnownBy) {
    /// A phone that tells everything.
    class Phone : public platform::Described<Phone, platform::Extension> {
    public:
        Phone() {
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
    for (const Case& expected : {Case{Profile::desktop, "Linux", "androidId "},
                                 {Profile::emulator, "Linux", "androidId "},
                                 {Profile::android, "Linux 3.0", "androidId imei macHash meid "},
                                 {Profile::ios, "iPhone OS 6.1", "macHash "},
                                 {Profile::ios, "iPhone OS 7.0", "idfv "}}) {
        platform::Device::current() = platform::Device::of(expected.profile);
        platform::Device::current().operatingSystem = expected.system;
        sorbel::BuildGlobalProperties::setup(false, false);
        restart();
        const auto data = platform::record();
        dispatch(Request(Request::GET_TESSIK_ID, data));
        std::string names;
        for (const char* name : {"androidId", "idfv", "imei", "macHash", "meid"})
            names += data->has(name) ? std::string(name) + " " : "";
        EXPECT_EQ(names, expected.names) << expected.system;
        EXPECT_NE(data->get("macHash"), platform::Value("getMacAddress"));
    }
    platform::Extension::withdraw(extension, "");
    platform::Device::current() = platform::Device::of(Profile::desktop);
    sorbel::BuildGlobalProperties::setup(false, false);
}
