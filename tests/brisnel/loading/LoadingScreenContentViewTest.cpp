/*
 * Drives the loading screen of a running program through a download and checks its texts with
 * driver commands. The screen is shown by hand once the suite's name is there, so that the loading
 * of the start doesn't mix with the reports.
 */
#include "brisnel/loading/LoadingScreenContentView.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(LoadingScreenContentViewTest, TellsHowFarADownloadIsAndNeverGoesBack) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    Program program(drivenGame(server.start()));
    Driver driver(program);
    const auto play = [&](const char* command) { EXPECT_EQ(driver.execute(command)["ok"], true) << command; };
    play("expect txt_SuiteName");

    auto& screen = *platform::Injector::current().get<LoadingScreenContentView>();
    screen.show();
    play("expect panelSlowLoadingText The hedgehog is on its way");
    play("! expect panelDownloadText");
    // A report of 0.375 is 37.5 percent and rounds up to 38%. The lower 0.2 after it leaves 38% on
    // display.
    const std::pair<double, const char*> reports[] = {{0.004, "0%"}, {0.375, "38%"}, {0.2, "38%"}, {1, "100%"}};
    for (const auto& [progress, shown] : reports) {
        screen.setDownloadProgress(progress);
        EXPECT_EQ(driver.execute("text panelDownloadText")["text"], shown);
    }
    // The next download begins anew. One that takes long is told of.
    screen.hideDownloadProgress();
    // 10% after 100% shows that hiding drops the highest value reached.
    screen.setDownloadProgress(0.1);
    EXPECT_EQ(driver.execute("text panelDownloadText")["text"], "10%");
    play("advance 25000");
    play("expect panelSlowLoadingText Still packing its cherries");
    // What lies behind it is there at once.
    screen.hide();
    EXPECT_FALSE(screen.isBlockingBackKey());
    play("tap anchorGame2/btnInfo");
    // The text is still there right after hide() and goes later, yet the tap on the game behind it
    // has already worked.
    play("! gone panelSlowLoadingText");
    play("gone panelSlowLoadingText");
}
