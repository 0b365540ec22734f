/*
 * Plays through tutorials that are set up as lists of outcomes: a dialog, a jump to another
 * tutorial, an event to send, or an event that makes the hint needless. Each test configures
 * "first" and "second", meets one of them over the bus, and then looks at the dialogs, the noted
 * events and the flags for what was seen. The configuration has to come before the meeting, as the
 * outcomes are looked up in it.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/TutorialEvents.h"

using namespace brisnel;

namespace {

class TutorialTest : public FeatureFixture {
protected:
    TutorialTest() {
        setUp<TutorialSetupCommand>();
        note(&FirstTimeOutcome::outcome);
    }
    /// What the player meets as "first", with these outcomes, and "second" after it.
    void configure(std::vector<proto::FirstTimeResult> outcomes) {
        // 7 and 8 are the numbers by which the tests later ask hasSeen for "first" and "second".
        get<FirstTimeConfigModel>().setConfig(std::make_shared<const proto::FirstTimeConfig>(proto::FirstTimeConfig{
            .enumMap = {{.enumValue = 7, .eventType = "first"}, {.enumValue = 8, .eventType = "second"}},
            .events = {{.type = "first", .results = std::move(outcomes)},
                       {.type = "second", .results = {{.resultType = "genericDialog", .data = "second"}}}}}));
    }
    void meet(const char* what) { bus().tell(ShowTutorial{what}); }
};

} // namespace

TEST_F(TutorialTest, LeadsFromOneThoughtToTheNextOnce) {
    configure({{.resultType = "genericDialog", .data = "first"},
               {.resultType = "goto", .data = "second"},
               {.resultType = "event", .data = "light"}});
    meet("unknown");
    meet("first");
    play("expect txtTitle first_title");
    // The event goes out while the first dialog is still open, whereas the jump shows its dialog
    // after the closing. The unknown type has added nothing to the list.
    EXPECT_EQ(told, std::vector<std::string>{"FtueGeneratedEvent light"});
    play("tap btnClose");
    play("expect txtTitle second_title");
    play("tap btnClose");
    play("gone txtTitle");
    meet("first");
    advance(1000);
    EXPECT_EQ(views().dialogManager().numDialogs(), 0);
    // "second" was reached by the jump alone and counts as seen all the same.
    EXPECT_TRUE(get<PlayerStatsModel>().firstTimeFlagModel()->hasSeen(8));
}

TEST_F(TutorialTest, AHintIsNoLongerNeededOnceThePlayerHasDoneWhatItAsksFor) {
    configure({{.resultType = "genericDialog", .data = "first"}, {.resultType = "until", .data = "played"}});
    {
        // The hold lasts to the end of the block, so "played" arrives while the hint is still
        // waiting.
        const DialogQueue::Hold hold;
        meet("first");
        advance(100);
        bus().dispatchEvent(platform::Event("played"));
    }
    EXPECT_FALSE(get<DialogQueue>().has(DialogQueue::Place::hint));
}

TEST_F(TutorialTest, ComesAgainUntilItWasInSightForASecond) {
    const auto screen = platform::create<sorbel::ScreenView>("screen");
    views().addScreen(screen);
    views().enterScreen(screen);
    configure({{.resultType = "genericDialog", .data = "first"}, {.resultType = "until", .data = "played"}});
    // This hides the fixture's play, which is therefore called through this.
    const auto play = [this](double ms) {
        meet("first");
        advance(ms);
        this->play("expect txtTitle first_title");
        bus().dispatchEvent(platform::Event("played"));
        this->play("gone txtTitle");
    };
    // After 500 ms the flag stays unset, which is why the same hint can come again for the longer
    // run.
    play(500);
    EXPECT_FALSE(get<PlayerStatsModel>().firstTimeFlagModel()->hasSeen(7));
    play(1500);
    EXPECT_TRUE(get<PlayerStatsModel>().firstTimeFlagModel()->hasSeen(7));
}
