/*
 * Tests the Google games service against a scripted extension, from the first connection to
 * achievements and quests. The service asks the extension for its state and starts loads there;
 * the test answers with status codes, and moves the clock where the service polls, retries or
 * gives up. Bus events end up in told and extension calls in asked, and tests empty both between
 * steps. Achievements and quests live in lists the extension hands out, so a test fills them
 * before it reports them as loaded.
 */
#include "brisnel/google/GoogleGamesService.h"

#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/login/LoginEvents.h"
#include "sorbel/game/GameEvents.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::record;
using platform::Value;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

/// Notes what it is asked for, and answers when the test says so.
class ScriptedGames : public platform::Described<ScriptedGames, platform::Extension> {
public:
    ScriptedGames() {
        // These take no argument and are noted by their bare name. The answer doesn't come with
        // the call, but later through answer().
        for (const char* name : {"AttemptAutoSignIn", "SignIn", "SignOut", "LoadAuthToken", "LoadAchievements",
                                 "ShowAchievements", "LoadQuests", "ShowQuests"})
            add(name, 0, [this, name](auto) {
                asked.emplace_back(name);
                return Value();
            });
        for (const char* name : {"UnlockAchievement", "RevealAchievement", "IncrementAchievement", "ClaimMilestone"})
            add(name, 2, [this, name](std::span<const Value> arguments) {
                // An argument that isn't set is written as "none", as in "RevealAchievement
                // trades-5 none".
                asked.push_back(fmt::format("{} {} {}", name, arguments[0].toText(), arguments[1].toText()));
                return Value();
            });
        // The functions from here on read the fields at the time of the call and aren't noted, so
        // polling never shows up among the requests.
        add("IsConnecting", 0, [this](auto) { return Value(isConnecting); });
        add("IsSignedIn", 0, [this](auto) { return Value(isSignedIn); });
        add("GetCurrentPlayerId", 0, [](auto) { return Value("kim"); });
        add("GetLoadedAchievements", 0, [this](auto) { return Value(achievements); });
        add("GetLoadedQuests", 0, [this](auto) { return Value(quests); });
        add("GetLastClaimedOrAcceptedQuest", 0, [this](auto) { return Value(quests); });
    }
    // The level is plain text here, not JSON: a token, a name, or a name and a number such as
    // "steps,89".
    void answer(const std::string& code, const std::string& level = "") { status.dispatch(code, level); }
    std::vector<std::string> take() { return std::exchange(asked, {}); }

    std::vector<std::string> asked;
    bool isConnecting = false;
    // Signed in and not connecting is the starting point: init() then goes straight on to the
    // token.
    bool isSignedIn = true;
    std::shared_ptr<platform::List> achievements = platform::create<platform::List>();
    std::shared_ptr<platform::List> quests = platform::create<platform::List>();
};

class GoogleGamesServiceTest : public FeatureFixture {
protected:
    GoogleGamesServiceTest() {
        injector().mapSingleton<BuildConfigModel>();
        platform::Extension::provide(id, "", [this] { return extension; });
        setUp<GoogleGamesSetupCommand>();
        service = injector().get<GoogleGamesService>();
        // The service is known to the login model as well, as the endpoint that link() refers to.
        get<LoginModel>().addEndpoint(LoginEndpointType::GOOGLE, service);
        for (const char* type :
             {GoogleInitComplete::TYPE, GoogleLoadStart::TYPE, GoogleLoadComplete::TYPE, GoogleLoggedIn::TYPE,
              GoogleLogInFailed::TYPE, GoogleLoggedOut::TYPE, GoogleTokenRefreshed::TYPE,
              GoogleTokenRefreshFailed::TYPE, StartLogout::TYPE, AchievementUnlocked::TYPE, FilterFailedQuests::TYPE,
              ApplyQuestReward::TYPE, ShowQuestAccepted::TYPE, GiveQuestReward::TYPE})
            bus().addEventListener(type, [this, type] {
                const std::string_view name = type;
                told.emplace_back(name.substr(name.find('_') + 1));
            });
        service->setup(platform::create<sorbel::SorbelGoogleGames>());
        // A hundred steps make the sums easy to follow: StepsAreSentSeveralAtATime gets there with
        // 11 and 89.
        addAchievement("steps", 2, 100);
        addAchievement("secret", 2, 1);
    }
    ~GoogleGamesServiceTest() override { platform::Extension::withdraw(id, ""); }

    void addAchievement(const char* name, int state, int totalSteps) {
        extension->achievements->values.push_back(
            record({{"achievementId", name}, {"state", state}, {"currentSteps", 0}, {"totalSteps", totalSteps}}));
    }
    void addQuest(const char* name, int state, int milestone) {
        extension->quests->values.push_back(
            record({{"questId", name},
                    {"state", state},
                    {"currentMilestone", record({{"state", milestone}, {"rewardData", "no JSON"}})}}));
    }
    // Brings the service to the point where the player and the achievements are known. Needs
    // isSignedIn to be true and isConnecting false. Quests are left unanswered, so a test that
    // wants them reports them itself.
    void signIn() {
        service->init();
        extension->answer("LOAD_AUTH_TOKEN_SUCCEEDED", "a,token");
        extension->answer("LOAD_ACHIEVEMENTS_SUCCEEDED");
        extension->take();
        told.clear();
    }
    std::vector<std::string> takeTold() { return std::exchange(told, {}); }

    static constexpr const char* id = "com.ombrix.sorbel.googlegames";
    const std::shared_ptr<ScriptedGames> extension = platform::create<ScriptedGames>();
    std::shared_ptr<GoogleGamesService> service;
};

} // namespace

TEST_F(GoogleGamesServiceTest, APlayerWhoComesBackIsSignedInBeforeTheGameStarts) {
    extension->isConnecting = true;
    service->init();
    // While the extension is still connecting nothing is told, not even that loading has begun.
    loop.advance(1500);
    EXPECT_THAT(takeTold(), IsEmpty());
    extension->isConnecting = false;
    loop.advance(1000);
    extension->answer("LOAD_AUTH_TOKEN_SUCCEEDED", "a,token");
    extension->answer("LOAD_ACHIEVEMENTS_SUCCEEDED");
    // The achievements are awaited before the login is announced, and the start is reported last.
    EXPECT_THAT(takeTold(), ElementsAre("LOAD_START", "LOAD_COMPLETE", "LOGGED_IN", "INIT_COMPLETE"));
    // The token contains a comma and must stay whole, unlike the answers that are split into name
    // and number.
    EXPECT_EQ(service->accessToken(), "a,token");
}

TEST_F(GoogleGamesServiceTest, TheStartNeverWaitsForGood) {
    {
        // A service of its own, in a block of its own, so that it is released before the fixture's
        // service starts.
        const auto failing = injector().make<GoogleGamesService>();
        failing->setup(platform::create<sorbel::SorbelGoogleGames>());
        failing->init();
        extension->answer("LOAD_AUTH_TOKEN_FAILED");
        EXPECT_THAT(takeTold(), ElementsAre("LOAD_START", "LOG_IN_FAILED", "INIT_COMPLETE"));
    }
    service->init();
    loop.advance(10'000);
    // No answer comes at all. After ten seconds the game may start, and no failed login is told,
    // as nothing has been refused.
    EXPECT_THAT(takeTold(), ElementsAre("LOAD_START", "INIT_COMPLETE"));
}

TEST_F(GoogleGamesServiceTest, ListsAreAskedForUntilTheyCome) {
    service->init();
    extension->answer("LOAD_AUTH_TOKEN_SUCCEEDED", "a,token");
    extension->answer("LOAD_ACHIEVEMENTS_FAILED");
    extension->answer("LOAD_QUESTS_FAILED");
    // A failed list holds up neither the login nor the start. Only LOAD_COMPLETE is missing, and
    // it follows when the achievements arrive.
    EXPECT_THAT(takeTold(), ElementsAre("LOAD_START", "LOGGED_IN", "INIT_COMPLETE"));
    extension->take();
    loop.advance(6000);
    EXPECT_THAT(extension->take(), UnorderedElementsAre("LoadAchievements", "LoadQuests"));
    extension->answer("LOAD_ACHIEVEMENTS_SUCCEEDED");
    extension->answer("LOAD_QUESTS_SUCCEEDED");
    // Long enough for many more retries, had the two successes not ended them.
    loop.advance(100'000);
    EXPECT_THAT(extension->take(), IsEmpty());
    EXPECT_THAT(takeTold(), ElementsAre("LOAD_COMPLETE"));
}

TEST_F(GoogleGamesServiceTest, TheGameStartsWithoutAPlayerThere) {
    extension->isSignedIn = false;
    service->init();
    // Nothing is loaded without a player, so LOAD_START is missing too.
    EXPECT_THAT(takeTold(), ElementsAre("INIT_COMPLETE"));
}

TEST_F(GoogleGamesServiceTest, EachTokenRefreshHasOneAnswer) {
    signIn();
    service->refreshAccessToken();
    extension->answer("LOAD_AUTH_TOKEN_SUCCEEDED", "new");
    service->refreshAccessToken();
    extension->answer("LOAD_AUTH_TOKEN_FAILED", "too late");
    // The same codes that end a sign-in are told as the result of a refresh here, with no second
    // LOGGED_IN or LOG_IN_FAILED. The failed refresh leaves the token of the one before in place.
    EXPECT_THAT(takeTold(), ElementsAre("REFRESH_ACCESS_TOKEN_SUCCESS", "REFRESH_ACCESS_TOKEN_FAILED"));
    EXPECT_EQ(service->accessToken(), "new");
}

TEST_F(GoogleGamesServiceTest, ALateRefusalDoesNotEndTheNextSignIn) {
    service->init();
    service->logOut();
    service->logIn();
    takeTold();
    // This refusal answers the token request made by init(), before the sign-out. The new sign-in
    // must not take it for its own and fail.
    extension->answer("LOAD_AUTH_TOKEN_FAILED");
    EXPECT_THAT(takeTold(), IsEmpty());
}

TEST_F(GoogleGamesServiceTest, StepsAreSentSeveralAtATime) {
    signIn();
    for (int step = 0; step < 10; ++step)
        service->incrementAchievement("steps", 1);
    // An achievement that isn't in the loaded list sends nothing, however many steps it is given.
    service->incrementAchievement("unknown", 50);
    EXPECT_THAT(extension->take(), IsEmpty());
    service->incrementAchievement("steps", 1);
    // Ten steps are held back; the eleventh sends them all as one request.
    EXPECT_THAT(extension->take(), ElementsAre("IncrementAchievement steps 11"));

    // Only what the service confirms counts, and only one of the answers reaches the end.
    service->incrementAchievement("steps", 89);
    extension->answer("INCREMENT_ACHIEVEMENT_SUCCEEDED", "steps,11.9");
    // The first confirmation covers the eleven steps, far from 100, so nothing is told although
    // the other 89 have been sent.
    EXPECT_THAT(takeTold(), IsEmpty());
    extension->answer("INCREMENT_ACHIEVEMENT_SUCCEEDED", "steps,89");
    extension->answer("INCREMENT_ACHIEVEMENT_SUCCEEDED", "steps,5");
    extension->answer("INCREMENT_ACHIEVEMENT_SUCCEEDED", "steps");
    // The 89 complete the hundred. Five more steps, or an answer without a number, don't announce
    // it a second time.
    EXPECT_THAT(takeTold(), ElementsAre("SERVICE_ACHIEVEMENT_INCREMENTED"));
    extension->take();
    // Fifty would be far more than is held back, so the silence shows that a finished achievement
    // takes no more steps.
    service->incrementAchievement("steps", 50);
    EXPECT_THAT(extension->take(), IsEmpty());
}

TEST_F(GoogleGamesServiceTest, WhoSignsOutLosesNoStep) {
    signIn();
    service->incrementAchievement("steps", 4);
    service->logOut();
    // Four steps are too few to be sent by themselves. They go out ahead of SignOut, while there
    // is still an account to add them to.
    EXPECT_THAT(extension->take(), ElementsAre("IncrementAchievement steps 4", "SignOut"));
    EXPECT_THAT(takeTold(), ElementsAre("LOGGED_OUT"));
    EXPECT_EQ(service->accessToken(), "");
}

TEST_F(GoogleGamesServiceTest, QuestsAreSortedByWhatThereIsToDo) {
    signIn();
    addQuest("open", 2, 1);
    addQuest("waiting", 3, 3);
    addQuest("done", 4, 4);
    addQuest("failed", 6, 2);
    extension->answer("LOAD_QUESTS_SUCCEEDED");
    // A code the service doesn't know is passed over, and changes nothing in the lists below.
    extension->answer("SOMETHING_NEW", "x");
    const QuestsConditionsModel& quests = get<QuestsConditionsModel>();
    EXPECT_EQ(quests.questsInProgress.size(), 2u);
    EXPECT_EQ(quests.questsWithPendingRewards.size(), 1u);
    // Two in progress, two completed and one failed make five among four quests, so at least one
    // counts twice. The groups aren't exclusive.
    EXPECT_TRUE(quests.isQuestCompleted("waiting") && quests.isQuestCompleted("done"));
    EXPECT_EQ(quests.failedQuests.size(), 1u);
    // Until the accounts are linked, what was claimed there belongs to another player.
    for (const bool isLinked : {false, true}) {
        // In the second turn this checks what the first has caused: PlayerReady and a new list,
        // without a link, tell nothing.
        EXPECT_THAT(takeTold(), IsEmpty());
        if (isLinked)
            link(LoginEndpointType::GOOGLE);
        bus().tell(PlayerReady{});
        extension->answer("LOAD_QUESTS_SUCCEEDED");
    }
    extension->answer("CLAIM_MILESTONE_SUCCEEDED", "open");
    extension->answer("CLAIM_MILESTONE_FAILED", "no network");
    extension->answer("CLAIM_MILESTONE_SUCCEEDED", "waiting");
    // Three answers to claims come in, but a single reward is given.
    EXPECT_THAT(takeTold(), ElementsAre("FILTER_FAILED_QUESTS", "FILTER_FAILED_QUESTS", "GIVE_QUEST_REWARD"));
}

TEST_F(GoogleGamesServiceTest, NoticesWhoSignsOutInItsScreens) {
    signIn();
    service->showAchievements();
    extension->isSignedIn = false;
    extension->answer("ACHIEVEMENTS_VIEW_DISMISSED");
    // After a second the player is there again. At 2500 ms in all, the wait that is enough for a
    // logout below, nothing has been told: a short gap doesn't count.
    loop.advance(1000);
    extension->isSignedIn = true;
    // Sent once more now that the accounts are linked: the same trigger before that has left no
    // request behind.
    loop.advance(1500);
    EXPECT_THAT(takeTold(), IsEmpty());
    extension->isSignedIn = false;
    // This also shows that a view can report its end without having been opened by the test.
    extension->answer("QUESTS_VIEW_DISMISSED");
    loop.advance(2500);
    EXPECT_THAT(takeTold(), ElementsAre("StartLogoutFlow"));
}

/// By the sample content's configuration.
TEST_F(GoogleGamesServiceTest, WhatIsAchievedGoesByTheServicesOwnNames) {
    setUp<AchievementsSetupCommand>();
    // The service's name differs from the game's "s1g1m1_freeSpin" in its case and its hyphen, and
    // requests have to use the service's.
    addAchievement("s1g1m1-freespin", 1, 1);
    addAchievement("trades-5", 2, 5);
    signIn();
    bus().tell(ConfigIndexLoaded{});
    // Whoever has just signed in may still choose another game.
    bus().tell(TriggerAchievement{"s1g1m1_freeSpin", 5});
    bus().tell(PlayerReady{});
    // PlayerReady alone isn't enough, since the accounts aren't linked yet.
    EXPECT_THAT(extension->take(), IsEmpty());
    link(LoginEndpointType::GOOGLE);
    bus().tell(TriggerAchievement{"s1g1m1_freeSpin", 5});
    bus().tell(TriggerAchievement{"nothing"});
    bus().tell(PlayerReady{});
    bus().tell(TriggerAchievementCategory{"collectiblesTrade", 4});
    EXPECT_THAT(extension->take(),
                ElementsAre("UnlockAchievement s1g1m1-freespin none", "RevealAchievement trades-5 none"));
    // The four steps were held back until now; a pause sends them, as the game may not come back
    // from it.
    bus().tell(sorbel::GamePaused{});
    EXPECT_THAT(extension->take(), ElementsAre("IncrementAchievement trades-5 4"));

    extension->answer("UNLOCK_ACHIEVEMENT_SUCCEEDED", "s1g1m1-freespin");
    extension->answer("UNLOCK_ACHIEVEMENT_SUCCEEDED", "s1g1m1-freespin");
    const auto& analytics = dynamic_cast<const AnalyticsRecorder&>(get<AnalyticsService>());
    // The unlocking was confirmed twice and is recorded once, under a name of its own for the
    // analytics.
    EXPECT_THAT(analytics.names, ElementsAre("achievement_free_spin_bonus"));
}
