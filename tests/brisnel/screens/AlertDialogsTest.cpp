/*
 * Runs the whole program against a local server and drives it with text commands, to check how
 * alerts and confirmations open, stack, close and call their handlers. A test tells a dialog
 * struct to the program's bus, advances the game so that it shows, then taps buttons or reads
 * labels through the driver. The handlers count their calls in the fixture's own members, which
 * the test compares at the end.
 */
#include "brisnel/screens/dialogs/AlertDialogs.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"

#include <gtest/gtest.h>

using namespace brisnel;

namespace {

/// The game at its home screen.
class AlertDialogsTest : public testing::Test {
protected:
    AlertDialogsTest() {
        play("wait BrisnelStartupCommand_COMPLETE");
        play("advance 1000");
    }

    Driver::Answer play(const std::string& command) { return driver.execute(command); }
    template <class Dialog>
    void open(Dialog dialog) {
        program.bus()->tell(std::move(dialog));
        play("advance 500");
    }
    // An answer without "text" gives an empty string, which the tests take to mean that no dialog
    // is in front.
    std::string title() { return play("text labelTitle").value("text", ""); }
    void closeFromOutside() {
        platform::Injector::current().get<sorbel::MainViewManager>()->dialogManager().closeDialogInFront();
        play("advance 500");
    }
    // The closure holds a reference, so the counter has to outlive any dialog that can still call
    // it.
    std::function<void()> count(int& calls) {
        return [&calls] { ++calls; };
    }

    // The order matters: the server must start before the program gets its options, and the driver
    // needs the finished program.
    const TemporaryStorage storage;
    server::Server server{PACKED_CONTENT "/downloads"};
    Program program{drivenGame(server.start())};
    Driver driver{program};
    int first = 0;
    int second = 0;
};

} // namespace

TEST_F(AlertDialogsTest, CallsTheHandlerOnceHoweverTheAlertIsClosed) {
    open(ShowInGameAlert{{.title = "below", .message = "", .buttonLabel = "label_ok", .buttonHandler = count(first)}});
    open(ShowInGameAlert{{.title = "above", .message = "", .buttonLabel = "label_ok", .buttonHandler = [this] {
                              ++second;
                              // Thrown after counting, so the test can see both that the handler
                              // ran and that its alert still gives way to the one below.
                              throw std::runtime_error("A faulty handler");
                          }}});
    EXPECT_EQ(title(), "above");
    play("tap btnError");
    EXPECT_EQ(second, 1);
    EXPECT_FALSE(play("expect labelTitle below").contains("error"));
    // No button is tapped here, yet the handler of the lower alert must run, taking first from 0
    // to 1.
    closeFromOutside();
    EXPECT_EQ(first, 1);
    EXPECT_EQ(title(), "");
}

TEST_F(AlertDialogsTest, KeepsAnAlertThatHasToStay) {
    // The second opening must not stack another dialog, hence the count of 1 below.
    for (int sessions = 0; sessions < 2; ++sessions)
        open(ShowVersionCheckAlert{{.title = "stay",
                                    .message = "",
                                    .buttonLabel = "label_ok",
                                    .buttonHandler = count(first),
                                    .closable = false}});
    EXPECT_EQ(platform::Shared<sorbel::MainViewManager>()->dialogManager().numDialogs(), 1u);
    play("tap btnError");
    play("tap btnError");
    closeFromOutside();
    // Two taps make two calls while the alert stays open; the attempt to close it from outside
    // adds none.
    EXPECT_EQ(first, 2);
    EXPECT_EQ(title(), "stay");
}

TEST_F(AlertDialogsTest, FillsTheMessage) {
    open(ShowInGameAlert{{.title = "t",
                          .message = "base_alert_space_error_message",
                          .buttonLabel = "label_ok",
                          .messageTextParameters = platform::record({{"size", "7 MB"}, {"space", "2 MB"}})}});
    const std::string message = play("text labelSubtitle")["text"];
    EXPECT_NE(message.find("7 MB"), std::string::npos) << message;
    EXPECT_NE(message.find("2 MB"), std::string::npos) << message;
}

TEST_F(AlertDialogsTest, ConfirmsByEitherButton) {
    for (const char* button : {"btnOK", "btnCancel"}) {
        open(AskForConfirmation{{.title = "choose",
                                 .message = "",
                                 .buttonLabel = "label_ok",
                                 .button2Label = "button_cancel",
                                 .buttonHandler = count(first)}});
        play(std::string("tap ") + button);
        // The dialog must be gone before the next round opens its own.
        EXPECT_FALSE(play("gone labelTitle").contains("error"));
    }
    // Both rounds share the counter: btnOK brings it to 1 and btnCancel must leave it there.
    EXPECT_EQ(first, 1);
}
