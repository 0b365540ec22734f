/*
 * Runs a headless game against a local server and checks that a page dialog gives up its web view
 * while a note lies over it, and shows the page again once the note is closed.
 */
#include "brisnel/showcase/PageDialog.h"

#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "brisnel/showcase/NoteDialog.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(PageDialogTest, HasItsPageWhileItIsInFront) {
    platform::files::setApplicationDirectory(PACKED_CONTENT "/application");
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    Options options;
    options.visibility = platform::NativeStage::Visibility::headless;
    options.isDriven = true;
    // start() returns the port, so the server has to run before the options can name its address.
    options.server = "http://127.0.0.1:" + std::to_string(server.start()) + "/";
    Program program(options);
    Driver driver(program.stage(), program.bus());
    const auto open = [&](platform::EventType type, const char* key, const char* value) {
        program.bus()->dispatchEvent(sorbel::TarnelDataEvent(type, platform::record({{key, value}})));
        // Gives the dialog half a second of game time to come before anyone looks for it.
        driver.execute("advance 500");
    };
    const auto has = [&](const char* node) { return driver.execute(std::string("tree ") + node).contains("ok"); };

    driver.execute("advance 500");
    open(ShowPageCommand::SHOW_PAGE, "page", "help");
    EXPECT_TRUE(has("webView"));
    open(ShowNoteCommand::SHOW_NOTE, "text", "showcase_note_text");
    EXPECT_TRUE(has("message"));
    EXPECT_FALSE(has("webView"));
    driver.execute("tap Close");
    driver.execute("advance 500");
    // Reads the title and not just the node, which proves that the page has its content again.
    EXPECT_EQ(driver.execute("text webViewTitle")["text"], "How to play");
}
