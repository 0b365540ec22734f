/*
 * Checks what a press of the Android back button does to dialogs, covers and the options. Each
 * test builds a scene through the fixture's dialog managers, views and event bus, then presses and
 * looks at the answer and at what changed. The press is answered in all scenes here, so a
 * swallowed press differs from an effective one only by which dialogs closed and by the count of
 * ToggleOptions events.
 */
#include "brisnel/android/AndroidBackButton.h"

#include "brisnel/common/Features.h"
#include "brisnel/common/events/CoverEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/GameFixture.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/widget/UIButton.h"

using namespace brisnel;
using namespace platform;

namespace {

class AndroidBackButtonTest : public GameFixture {
protected:
    AndroidBackButtonTest() {
        injector().mapSingleton<BrisnelConfigModel>();
        game->context()->commandMap()->execute<CoverSetupCommand>();
        bus().on<ToggleOptions>([this] { ++optionsOpened; });
    }
    /// Whether the game stays.
    bool press() {
        // The handler answers through this flag, which starts as false, so a press that nobody
        // takes is reported as unanswered.
        bool isAnswered = false;
        injector().make<AndroidBackButton>()->onPressed({isAnswered});
        return isAnswered;
    }

    int optionsOpened = 0;
};

struct Question : platform::Described<Question, sorbel::UIDialogView, IViewBlocksAndroidBackButton> {
    void onBackKey() override { close(); }
};

} // namespace

TEST_F(AndroidBackButtonTest, WaitsBehindACover) {
    views().dialogManager().openDialogInFront(create<sorbel::UIDialogView>());
    // Opening twice lays two dialogs over the scene, and the single CloseCover below takes both
    // away. Until then the press is answered but the dialog underneath stays.
    bus().tell(OpenCover{});
    bus().tell(OpenCover{});
    EXPECT_EQ(views().errorDialogManager().numDialogs(), 2);
    EXPECT_TRUE(press());
    EXPECT_EQ(views().dialogManager().numDialogs(), 1);

    bus().tell(CloseCover{});
    EXPECT_EQ(views().errorDialogManager().numDialogs(), 0);
    EXPECT_TRUE(press());
    EXPECT_EQ(views().dialogManager().numDialogs(), 0);
}

/// Whoever waits at the start can give up.
TEST_F(AndroidBackButtonTest, IsHeardByWhatLiesOverTheLoadingScreen) {
    struct Loading : platform::Described<Loading, sorbel::ScreenLayerView, IViewBlocksAndroidBackButton> {};
    views().setLoadingScreen(create<Loading>());
    const auto question = create<Question>();
    views().errorDialogManager().openDialogInFront(question);
    EXPECT_TRUE(press());
    EXPECT_TRUE(question->isClosed());
}

TEST_F(AndroidBackButtonTest, IsHeardOnlyInFront) {
    const auto menu = create<Question>(), question = create<Question>();
    views().dialogManager().openDialogInFront(menu);
    views().dialogManager().openDialogInFront(question);
    // One press closes one dialog: question was opened last and goes first, while menu waits for
    // the second press.
    EXPECT_TRUE(press());
    EXPECT_TRUE(question->isClosed());
    EXPECT_FALSE(menu->isClosed());
    EXPECT_TRUE(press());
    EXPECT_TRUE(menu->isClosed());
}

TEST_F(AndroidBackButtonTest, OpensTheOptionsWhileTheirButtonCanBeTouched) {
    // With no button to stand for the options, the press is answered and has no other effect.
    EXPECT_TRUE(press());
    EXPECT_EQ(optionsOpened, 0);
    const auto hud = create<sorbel::UIContainerView>(nullptr, "TopHUDView");
    views().addUIView(hud);
    const auto button =
        create<sorbel::UIButton>(sorbel::DisplayGlobalContext::elementFactory().createDisplayElementContainer());
    button->setName("btn_close");
    hud->addChildView(button);
    EXPECT_TRUE(press());
    EXPECT_EQ(optionsOpened, 1);
    button->setEnabled(false);
    EXPECT_TRUE(press());
    EXPECT_EQ(optionsOpened, 1);
    // The second tap of a player who has closed something isn't for what lies behind it.
    button->setEnabled(true);
    const auto dialog = create<sorbel::UIDialogView>();
    views().dialogManager().openDialogInFront(dialog);
    dialog->close();
    EXPECT_TRUE(press());
    EXPECT_EQ(optionsOpened, 1);
    // The press right after the closing left the count at 1; a second later the same press raises
    // it to 2.
    advance(1000);
    EXPECT_TRUE(press());
    EXPECT_EQ(optionsOpened, 2);
}
