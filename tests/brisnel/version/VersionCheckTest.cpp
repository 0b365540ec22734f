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
    /// The title of the dialog that the server's answer opens, if any.
    std::string dialogAfter(int status, const char* body) {
        const Request request(Request::VERSION_CHECK);
        const auto check = context->injector()->make(platform::classOf<Check>(), &request);
        dialogs.clear();
        std::static_pointer_cast<Check>(check)->processResponse({.status = status, .body = body});
        return dialogs.empty() ? "" : dialogs.back().title;
    }
};

} // namespace

TEST_F(VersionCheckTest, SuggestsAnUpdateThatMayWait) {
    EXPECT_EQ(dialogAfter(201, ""), "");
    for (const char* body : {"", "{", "[]", R"({"force-upgrade": false})", R"({"force-upgrade": "yes"})"}) {
        EXPECT_EQ(dialogAfter(410, body), "versionCheck_warningTitle") << body;
        EXPECT_EQ(dialogs.back().button2Label, "versionCheck_continueBtn");
    }
}

TEST_F(VersionCheckTest, InsistsOnAnUpdateThatMayNot) {
    EXPECT_EQ(dialogAfter(410, R"({"force-upgrade": true})"), "versionCheck_errorTitle");
    EXPECT_FALSE(dialogs.back().closable);
}
