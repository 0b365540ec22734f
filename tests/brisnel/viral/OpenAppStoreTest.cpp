#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/slots/MachineFixture.h"
#include "platform/http/HttpRequest.h"

using namespace brisnel;

using OpenAppStoreTest = MachineFixture;

TEST_F(OpenAppStoreTest, LeadsToTheStoreOfTheDevice) {
    std::string page;
    program->stage()->pageOpened.add([&](const std::string& url) { page = url; });
    program->bus()->tell(OpenAppStore{});
    advance(100);
    EXPECT_TRUE(page.ends_with("/pages/update")) << page;
}

TEST(NativeStageTest, OpensNothingButPages) {
    EXPECT_TRUE(platform::isWebAddress("HTTPS://example.org/"));
    for (const char* other : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "httpsx://a"})
        EXPECT_FALSE(platform::isWebAddress(other)) << other;
}
