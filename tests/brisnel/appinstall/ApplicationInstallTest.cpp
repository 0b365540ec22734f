/*
 * Checks how a launch is classed as a fresh installation, an update or neither. Each launch uses a
 * new checker, so whatever one launch knows of an earlier one comes from the files in the
 * temporary storage, which the tests also prepare by hand.
 */
#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "platform/TemporaryStorage.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace brisnel;
using namespace std::chrono_literals;

namespace {

struct Launch {
    const char* version;
    bool isFreshInstall;
    bool isUpdate;
};

class ApplicationInstallTest : public testing::Test {
protected:
    ApplicationInstallTest() {
        injector->serveApplication();
        injector->mapValue(paths);
    }
    void launch(const Launch& expected) {
        ApplicationInstallOrUpdateChecker checker;
        checker.appStartedWithVersion(expected.version);
        EXPECT_EQ(checker.isFreshInstall(), expected.isFreshInstall) << expected.version;
        EXPECT_EQ(checker.isUpdate(), expected.isUpdate) << expected.version;
    }
    void markFirstRun(std::chrono::minutes ago) {
        const auto marker = storage / "FirstTimePlay.bin";
        platform::files::write(marker, "First time play");
        // The time is set after the writing, since writing would make the marker new again.
        last_write_time(marker, std::filesystem::file_time_type::clock::now() - ago);
    }

    TemporaryStorage storage;
    std::shared_ptr<platform::Injector> injector = platform::create<platform::Injector>();
    std::shared_ptr<BrisnelFilePaths> paths = platform::create<BrisnelFilePaths>(nullptr);
};

} // namespace

TEST_F(ApplicationInstallTest, TellsAnInstallationFromAnUpdate) {
    markFirstRun(0min);
    // The last launch goes back to 2.0.0 and is no update, because that version has run here
    // before.
    for (const Launch& expected : {Launch{"2.0.0", true, false}, Launch{"2.0.0", false, false},
                                   Launch{"2.1.0", false, true}, Launch{"2.0.0", false, false}})
        launch(expected);
}

TEST_F(ApplicationInstallTest, TakesAnOldInstallationWithoutVersionsForAnUpdate) {
    markFirstRun(6min);
    launch({"2.1.0", false, true});
    // Contents of this kind do not count as a record of 2.1.0: the next launch is an update again,
    // and only the one after it is neither.
    platform::files::write(paths->appDataDirectory() / "app-installed-versions", "\x11\x05\x00\x06");
    launch({"2.1.0", false, true});
    launch({"2.1.0", false, false});
}
