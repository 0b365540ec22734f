/*
 * Checks that each purpose of going to the store opens its own page, and which addresses count as
 * web pages at all.
 */
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/slots/MachineFixture.h"
#include "platform/http/HttpRequest.h"

using namespace brisnel;

using OpenAppStoreTest = MachineFixture;

TEST_F(OpenAppStoreTest, LeadsToThePageThatIsWanted) {
    std::string page;
    program->stage()->pageOpened.add([&](const std::string& url) { page = url; });
    const auto open = [&](OpenAppStore::Purpose purpose) {
        program->bus()->tell(OpenAppStore{purpose});
        advance(100);
    };
    open(OpenAppStore::Purpose::rating);
    // Only the end is compared, as the start of the address does not matter here.
    EXPECT_TRUE(page.ends_with("/pages/rate-en")) << page;
    open(OpenAppStore::Purpose::update);
    EXPECT_TRUE(page.ends_with("/pages/update-en")) << page;
}

TEST(NativeStageTest, OpensNothingButPages) {
    EXPECT_TRUE(platform::isWebAddress("HTTPS://example.org/"));
    // A scheme alone is not enough, and "httpsx" shows that it has to match as a whole, though its
    // case is ignored.
    for (const char* other : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "httpsx://a"})
        EXPECT_FALSE(platform::isWebAddress(other)) << other;
}
