/*
 * Checks what the log target writes to stderr and which errors it publishes on the bus, for
 * release and development builds. The logged() helper connects a target to the bus, installs it,
 * logs one warning and one error, and returns the captured output, while a bus listener gathers
 * the published messages. Time is replaced by a fixed clock so that whole lines can be compared.
 */
#include "sorbel/game/GameLogTarget.h"

#include "platform/runtime/Clock.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <unistd.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;

namespace {

class GameLogTargetTest : public testing::Test {
protected:
    GameLogTargetTest() {
        bus->on([this](const ErrorLogged& error) { published.push_back(error.message); });
    }
    // The targets are locals of the test bodies, so the installed pointer has to be cleared before
    // anything else logs.
    ~GameLogTargetTest() override { LogTarget::install(nullptr); }

    /// What a warning and an error leave in the output.
    std::string logged(GameLogTarget& target, LogLevel threshold) {
        target.setBus(bus);
        LogTarget::install(&target, threshold);
        testing::internal::CaptureStderr();
        Logger("REELS", "ann").warn("Slow");
        Logger("REELS").error("Lost {0} of {1}", 1, 5);
        return testing::internal::GetCapturedStderr();
    }

    // In milliseconds: 3,600,000 + 120,000 + 3,000 + 4 is one hour, two minutes, three seconds and
    // 4 ms, printed as 01:02:03.004. It stands before the replacement that refers to it.
    const SteppedClock clock{3'723'004};
    const Clock::Replacement replacement{clock};
    const std::shared_ptr<platform::Bus> bus = create<Bus>();
    std::vector<std::string> published;
};

} // namespace

TEST_F(GameLogTargetTest, WritesErrorsInShortFormInAReleaseBuild) {
    BuildGlobalProperties::setup(false, false);
    GameLogTarget target;
    // The threshold drops the warning, and the short form leaves out the channel [REELS].
    EXPECT_EQ(logged(target, LogLevel::error), "01:02:03.004 [ERROR] Lost 1 of 5\n");
    EXPECT_THAT(published, ElementsAre("01:02:03.004 [ERROR] Lost 1 of 5"));
}

TEST_F(GameLogTargetTest, WritesEverythingInADevelopmentBuildAndPublishesErrors) {
    BuildGlobalProperties::setup(false, true);
    GameLogTarget target;
    EXPECT_EQ(logged(target, LogLevel::debug),
              "01:02:03.004 [WARN][REELS@ann] Slow\n01:02:03.004 [ERROR][REELS] Lost 1 of 5\n");
    EXPECT_THAT(published, ElementsAre("01:02:03.004 [ERROR][REELS] Lost 1 of 5"));
    // The build properties are global, so they are set back for the tests that follow.
    BuildGlobalProperties::setup(false, false);
}

TEST_F(GameLogTargetTest, BearsAFullDisk) {
    GameLogTarget target;
    LogTarget::install(&target);
    // Keeps a copy of the real stderr, since dup2 closes the descriptor it replaces. On Linux each
    // write to /dev/full fails for lack of space.
    const int former = dup(STDERR_FILENO);
    const int full = open("/dev/full", O_WRONLY);
    dup2(full, STDERR_FILENO);
    EXPECT_NO_THROW(Logger("SAVE").error("No room"));
    dup2(former, STDERR_FILENO);
    close(former);
    close(full);
}

TEST_F(GameLogTargetTest, OnlyWritesAnErrorInShowingAnError) {
    GameLogTarget target("{message}");
    // The listener logs an error while an error is being published. That inner one is written but
    // not published again, otherwise the two would call each other without end.
    bus->on<ErrorLogged>([] { Logger("DIALOG").error("No font"); });
    EXPECT_EQ(logged(target, LogLevel::error), "Lost 1 of 5\nNo font\n");
    // The second run shows that the guard is lifted once publishing has ended: the outer error is
    // published again.
    EXPECT_EQ(logged(target, LogLevel::error), "Lost 1 of 5\nNo font\n");
    EXPECT_THAT(published, ElementsAre("Lost 1 of 5", "Lost 1 of 5"));
}
