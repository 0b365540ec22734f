#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(WebDialogWrapperViewTest, HasItsPageWhileItIsInFront) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    const Options options = drivenGame(server.start());
    const std::string& url = *options.server;
    Program program(options);
    Driver driver(program);
    const auto play = [&](const char* command) { EXPECT_EQ(driver.execute(command)["ok"], true) << command; };
    const auto open = [&](const std::string& address) { program.bus()->tell(ShowWebPage{address}); };

    play("expect s1");
    open("");
    play("! expect btnWebviewClose");
    // Whoever taps twice, as on a message, has one page.
    open("pages/help-%locale%");
    open("pages/help-%locale%");
    play("expect webViewTitle How to play");
    open("pages/help-%locale%");
    play("resize 960 640");
    play("drag webViewText 0 -200");

    // On a tablet, too, it leaves the button free. This window has two pixels for each unit of the layouts.
    play("resize 1024 768");
    const auto box = [&](const char* name) {
        const platform::Node& node = driver.find(name);
        return node.bounds(node.root());
    };
    constexpr double pixels = 2, rounding = 0.5;
    EXPECT_LE(box("webView").x + box("webView").width, pixels * box("btnWebviewClose").x + rounding);

    // Another one comes in front, and the first loads its page anew after it.
    open(url + "pages/unknown");
    play("expect webViewText can’t be opened right now");
    play("tap btnWebviewClose");
    play("expect webViewTitle How to play");

    play("pause");
    play("resume");
    play("expect webViewTitle How to play");
    play("tap btnWebviewClose");
    play("gone webView");
}
