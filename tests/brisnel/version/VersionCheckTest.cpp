/*
 * Hands answers straight to the version check, without a server, and reads the native alert that
 * follows. An optional update can be dismissed with one press, while a forced one comes back.
 */
#include "brisnel/version/VersionCheck.h"

#include "brisnel/access/AccessFixture.h"

namespace {

/// Takes an answer from the test.
class Check : public platform::Described<Check, brisnel::VersionCheckServerCommand> {
public:
    using Described::Described;
    using VersionCheckServerCommand::processResponse;
};

class VersionCheckTest : public AccessFixture {
protected:
    /// The alert that the server's answer brings up, if any.
    std::string alertAfter(int status, const char* body) {
        const Request request(Request::VERSION_CHECK);
        // The injector creates the command as a Check, which is what makes the cast below valid
        // and processResponse callable from here.
        const auto check = context->injector()->make(platform::classOf<Check>(), &request);
        std::static_pointer_cast<Check>(check)->processResponse({.status = status, .body = body});
        loop.advance(20);
        return alert();
    }
};

} // namespace

TEST_F(VersionCheckTest, SuggestsAnUpdateThatMayWait) {
    EXPECT_EQ(alertAfter(201, ""), "");
    for (const char* body : {"", "{", "[]", R"({"force-upgrade": false})", R"({"force-upgrade": "yes"})"}) {
        EXPECT_EQ(alertAfter(410, body), "versionCheck_warningTitle") << body;
        // The press has to close the alert, or the next round would find the old one still
        // standing.
        platform::NativeAlert::visible()->press();
        EXPECT_EQ(alert(), "");
    }
}

TEST_F(VersionCheckTest, InsistsOnAnUpdateThatMayNot) {
    EXPECT_EQ(alertAfter(410, R"({"force-upgrade": true})"), "versionCheck_errorTitle");
    platform::NativeAlert::visible()->press();
    // The alert returns after the press, once the loop has run on.
    loop.advance(20);
    EXPECT_EQ(alert(), "versionCheck_errorTitle");
}
