/*
 * Asks a real HTTP server on the local machine for the version and looks at the dialog that
 * follows. 201 opens none, while 410 opens a warning that can be put off, or an error that cannot
 * be closed if the body demands the upgrade. The occasion of the check matters too: a renewed
 * session shows only the error.
 */
#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/ServerEvents.h"

#include <httplib.h>

namespace {

class CheckVersionTest : public AccessFixture {
protected:
    /// The title of the dialog that the server's answer opens, if any.
    template <class Occasion = brisnel::CheckVersion>
    std::string dialogAfter(int status, const char* body) {
        httplib::Server answering;
        answering.Get("/rest/version", [&](const httplib::Request&, httplib::Response& response) {
            response.status = status;
            response.set_content(body, "application/json");
        });
        // One request per connection, so that stopping the server does not wait for an idle one.
        answering.set_keep_alive_max_count(1);
        port = answering.bind_to_any_port("127.0.0.1");
        std::thread thread([&] { answering.listen_after_bind(); });
        while (!answering.is_running())
            std::this_thread::yield();
        // The port is known only after binding, so the game restarts after that.
        restart();
        context->commandMap()->execute<brisnel::VersionSetupCommand>();
        // Forgets dialogs from the start, so that the last one comes from this answer.
        dialogs.clear();
        context->bus()->tell(Occasion{});
        loop.advance(1000);
        answering.stop();
        // The thread uses the local server by reference and has to end before it goes out of
        // scope.
        thread.join();
        return dialogs.empty() ? "" : dialogs.back().title;
    }
};

} // namespace

TEST_F(CheckVersionTest, SuggestsAnUpdateThatMayWait) {
    EXPECT_EQ(dialogAfter(201, ""), "");
    // Only a JSON true insists. Empty, broken or differently shaped bodies, and the text "yes",
    // count as an optional update.
    for (const char* body : {"", "{", "[]", R"({"force-upgrade": false})", R"({"force-upgrade": "yes"})"}) {
        EXPECT_EQ(dialogAfter(410, body), "versionCheck_warningTitle") << body;
        EXPECT_EQ(dialogs.back().button2Label, "versionCheck_continueBtn");
    }
}

TEST_F(CheckVersionTest, InsistsOnAnUpdateThatMayNot) {
    EXPECT_EQ(dialogAfter(410, R"({"force-upgrade": true})"), "versionCheck_errorTitle");
    EXPECT_FALSE(dialogs.back().closable);
}

/// A phone keeps the game for weeks, in which it can become too old.
TEST_F(CheckVersionTest, SuggestsAnUpdateOnceAndInsistsAtAnyTime) {
    // The same answer opens the warning on CheckVersion, but nothing here.
    EXPECT_EQ(dialogAfter<brisnel::SessionRenewed>(410, ""), "");
    EXPECT_EQ(dialogAfter<brisnel::SessionRenewed>(410, R"({"force-upgrade": true})"), "versionCheck_errorTitle");
}
