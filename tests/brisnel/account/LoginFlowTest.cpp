#include "brisnel/account/LoginFlow.h"

#include "brisnel/access/AccessFixture.h"
#include "brisnel/access/FakeEndpoint.h"
#include "brisnel/account/AccountLinkCommands.h"

using namespace brisnel;
using server::Accounts;

namespace {

class LoginFlowTest : public AccessFixture {
protected:
    LoginFlowTest() {
        context->commandMap()->map<GetLinkCommand, Request>(Request::GET_LINK);
        context->commandMap()->map<CreateLinkCommand, Request>(Request::CREATE_LINK);
        context->injector()->mapValue<IGoogleGamesService>(google);
        get<LoginModel>().addEndpoint(LoginEndpointType::GOOGLE, google);
        get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, facebook);
        google->isSignedIn = facebook->isSignedIn = false;
        context->bus()->addEventListener(LoginSucceeded::TYPE, [this](const sorbel::EventOf<LoginSucceeded>& event) {
            outcome = event->isNewUser ? "linked" : "known";
        });
        context->bus()->addEventListener(LoginFailed::TYPE, [this] { outcome = "failed"; });
        context->bus()->addEventListener(OfferToReplaceAccount::TYPE, [this] { outcome = "other game"; });
        context->bus()->addEventListener(BrisnelDialogEvent::IN_GAME_ALERT,
                                         [this](const BrisnelDialogEvent& alert) { outcome = alert.content.message; });
    }

    /// What becomes of a sign-in with Google.
    std::string connect() {
        outcome.clear();
        google->isSignedIn = false;
        dispatch(sorbel::EventOf(StartLogin{LoginEndpointType::GOOGLE}));
        EXPECT_TRUE(waitFor([this] { return !outcome.empty(); }));
        return outcome;
    }

    std::shared_ptr<FakeEndpoint> google = std::make_shared<FakeEndpoint>("google", context->bus());
    std::shared_ptr<FakeEndpoint> facebook = std::make_shared<FakeEndpoint>("facebook", context->bus());
    std::shared_ptr<LoginFlow> flow = platform::create<LoginFlow>();
    std::string outcome;
};

} // namespace

TEST_F(LoginFlowTest, TheLinksOnTheServerDecide) {
    ASSERT_TRUE(signIn());
    server.faults().order("get_link status=500");
    EXPECT_EQ(connect(), "failed");
    server.faults().order("create_link status=500");
    EXPECT_EQ(connect(), "failed");
    // Somebody else is quicker.
    server.faults().order("create_link status=409");
    EXPECT_EQ(connect(), "other game");

    EXPECT_EQ(connect(), "linked");
    EXPECT_EQ(connect(), "known");
    server.use([](server::State& state) { state.database.run("update link set id = 'another'"); });
    EXPECT_EQ(connect(), "login_failed_link_taken");
    EXPECT_FALSE(google->isSignedIn);

    server.use([](server::State& state) {
        state.database.run("delete from link");
        state.accounts.signIn(Accounts::External{"google", "player"});
    });
    EXPECT_EQ(connect(), "other game");
    EXPECT_TRUE(google->isSignedIn);
    facebook->isSignedIn = true;
    EXPECT_EQ(connect(), "login_failed_link_mismatch");
    EXPECT_FALSE(google->isSignedIn);
}

TEST_F(LoginFlowTest, LeavesNoTokenInFilesOrInTheLog) {
    ASSERT_TRUE(signIn());
    const std::string account = auth().orxId();
    EXPECT_EQ(connect(), "linked");
    get<AuthPersistentExternalLoginFlags>().setEndpointEnabled(LoginEndpointType::GOOGLE, true);
    ASSERT_TRUE(signIn());
    EXPECT_EQ(auth().orxId(), account);

    const auto doesNotTell = testing::Not(testing::HasSubstr(google->accessToken()));
    EXPECT_THAT(log.lines, testing::Each(doesNotTell));
    for (const auto& file : std::filesystem::recursive_directory_iterator(storage.directory())) {
        const std::string content = file.is_regular_file() ? platform::files::read(file.path()) : "";
        EXPECT_THAT(content, doesNotTell) << file.path();
    }
}
