/*
 * Drives the Facebook login endpoint and the commands behind it through a scripted extension. A
 * test calls the endpoint or puts an event on the bus, the extension writes down the request it
 * gets, and the test then sends the network's reply as a status event. What the game announces in
 * return collects in the fixture's told list. Replies are matched by the text of the request, so
 * they have to repeat it exactly. The signed-in flag of the extension and its status events are
 * separate, and a test has to move both.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/facebook/SpreelFacebookService.h"
#include "brisnel/login/LoginEvents.h"

#include <gmock/gmock.h>

using namespace brisnel;
using nlohmann::json;
using platform::bound;
using platform::Value;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A network that answers when the test says so, and notes what it is asked.
class ScriptedFacebook : public platform::Described<ScriptedFacebook, platform::Extension> {
public:
    ScriptedFacebook() {
        add("IsSupported", 0, [](auto) { return Value(true); });
        add("IsAuthenticated", 0, [this](auto) { return Value(isSignedIn); });
        add("GetAccessToken", 0, [](auto) { return Value("token"); });
        for (const char* name : {"Init", "Authenticate", "LogOut"})
            add(name, 1, [this, name](std::span<const Value> arguments) {
                // A sign-out passes an empty text, so it is noted as "LogOut " with a trailing
                // space, and the expectations have to keep that space.
                asked.push_back(name + (" " + arguments[0].text()));
                return Value();
            });
        add("Request", 5, [this](std::span<const Value> of) {
            // The last argument is the tag under which the reply comes back. The one before it
            // names a permission to ask for first, and is noted only if there is one: "POST
            // /me/scores?score=12 for publish_actions".
            asked.push_back(of[4].text() + (of[3].text().empty() ? "" : " for " + of[3].text()));
            return Value();
        });
        add("FeedDialog", 7, [this](std::span<const Value> of) {
            asked.push_back("post " + of[0].text());
            return Value();
        });
    }

    // Without details the level is still an empty JSON object, "{}", and not an empty text.
    void tell(const char* code, const json& level = json::object()) { status.dispatch(code, level.dump()); }
    void answer(const std::string& request, const json& data) {
        tell("REQUEST_ANSWERED", {{"tag", request}, {"data", data}});
    }
    void refuse(const std::string& request, const char* type) {
        tell("REQUEST_FAILED", {{"tag", request}, {"type", type}, {"message", "no"}});
    }
    // Empties the list as it hands it over, so the next expectation sees just what was asked
    // since.
    std::vector<std::string> take() { return std::exchange(asked, {}); }

    std::vector<std::string> asked;
    // Read anew at each IsAuthenticated call. Sending LOGGED_IN or LOGGED_OUT doesn't change it.
    bool isSignedIn = false;
};

class FacebookTest : public FeatureFixture {
protected:
    FacebookTest() {
        injector().mapSingleton<BuildConfigModel>();
        // Both values show up in the requests: the id in "Init 7" and "GET /7/scores", the
        // permissions in "Authenticate email,user_friends", where publish_stream is left out.
        get<BuildConfigModel>().init(
            {{"facebook.app.id", "7"}, {"facebook.app.permissions", "email,publish_stream,user_friends"}});
        platform::Extension::provide(id, "", [this] { return network; });
        setUp<FacebookSetupCommand>();
        for (const char* type : {FacebookLoggedIn::TYPE, FacebookLogInFailed::TYPE, FacebookLoggedOut::TYPE,
                                 RepeatLogin::TYPE, FacebookPlayerFailed::TYPE, FacebookScoresFailed::TYPE})
            bus().addEventListener(type, [this, type] {
                const std::string_view name = type;
                // Keeps what follows the first underscore. A name without one stays whole, since
                // npos + 1 wraps around to 0.
                told.emplace_back(name.substr(name.find('_') + 1));
            });
        // Player events carry an id worth checking, so they are told with it, as in
        // "GetPlayerDataSucceeded robin".
        note(&FacebookPlayer::id);
        facebook = get<LoginModel>().endpoint(LoginEndpointType::FACEBOOK);
        facebook->init();
    }
    // The registered provider captures this fixture, so it has to go before the fixture does.
    ~FacebookTest() override { platform::Extension::withdraw(id, ""); }

    // Plays a whole sign-in, in the order the endpoint needs: who it is, then what is permitted.
    // Only email is granted, so a later score still has to ask for publish_actions. Both lists are
    // emptied at the end, and a test starts from a quiet state.
    void signIn(const char* person) {
        facebook->logIn();
        network->isSignedIn = true;
        network->tell("LOGGED_IN");
        network->answer("GET me?fields=id", {{"id", person}});
        network->answer("GET me/permissions", {{"data", {{{"email", 1}}}}});
        network->take();
        told.clear();
    }
    void signOut() {
        facebook->logOut();
        // Changed before the event goes out, so that whoever asks while handling it gets the new
        // state.
        network->isSignedIn = false;
        network->tell("LOGGED_OUT");
    }
    template <class Content>
    void ask(Content content = {}) {
        bus().tell(std::move(content));
    }
    std::vector<std::string> takeTold() { return std::exchange(told, {}); }

    static constexpr const char* id = "com.ombrix.facebook";
    const std::shared_ptr<ScriptedFacebook> network = platform::create<ScriptedFacebook>();
    std::shared_ptr<ILoginEndpoint> facebook;
};

} // namespace

TEST_F(FacebookTest, ASignInSucceedsWhenItIsKnownWhoThatIs) {
    facebook->logIn();
    // A second call while the first is under way adds no request: one Authenticate is noted, not
    // two.
    facebook->logIn();
    EXPECT_THAT(network->take(), ElementsAre("Init 7", "Authenticate email,user_friends"));
    network->isSignedIn = true;
    network->tell("LOGGED_IN");
    network->answer("GET me?fields=id", {{"id", "robin"}});
    // Knowing the id isn't enough yet: success is told once the question for permissions has
    // ended, even if it ends in a refusal.
    EXPECT_THAT(told, IsEmpty());
    // The player can be asked for permissions again.
    network->refuse("GET me/permissions", "Timeout");
    EXPECT_THAT(takeTold(), ElementsAre("FacebookOpenSessionSuccess"));
    EXPECT_EQ(facebook->accountId(), "robin");
}

TEST_F(FacebookTest, EachSignInThatComesToNothingIsTold) {
    const std::vector<std::function<void()>> ends = {
        [this] { network->tell("LOG_IN_CANCELLED"); },
        [this] { network->tell("LOG_IN_FAILED", {{"message", "no connection"}}); },
        [this] {
            network->tell("LOGGED_IN");
            // The network has let the player in here, but without an id the sign-in still counts
            // as failed.
            network->refuse("GET me?fields=id", "OAuthException");
        },
    };
    for (const auto& end : ends) {
        facebook->logIn();
        end();
        EXPECT_THAT(takeTold(), ElementsAre("FacebookOpenSessionFail"));
    }
}

/// The start waits for that, since somebody else may have signed in meanwhile: but not for a network that is down.
TEST_F(FacebookTest, WhoIsStillSignedInIsAskedForUntilItIsKnown) {
    int starts = 0, signIns = 0;
    bus().on<FacebookInitialized>([&] { ++starts; });
    bus().on<BeginAuth>([&] { ++signIns; });
    network->isSignedIn = true;
    facebook->init();
    EXPECT_EQ(starts, 0);
    // A timeout lets the game start, but settles nothing about the player, so neither success nor
    // failure is told.
    network->refuse("GET me?fields=id", "Timeout");
    EXPECT_THAT(told, IsEmpty());
    EXPECT_EQ(starts, 1);
    // Leaves time for the question to be put again before it is answered.
    advance(5000);
    network->answer("GET me?fields=id", {{"id", "robin"}});
    network->answer("GET me/permissions", {{"data", json::array()}});
    EXPECT_THAT(told, ElementsAre("FacebookOpenSessionSuccess"));
    EXPECT_EQ(facebook->accountId(), "robin");
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(signIns, 1) << "Nobody knew who it was when the session began";
}

/// The network has one session, and may end whichever is there.
TEST_F(FacebookTest, ASignInWaitsForTheEndOfASignOut) {
    signIn("robin");
    facebook->logOut();
    // The endpoint counts as signed out from the call on, though the extension's flag still says
    // otherwise.
    EXPECT_FALSE(facebook->isLoggedIn());
    facebook->logIn();
    EXPECT_THAT(network->take(), ElementsAre("LogOut "));
    network->isSignedIn = false;
    network->tell("LOGGED_OUT");
    EXPECT_THAT(network->take(), ElementsAre("Authenticate email,user_friends"));
}

TEST_F(FacebookTest, ASignInWaitsForNoSignOutThatIsNeverConfirmed) {
    signIn("robin");
    facebook->logOut();
    // After this time the sign-out is taken as done without LOGGED_OUT. The extension's flag is
    // still true, so the endpoint can't be going by that alone.
    advance(longestLogoutMs);
    EXPECT_FALSE(facebook->isLoggedIn());
    EXPECT_EQ(facebook->accountId(), "");
    network->take();
    facebook->logIn();
    EXPECT_THAT(network->take(), ElementsAre("Authenticate email,user_friends"));
    network->tell("LOGGED_IN");
    network->answer("GET me?fields=id", {{"id", "kim"}});
    network->answer("GET me/permissions", {{"data", json::array()}});
    takeTold();
    // It comes late after all.
    network->tell("LOGGED_OUT");
    EXPECT_THAT(told, IsEmpty());
    EXPECT_TRUE(facebook->isLoggedIn());
}

/// Whoever gives up while it isn't known yet who has signed in.
TEST_F(FacebookTest, WhoHasGivenUpIsNotAskedAgain) {
    facebook->logIn();
    network->isSignedIn = true;
    network->tell("LOGGED_IN");
    signOut();
    // The id request was never answered, and the list ends with the sign-out: the question isn't
    // repeated after it.
    EXPECT_THAT(network->take(),
                ElementsAre("Init 7", "Authenticate email,user_friends", "GET me?fields=id", "LogOut "));
}

TEST_F(FacebookTest, ASignOutAlwaysEnds) {
    // Nobody is signed in and the network sends nothing, yet the end is announced at once.
    facebook->logOut();
    EXPECT_THAT(takeTold(), ElementsAre("FacebookCloseSessionSuccess"));
}

TEST_F(FacebookTest, TheNextPlayerGetsNothingOfTheFormer) {
    signIn("robin");
    ask<GetFacebookPlayer>();
    network->answer("GET me", {{"id", "robin"}});
    ask<GetFacebookPlayer>();
    // Two questions, one request: the second is answered from what the first brought.
    EXPECT_THAT(network->take(), ElementsAre("GET me"));
    ask<GetFacebookScores>();
    EXPECT_THAT(takeTold(), ElementsAre("GetPlayerDataSucceeded robin", "GetPlayerDataSucceeded robin"));

    signOut();
    // The scores were still outstanding. They fail before the sign-out is announced, so nobody is
    // left waiting for them.
    EXPECT_THAT(takeTold(), ElementsAre("FacebookGetScoresFailed", "FacebookCloseSessionSuccess"));
    EXPECT_EQ(facebook->accountId(), "");
    signIn("kim");
    ask<GetFacebookPlayer>();
    EXPECT_THAT(network->take(), ElementsAre("GET me"));
    network->answer("GET me", {{"id", "kim"}});
    EXPECT_THAT(told, ElementsAre("GetPlayerDataSucceeded kim"));
}

TEST_F(FacebookTest, AnExpiredSessionAsksForAnother) {
    signIn("robin");
    ask<GetFacebookPlayer>();
    network->refuse("GET me", "OAuthException");
    ask<GetFacebookPlayer>();
    network->refuse("GET me", "Timeout");
    // Only the OAuthException leads to REAUTHORIZE. Whoever asked hears of a failure in both
    // cases, the timeout included.
    EXPECT_THAT(told, ElementsAre("REAUTHORIZE", "GetPlayerDataFailed", "GetPlayerDataFailed"));
}

TEST_F(FacebookTest, ListsAreReadToTheirEnd) {
    const auto scores = [](int count) {
        json data = json::array();
        for (int index = 0; index < count; ++index)
            data.push_back({{"score", index}});
        return data;
    };
    std::vector<std::size_t> lengths;
    // Notes one length per event, so a single 75 shows that the pages came together and not one by
    // one.
    bus().on([&](const FacebookScores& event) { lengths.push_back(event.entries.size()); });
    const std::string request = "GET /7/scores?fields=score%2Cuser";
    signIn("robin");
    ask<GetFacebookScores>();
    network->answer(request, {{"data", scores(25)}, {"paging", {{"next", "https://x/?limit=25&offset=25"}}}});
    // The next page is asked for by the link's parameters, added to those already there and sorted
    // by name. The link after this one brings __after_id, which goes out as after_id and so comes
    // first, while offset=25 stays from before.
    network->answer(request + "&limit=25&offset=25",
                    {{"data", scores(25)}, {"paging", {{"next", "https://x/?limit=25&__after_id=a%3D%3D"}}}});
    // A link that leads back here ends the list, too.
    network->answer("GET /7/scores?after_id=a%3D%3D&fields=score%2Cuser&limit=25&offset=25",
                    {{"data", scores(25)}, {"paging", {{"next", "https://x/?limit=25&__after_id=a%3D%3D"}}}});
    // Three pages of 25. The third links to the very request that fetched it, and reading on would
    // never end.
    EXPECT_THAT(lengths, ElementsAre(75u));
}

TEST_F(FacebookTest, APermissionIsAskedForOnce) {
    signIn("robin");
    link(LoginEndpointType::FACEBOOK);
    const std::string request = "POST /me/scores?score=";
    ask(SetFacebookScore{12});
    network->answer(request + "12", {{"success", true}});
    ask(SetFacebookScore{13});
    // The first score brings the question for the permission along. Once that has succeeded, 13
    // goes out without it.
    EXPECT_THAT(network->take(), ElementsAre(request + "12 for publish_actions", request + "13"));
}

/// It may tell friends what the player has reached: a no lasts, and is nobody else's.
TEST_F(FacebookTest, WhatThePlayerHasRefusedIsNotAskedAgain) {
    signIn("robin");
    link(LoginEndpointType::FACEBOOK);
    const std::string request = "POST /me/scores?score=";
    ask(SetFacebookScore{12});
    network->refuse(request + "12", "PermissionDenied");
    ask(SetFacebookScore{13});
    // Score 13 isn't sent at all, not even without the question.
    EXPECT_THAT(network->take(), ElementsAre(request + "12 for publish_actions"));

    // The two take turns on one phone.
    signOut();
    signIn("kim");
    link(LoginEndpointType::FACEBOOK);
    ask(SetFacebookScore{14});
    EXPECT_THAT(network->take(), ElementsAre(request + "14 for publish_actions"));
    signOut();
    signIn("robin");
    link(LoginEndpointType::FACEBOOK);
    ask(SetFacebookScore{15});
    // The refusal outlasted both sign-outs and kim's turn, so it is kept by account and not by
    // session.
    EXPECT_THAT(network->take(), IsEmpty());
}

TEST_F(FacebookTest, AStoryHearsOnlyItsOwnAnswer) {
    std::vector<std::string> alerts;
    bus().on([&](const ShowInGameAlert& alert) { alerts.push_back(alert.title); });
    signIn("robin");
    link(LoginEndpointType::FACEBOOK);
    const auto share = [this](const char* name) {
        ask(PostNewLevel{.onComplete = [this, name](bool wasPosted) {
            // Goes into the same list as the events, so their order can be compared.
            told.push_back(name + std::string(wasPosted ? " yes" : " no"));
        }});
    };
    share("first");
    share("second");
    // Both stories have been shared by now. An answer with the first tag reaches neither callback;
    // above all, the second story must not take it for its own.
    network->tell("DIALOG_FINISHED", {{"dialog", "feed"}, {"tag", "1"}});
    EXPECT_THAT(told, IsEmpty());
    EXPECT_THAT(alerts, IsEmpty());
    network->tell("DIALOG_FAILED", {{"dialog", "feed"}, {"tag", "2"}});
    EXPECT_THAT(told, ElementsAre("second no"));
    EXPECT_THAT(alerts, ElementsAre("facebook_failed_title"));
}

TEST_F(FacebookTest, WhoeverSharesHearsWhetherThatWasDone) {
    const auto share = [this] {
        ask(PostNewLevel{.level = 7,
                         .onComplete = [this](bool wasPosted) { told.push_back(wasPosted ? "yes" : "no"); }});
    };
    signIn("robin");
    link(LoginEndpointType::FACEBOOK);
    share();
    // An answer without a tag counts for the story that is open.
    network->tell("DIALOG_FINISHED", {{"dialog", "feed"}});
    share();
    network->tell("DIALOG_CANCELLED", {{"dialog", "feed"}});
    share();
    // Signing out ends the open story with a no, which comes ahead of the announcement that the
    // session is closed.
    signOut();
    EXPECT_THAT(told, ElementsAre("yes", "no", "no", "FacebookCloseSessionSuccess"));
}
