/*
 * Checks the questions a player has to answer on entering the lobby: first a simple acceptance,
 * then an age. AgeGateTest replaces the configuration service by one whose settings a test can
 * change or withhold, enters the lobby over the bus, and plays taps and drags on the dialogs.
 * Which question is open is read from the class of the dialog in front. What was announced is
 * gathered in told, where "registered" comes before "admitted".
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/agegate/AgeGateDialogs.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "proto/AgeCheckConfig.h"
#include "sorbel/core/ServerTime.h"

using namespace brisnel;

namespace {

/// Has nothing but this, and maybe not even that.
class OneConfiguration : public platform::Described<OneConfiguration, platform::Object, ConfigService> {
public:
    // An answer below 13 stands for 60 minutes before the player is asked again. The tests of
    // times below are built around this number.
    proto::AgeCheckConfig config{.minimumAge = 13, .checkMinutesDelta = 60};
    bool isMissing = false;

protected:
    // The name asked for is ignored. The settings are written and read back on each request, so a
    // test may change them after the fixture has been built.
    void request(const std::string&, const proto::Type& type, Delivery onSuccess,
                 platform::Callback<void()> onFailure) override {
        if (isMissing)
            return onFailure();
        proto::AnyMessage message(type);
        message.read(proto::write(config));
        onSuccess(message);
    }
};

class AgeGateTest : public FeatureFixture {
protected:
    AgeGateTest() {
        // Mapped before the setup command runs, so that the gate finds this service and not a real
        // one.
        injector().mapValue<ConfigService>(configurations);
        injector().mapSingleton<TermOfServiceAcceptanceSetting>();
        setUp<AgeGateSetupCommand>();
        bus().on<PlayerRegistered>([this] { told.emplace_back("registered"); });
        bus().on<PlayerAdmitted>([this] { told.emplace_back("admitted"); });
    }

    void enterLobby() {
        // Cleared first, so that told holds what this one visit has brought.
        told.clear();
        bus().tell(LobbyEntered{"s1"});
        advance(100);
    }
    /// The question that the player has before the eyes.
    std::string question() {
        const auto dialog = views().dialogManager().frontMostDialog();
        return dialog ? std::string(dialog->objectClass().name()) : "";
    }
    // Stores an answer given so many minutes ago. Server time is in milliseconds and the timestamp
    // in whole minutes. A negative number lies in the future: with -5 the unsigned subtraction
    // wraps around and gives now + 5.
    void answeredBefore(std::uint32_t age, int minutes) {
        const double now = sorbel::ServerTime::instance().time() / 60'000;
        get<PlayerStatsModel>().ageCheck =
            proto::AgeCheck{.age = age, .timestamp = static_cast<std::uint64_t>(now) - minutes};
    }

    const std::shared_ptr<OneConfiguration> configurations = platform::create<OneConfiguration>();
};

using Told = std::vector<std::string>;

} // namespace

TEST_F(AgeGateTest, AsksForOneThingAfterTheOtherAndOnlyOnce) {
    enterLobby();
    EXPECT_EQ(question(), "SimpleGatePopupView");
    // Entering again while the question is open must not stack a second dialog on it.
    enterLobby();
    EXPECT_EQ(views().dialogManager().numDialogs(), 1);
    // To close it is not to accept.
    views().dialogManager().closeDialogInFront();
    EXPECT_EQ(question(), "AgeGateDeclinePopupView");
    // Returns from the refusal to the first question, which is then accepted and followed by the
    // slider. Its label still asks, as no age has been chosen.
    play("tap btnReturn");
    play("tap btnAccept");
    play("expect ageLabel Slide to your age");
    EXPECT_EQ(told, Told{});
    play("drag btnSlider 100 0");
    play("tap btnAccept");
    EXPECT_EQ(question(), "");
    EXPECT_EQ(told, (Told{"registered", "admitted"}));
    EXPECT_GT(get<PlayerStatsModel>().ageCheck->age, 13);
    // Both answers are known by now. The player is admitted without a question, and isn't
    // registered a second time.
    enterLobby();
    EXPECT_EQ(told, Told{"admitted"});
    EXPECT_TRUE(get<PlayerAdmission>().isGiven());
    // A demanded update outweighs the answers: the player is no longer admitted on entering.
    get<PlayerAdmission>().demandUpdate();
    enterLobby();
    EXPECT_EQ(told, Told{});
}

/// Who leaves in the middle isn't asked on, and the next player finds nothing chosen.
TEST_F(AgeGateTest, BeginsAnewWithAnotherPlayer) {
    configurations->config.simpleGateDisabled = true;
    enterLobby();
    play("drag btnSlider 100 0");
    // From here the player's data is awaited, so closing the dialog must not lead on to the next
    // question, as it would for a player who stays.
    get<PlayerStatsModel>().expectData();
    views().dialogManager().closeDialogInFront();
    EXPECT_EQ(question(), "");
    load({.id = "other"});
    enterLobby();
    play("expect ageLabel Slide to your age");
}

TEST_F(AgeGateTest, KeepsThoseOutWhoAreTooYoung) {
    configurations->config.simpleGateDisabled = true;
    enterLobby();
    // A short drag gives an age below 13, where the 100 of the other tests gives one above it.
    play("drag btnSlider 10 0");
    play("tap btnAccept");
    EXPECT_EQ(question(), "AgeGateFailPopupView");
    EXPECT_EQ(told, Told{});
    // It may have been a slip. The time for another answer is told, and comes by itself.
    play("expect labelSubtitle answer again at");
    advance(59 * 60'000);
    EXPECT_EQ(question(), "AgeGateFailPopupView");
    // 59 + 2 = 61 minutes, just past the limit of 60. The question returns without another visit
    // to the lobby.
    advance(2 * 60'000);
    EXPECT_EQ(question(), "AgeGatePopupView");
}

TEST_F(AgeGateTest, AsksAgainWhenTheTimeIsOver) {
    configurations->config.simpleGateDisabled = true;
    // The distance in time counts both ways. 30 minutes ago and 5 ahead are within the limit of
    // 60, so the refusal stands. 60 in either direction is no longer within, so the question comes
    // anew. Age 13 is just enough and needs no question.
    struct {
        std::uint32_t age;
        int minutesAgo;
        const char* expected;
    } const cases[] = {{12, 30, "AgeGateFailPopupView"},
                       {12, 60, "AgeGatePopupView"},
                       {12, -5, "AgeGateFailPopupView"},
                       {12, -60, "AgeGatePopupView"},
                       {13, 30, ""}};
    for (const auto& [age, minutesAgo, expected] : cases) {
        answeredBefore(age, minutesAgo);
        enterLobby();
        EXPECT_EQ(question(), expected) << age << ' ' << minutesAgo;
        // A sign-in with another account sweeps all dialogs away.
        if (const auto dialog = views().dialogManager().frontMostDialog())
            dialog->dispose();
    }
}

TEST_F(AgeGateTest, LetsNobodyInUnaskedWithoutItsConfiguration) {
    // Without settings the simple question is left out, but the age is still asked, and a
    // sufficient one admits the player.
    configurations->isMissing = true;
    enterLobby();
    EXPECT_EQ(question(), "AgeGatePopupView");
    EXPECT_EQ(told, Told{});
    play("drag btnSlider 100 0");
    play("tap btnAccept");
    EXPECT_EQ(told, (Told{"registered", "admitted"}));
}
