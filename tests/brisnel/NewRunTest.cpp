/*
 * Ends the run of a game by telling BeginAnew on its bus and checks what the next one starts with,
 * what is left of the former and what holds the start up. The fixture starts a server, a program
 * on its port and a driver, and its play() reports a failed command at the line of the test. Files
 * are refused while a Refusals object lives, and requests by orders to the server's faults. Where
 * the driver's commands could not succeed meanwhile, the tests move the loop on themselves.
 */
#include "Refusals.h"
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/RunParts.h"
#include "brisnel/common/events/StartEvents.h"
#include "platform/TemporaryStorage.h"
#include "platform/display/SimulatedInput.h"
#include "platform/extension/NativeAlert.h"
#include "server/Server.h"
#include "sorbel/game/GameEvents.h"

#include <malloc.h>

using namespace brisnel;

namespace {

/// In MB: what was allocated and is still there.
double memoryInUse() {
    // Both counts are needed: glibc maps large blocks separately, and those are in hblkhd but not
    // in uordblks.
    const auto memory = mallinfo2();
    return static_cast<double>(memory.uordblks + memory.hblkhd) / 1e6;
}

/// A phone keeps the program in memory for weeks.
class NewRunTest : public testing::Test {
protected:
    void play(const std::string& command, std::source_location line = std::source_location::current()) {
        brisnel::play(driver, command, line);
    }
    // The bus belongs to the run that ends here, so it is asked for anew each time. Waiting for
    // the event alone would not do: the text shows that the new run has got as far as its first
    // screen.
    void beginAnew() {
        program.bus()->tell(BeginAnew{});
        play(std::string("wait ") + StartEnded::TYPE);
        play("expect txt_SuiteName");
    }

private:
    /// It has all that a run can wait for.
    static Options onPhone(int port) {
        Options options = drivenGame(port);
        options.profile = Device::Profile::android;
        return options;
    }

    // The order of these members matters. The folder is there before the server and the program,
    // and the server has to start before the program can be given its port. They go in the
    // opposite order, the driver first.
    const TemporaryStorage _storage;

protected:
    server::Server server{PACKED_CONTENT "/downloads"};
    Program program{onPhone(server.start())};
    Driver driver{program};
};

} // namespace

TEST_F(NewRunTest, NothingOfAnEndedRunStays) {
    play("expect txt_SuiteName");
    for (const char* const way : {"tap btn_add", "tap btnTournaments", "go s1g1m1"}) {
        play(way);
        play("advance 2000");
        // Taken while the run is on, since the constructor asks for what is current at that
        // moment. After beginAnew(), it would find the parts of the new run and report all of them
        // as left.
        const RunParts parts;
        beginAnew();
        EXPECT_EQ(parts.left(), std::vector<std::string>()) << "after " << way;
    }
}

TEST(EndedProgramTest, LeavesNothingThatActsOnTheNext) {
    const TemporaryStorage storage;
    server::Server server{PACKED_CONTENT "/downloads"};
    const int port = server.start();
    for (const char* const way : {"tap btnTournaments", "go s1g1m1"}) {
        // Made empty out here because it has to outlive the program, but can be filled only while
        // the program runs. It holds weak pointers, so it does not keep alive what it watches.
        std::optional<RunParts> parts;
        {
            Program program(drivenGame(port));
            Driver driver(program);
            for (const char* const command : {"expect txt_SuiteName", way, "advance 2000"})
                play(driver, command, std::source_location::current());
            parts.emplace();
        }
        EXPECT_EQ(parts->left(), std::vector<std::string>()) << "after " << way;
    }
}

TEST_F(NewRunTest, BeginsAsSoonAsTheDiskLetsIt) {
    play("expect txt_SuiteName");
    play("coins 5000");
    for (const char* const unreadable : {"keystore", "localiz", "assets-storage"}) {
        SCOPED_TRACE(unreadable);
        {
            // The files can't be opened for the first 5 seconds. Once the block ends, 2 seconds
            // have to be enough for the run to begin with the player's 5,000 coins, and not with
            // those of a new player.
            const Refusals slowCard(Refusals::Call::openFile, Refusals::all, unreadable);
            program.bus()->tell(BeginAnew{});
            program.loop().advance(5000);
        }
        program.loop().advance(2000);
        play("expect txt_SuiteName Sunny Valley");
        play("expect txt_Currency_Primary 5,000");
    }
}

TEST_F(NewRunTest, RestsWhenThePlayerHasLeftMeanwhile) {
    play("expect txt_SuiteName");
    const double frameRate = program.loop().frameRate();
    // The focus is lost in the midst of the change, when the run that ends tells that it pauses.
    // At 60 frames a second, the new one would have to go down to fewer than 6 until the game is
    // resumed.
    program.bus()->on<GamePaused>([] { simulated::focus(false); });
    program.bus()->tell(BeginAnew{});
    program.loop().advance(30'000);
    EXPECT_LT(program.loop().frameRate(), frameRate / 10);
    play("resume");
    play("expect txt_SuiteName");
    EXPECT_EQ(program.loop().frameRate(), frameRate);
}

TEST_F(NewRunTest, BeginsOnlyWhenTheServerIsThere) {
    play("expect txt_SuiteName");
    for (const char* const awaited :
         {"bootstrap_proto", "dlc_index", "config_index", "get_player_stats_proto", "get_player_proto"}) {
        SCOPED_TRACE(awaited);
        const RunParts parts;
        // One request at a time fails with status 503, while the others get their answers. So each
        // round holds the start up at another request, for a whole minute of the loop's time.
        server.faults().order(std::string(awaited) + " times=99 status=503");
        program.bus()->tell(BeginAnew{});
        program.loop().advance(60'000);
        EXPECT_FALSE(parts.hasEnded());
        server.faults().order(awaited);
        play("pause");
        play("resume");
        play("advance 2000");
        EXPECT_TRUE(parts.hasEnded());
        play("expect txt_SuiteName");
    }
}

/// Nothing could take their place.
TEST_F(NewRunTest, NamesWhatTheDeviceNeverLetsItUse) {
    play("expect txt_SuiteName");
    play("coins 5000");
    for (const char* const refused : {"keystore", "assets-storage"}) {
        SCOPED_TRACE(refused);
        {
            const Refusals lasting(Refusals::Call::openFile, Refusals::all, refused);
            program.bus()->tell(BeginAnew{});
            program.loop().advance(60'000);
            // Has to stop the test when there is no alert, because the next lines use what
            // visible() returns.
            ASSERT_TRUE(NativeAlert::visible());
            EXPECT_EQ(NativeAlert::visible()->title(), "No Access to Files");
            EXPECT_NE(NativeAlert::visible()->message().find(files::storageDirectory()), std::string::npos);
        }
        // Pressed only after the block has ended the refusals, so the files can be opened again.
        // The coins then have to be those from before.
        NativeAlert::visible()->press();
        play("expect txt_Currency_Primary 5,000");
        EXPECT_FALSE(NativeAlert::visible());
    }
}

/// Nobody waits for that in front of a game that stands still, unless it is known to come.
TEST_F(NewRunTest, BeginsWithTheSecondReturnOnASlowLine) {
    play("expect txt_SuiteName");
    const RunParts parts;
    program.loop().onResultAwaited = [] { return 2500.0; };
    play("pause");
    // An hour in the background. The return after it leaves the player in the run that was on,
    // where the shop still opens; it takes a second pause and return to begin anew.
    play("advance 3600000");
    play("resume");
    play("advance 2500");
    play("tap btn_add");
    play("expect coins_1");
    play("advance 20000");
    EXPECT_FALSE(parts.hasEnded());
    play("pause");
    play("resume");
    play("advance 20000");
    EXPECT_TRUE(parts.hasEnded());
}

TEST_F(NewRunTest, WaitsForWhatOnlyTheGameHas) {
    play("expect txt_SuiteName");
    server.faults().order("save_change times=99 status=503");
    const RunParts parts;
    {
        // With the server refusing save_change as well, the coins can be saved neither there nor
        // on the disk. Only the running game knows of them, and ending it now would lose them.
        const Refusals fullDisk(Refusals::Call::openFile, Refusals::all, "SaveDelta");
        // Goes to the driver directly, since play() would report a failure if the answer held an
        // error, and here saving has to fail.
        driver.execute("coins 5000");
        program.bus()->tell(BeginAnew{});
        driver.execute("advance 10000");
        EXPECT_FALSE(parts.hasEnded());
    }
    play("pause");
    play("resume");
    play("advance 2000");
    EXPECT_TRUE(parts.hasEnded());
    play("expect txt_Currency_Primary 5,000");
}

TEST_F(NewRunTest, MemoryDoesNotGrow) {
    constexpr int runs = 4;
    // Allowed for the last two of the four runs together, since the measuring begins after the
    // second. A run that kept 3 MB would add 6 and fail.
    constexpr double mostMB = 4;
    double before = 0;
    for (int run = 0; run < runs; ++run) {
        play("go s1g1m1");
        play("tap btn_spin");
        play("advance 20000");
        beginAnew();
        play("advance 20000");
        // The first ones fill what is kept for all.
        if (run == 1)
            before = memoryInUse();
    }
    EXPECT_LT(memoryInUse() - before, mostMB);
}
