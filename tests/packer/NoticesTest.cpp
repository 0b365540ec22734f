#include "packer/Notices.h"

#include "packer/SourceFolder.h"

#include <gmock/gmock.h>

namespace {

class NoticesTest : public SourceFolder {
protected:
    std::string page(const std::string& packages) const {
        return packer::noticesPage(write("notices.packages", packages));
    }
};

} // namespace

TEST_F(NoticesTest, AreThoseThatThePackagesBring) {
    // The pattern also holds the packages to the order of the list.
    EXPECT_THAT(page("# In the game.\nzlib1g-dev\nlibfmt-dev\n"),
                testing::ContainsRegex("<h2>zlib1g-dev</h2>.*Copyright.*<h2>libfmt-dev</h2>.*Copyright"));
    EXPECT_EQ(complaintOf(folder, [&] { page("zlib1g-dev\nlibnothing-dev\n"); }),
              "notices.packages:2: error: the package \"libnothing-dev\" brings no "
              "/usr/share/doc/libnothing-dev/copyright");
}
