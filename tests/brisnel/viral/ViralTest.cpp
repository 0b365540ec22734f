/*
 * Tests when the lobby asks a player to rate the app, to say what is wrong with it, or to like a
 * Facebook page. A test starts the viral commands under one device profile, sends the event of a
 * player's arrival and reads the class name of the dialog in front. Taps lead on to further
 * dialogs, and the effects are read from the stored answer, the opened pages, the saves and the
 * analytics. Device time, app version and earlier answers decide whether a question is due.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/facebook/FacebookAccount.h"
#include "brisnel/viral/ViralModel.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/ScreenNavigationContext.h"

using namespace brisnel;
using platform::Device;
namespace {

// In milliseconds, as deviceTime() counts: 7 * 24 * 3600 * 1000.
constexpr std::uint64_t week = 604'800'000;

class ViralTest : public FeatureFixture {
protected:
    ViralTest() {
        injector().mapSingleton<sorbel::SorbelExtension>();
        injector().mapSingleton<DevicePlatformService>();
        injector().mapSingleton<BrisnelFilePaths>();
        injector().mapSingleton<BuildConfigModel>();
        // Version "2" is the current one that the answers below are compared with, and the site's
        // address is what a page's id is appended to.
        get<BuildConfigModel>().init({{"client.version", "2"}, {"facebook.site.url", "https://example.org/"}});
        get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, facebook);
        stage->pageOpened.add([this](const std::string& url) { pages.push_back(url); });
        bus().on<GetFacebookLikes>([this] { ++likesAsked; });
    }
    // The device profile isn't part of the fixture, so it would stay as it is for the next test.
    ~ViralTest() override { pose(Device::Profile::desktop); }

    void pose(Device::Profile profile) {
        Device::current() = Device::of(profile);
        sorbel::BuildGlobalProperties::setup(false);
    }
    void start(Device::Profile profile = Device::Profile::ios) {
        // The profile has to stand before the setup command runs, since what is asked depends on
        // it.
        pose(profile);
        setUp<ViralSetupCommand>();
    }

    /// What the player is asked there; nothing is an empty text.
    std::string comeToLobby() {
        bus().tell(PlayerAdmitted{});
        return question();
    }
    std::string question() {
        // Dialogs need a moment to appear; without it, an empty answer would prove nothing.
        advance(100);
        const auto dialog = views().dialogManager().frontMostDialog();
        return dialog ? std::string(dialog->objectClass().name()) : "";
    }
    void unlock(const std::string& slotId) { get<PlayerStatsModel>().getSlot(slotId)->persisted = true; }
    proto::Optional<proto::UserRating>& answer() { return get<PlayerStatsModel>().userRating; }

    const std::shared_ptr<FacebookAccount> facebook = platform::create<FacebookAccount>();
    std::vector<std::string> pages;
    int likesAsked = 0;
};

} // namespace

TEST_F(ViralTest, AsksInTheLobbyAfterAGoodGame) {
    start();
    EXPECT_EQ(comeToLobby(), "");
    unlock("s1g2m1");
    EXPECT_EQ(comeToLobby(), "");
    unlock("s1g3m1");
    // Not on the machine, and not after a loss.
    EXPECT_EQ(question(), "");
    // The drop in coins stands for the loss. It only postpones the question: the next arrival asks
    // without another unlock.
    get<BasePlayerModel>().setCoins(5);
    EXPECT_EQ(comeToLobby(), "");
    EXPECT_EQ(comeToLobby(), "DoYouLikeMeDialogView");
    play("tap btn5Stars");
    EXPECT_EQ(question(), "RateThisAppDialogViewIos");
    // Five stars in the first dialog store nothing yet. Only the second tap opens the page and
    // records both liking and rating.
    EXPECT_FALSE(answer().has());
    play("tap btn5Stars");
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_TRUE(answer()->isLiked && answer()->isRated);
    EXPECT_EQ(*saves->changes.back().userRatingChange->appVersion, "2");
    // It was the last time.
    unlock("s1g3m1");
    EXPECT_EQ(comeToLobby(), "");
}

TEST_F(ViralTest, WhoIsNotHappyCanTellWhyAndIsNeverAskedAgain) {
    start();
    unlock("s1g3m1");
    EXPECT_EQ(comeToLobby(), "DoYouLikeMeDialogView");
    play("tap btn4Stars");
    EXPECT_EQ(question(), "FeedbackDialogView");
    play("tap btnNotNow");
    EXPECT_EQ(dynamic_cast<AnalyticsRecorder&>(get<AnalyticsService>()).names.back(), "custom_rta_email_no");
    // Dates the answer far more than a week back, so that the silence can't come from its being
    // recent.
    answer().set().timestamp = 1;
    unlock("s1g3m1");
    EXPECT_EQ(comeToLobby(), "");
}

TEST_F(ViralTest, RemindsThoseWhoHaveNotRatedThisVersion) {
    start();
    const std::uint64_t now = deviceTime();
    const struct {
        proto::UserRating answer;
        // A rating of version 1 from a week ago is asked for again, one of version 2 isn't. The
        // third answer is ten seconds short of a week, which the 100 ms of each visit don't make
        // up for.
        const char* question;
    } cases[] = {{{.isRated = true, .appVersion = "1", .timestamp = now - week}, "RateThisAppDialogViewIos"},
                 {{.isRated = true, .appVersion = "2", .timestamp = now - week}, ""},
                 {{.appVersion = "2", .timestamp = now - week + 10'000, .isLiked = true}, ""},
                 {{.appVersion = "1", .isLiked = true}, ""}};
    for (const auto& [before, expected] : cases) {
        answer() = before;
        EXPECT_EQ(comeToLobby(), expected) << *before.appVersion;
        // A dialog left open would be taken for the answer to the next case.
        if (const auto dialog = views().dialogManager().frontMostDialog())
            dialog->dispose();
    }
}

TEST_F(ViralTest, OnlyIosPlayersAreAskedForARating) {
    start(Device::Profile::android);
    unlock("s1g3m1");
    EXPECT_EQ(comeToLobby(), "");
}

TEST_F(ViralTest, InvitesToThePageOnceAWeek) {
    const proto::ViralSettings::FanPageSettings lastWeek{.reminderTimestamp = deviceTime() - week};
    // Written before start(), so that the setup finds a reminder that is exactly a week old.
    platform::files::write(injector().get<BrisnelFilePaths>()->appDataDirectory() / ViralModel::VIRAL_SETTINGS_FILENAME,
                           proto::write(proto::ViralSettings{.fanPages = {lastWeek}}));
    start(Device::Profile::android);
    // The likes are told only after the arrival, as the network would answer. An empty list means
    // that the player likes no page yet.
    const auto comeAndAnswer = [this](std::vector<platform::Value> likes = {}) {
        comeToLobby();
        bus().tell(FacebookLikes{likes});
        return question();
    };
    EXPECT_EQ(comeAndAnswer({platform::Value("1001")}), "");
    // An answer that comes when the player has gone on.
    comeToLobby();
    get<sorbel::ScreenNavigationContext>().signalScreenLeft.dispatch();
    bus().tell(FacebookLikes{});
    EXPECT_EQ(question(), "");

    EXPECT_EQ(comeAndAnswer(), "LikeOnFacebookDialogView");
    play("tap btnLike");
    EXPECT_EQ(pages, std::vector<std::string>{"https://example.org/1001"});
    EXPECT_EQ(comeAndAnswer(), "");
    // A new model agrees, so the reminder is kept outside the one that showed the dialog.
    EXPECT_FALSE(ViralModel().isLikeDue(week));

    const int asked = likesAsked;
    facebook->isSignedIn = false;
    comeToLobby();
    // Without a Facebook session the likes aren't even requested.
    EXPECT_EQ(likesAsked, asked);
}
