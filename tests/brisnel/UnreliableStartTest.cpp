/*
 * Starts the whole game against a local server and checks where it gets in spite of failing
 * requests, a slow network, a full disk, unreadable files or a broken extension. The tests make a
 * temporary storage, then a server, then a Program, whose loop runs until a condition holds or a
 * limit is reached. The order matters, as locals are destroyed in reverse: the program ends before
 * the server and the storage that it uses.
 */
#include "Refusals.h"
#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/auth/AuthService.h"
#include "platform/FullDisk.h"
#include "platform/TemporaryStorage.h"
#include "platform/extension/NativeAlert.h"
#include "platform/http/HttpSource.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <random>

using namespace brisnel;

namespace {

class UnreliableStartTest : public testing::TestWithParam<int> {
protected:
    // From 0 to end - 1, so end has to be at least 1.
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

    std::string randomFault() {
        constexpr const char* endpoints[] = {
            "orx_oauth_anon", "authorize_proto", "bootstrap_proto",   "dlc_index",        "config_index",
            "content",        "tessikId",        "get_configuration", "get_player_proto", "get_player_stats_proto"};
        constexpr const char* faults[] = {"status=500", "status=503", "status=401", "status=404",
                                          "status=202", "status=409", "body=cut",   "delay=600000"};
        // Gives, for example, "content times=3 status=503". The number of times is from 1 to 4.
        return fmt::format("{} times={} {}", endpoints[upTo(std::size(endpoints))], 1 + upTo(4),
                           faults[upTo(std::size(faults))]);
    }

private:
    // The test's parameter is the seed, so a failing case can be run again with the same random
    // numbers.
    std::mt19937 _random{static_cast<unsigned>(GetParam())};
};

/// Facebook, when it can't do anything.
class BrokenNetwork : public platform::Described<BrokenNetwork, platform::Extension> {
public:
    static constexpr const char* id = "com.ombrix.facebook";

    // It counts as supported, so what goes wrong is its start: Init throws.
    BrokenNetwork() {
        add("IsSupported", [] { return true; });
        add("IsAuthenticated", [] { return false; });
        add("Init", [] { throw std::runtime_error("It is broken"); });
    }
};

} // namespace

/// Whatever the server does wrong at first, the player who tries again gets to the home screen.
TEST_P(UnreliableStartTest, EndsAtTheHomeScreen) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    const Options options = drivenGame(server.start());
    // All runs share the storage and the server, so each begins with what the disturbed ones
    // before it have left.
    for (int run = 0; run < 8; ++run) {
        std::string faults;
        for (int count = 1 + upTo(4); count > 0; --count) {
            const std::string fault = randomFault();
            server.faults().order(fault);
            faults += fault + "; ";
        }
        Program program(options);
        // Pressing each alert stands for the player who tries again. It happens within the
        // condition because an alert can come at any time while the loop runs.
        const auto isHome = [&] {
            if (auto* alert = platform::NativeAlert::visible())
                alert->press();
            return platform::Shared<sorbel::MainViewManager>()->currentScreenView() != nullptr;
        };
        ASSERT_TRUE(program.loop().runUntil(isHome, 600'000)) << faults;
    }
}

// The end of the range isn't included, so the seeds are 3 to 10: eight cases with eight starts
// each.
INSTANTIATE_TEST_SUITE_P(Seeds, UnreliableStartTest, testing::Range(3, 11));

/// As in a train: 30 kB/s, and every 20 seconds all connections break. The pictures are those of an ordinary phone.
TEST(StartTest, TakesNoLongerOnABreakingNetworkThanItsBytes) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", {});
    Options options = drivenGame(server.start());
    options.width = 1136;
    options.height = 640;
    Program program(options);
    program.loop().source<platform::HttpSource>().simulate(
        platform::SlowNetwork{.bytesPerMs = 30, .delayMs = 400, .msBetweenBreaks = 20'000});
    const platform::Shared<sorbel::MainViewManager> views;
    // At 30 bytes per ms, no more than 750 kB can arrive within this limit.
    EXPECT_TRUE(program.loop().runUntil([&] { return views->currentScreenView() != nullptr; }, 25'000));

    // Two megabytes, which come in the background already.
    const platform::Shared<sorbel::ScreenNavigationContext> screens;
    screens->goToScreen({"", "", "s1g2m1"});
    // At 30 bytes per ms, two megabytes take about 67 seconds, so a third of the limit is left for
    // delays and breaks.
    EXPECT_TRUE(program.loop().runUntil([&] { return screens->getCurrentScreenKey() == "s1g2m1"; }, 100'000));
    // The breaks have to be bridged without asking the player.
    EXPECT_EQ(platform::NativeAlert::visible(), nullptr);
}

/// The mark of the first run had no room. Without it, the next run forgets the account of this one.
TEST(StartTest, KeepsTheAccountOfAFirstRunOnAFullDisk) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", {});
    const Options options = drivenGame(server.start());
    const auto accountIn = [](Program& program) {
        const platform::Shared<sorbel::MainViewManager> views;
        EXPECT_TRUE(program.loop().runUntil([&] { return views->currentScreenView() != nullptr; }, 60'000));
        return platform::Shared<AuthService>()->orxId();
    };
    std::string account;
    {
        // Optional, so that the disk can have room again while the program still runs.
        std::optional<FullDisk> fullDisk(std::in_place);
        Program program(options);
        ASSERT_TRUE(program.loop().runUntil([] { return platform::NativeAlert::visible() != nullptr; }, 60'000));
        EXPECT_EQ(platform::NativeAlert::visible()->title(), "Storage Almost Full");
        // The room is back before the press, so that the start can go on from the alert to the
        // home screen.
        fullDisk.reset();
        platform::NativeAlert::visible()->press();
        account = accountIn(program);
    }
    Program program(options);
    EXPECT_EQ(accountIn(program), account);
}

/// All but who plays can be had again, or can be done without.
TEST(StartTest, NeedsNoFilesThatCanNeverBeReadAgain) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", {});
    const Options options = drivenGame(server.start());
    // Each call is a whole run of the game, whose program has ended when it returns.
    const auto isHome = [&] {
        Program program(options);
        const platform::Shared<sorbel::MainViewManager> views;
        return program.loop().runUntil([&] { return views->currentScreenView() != nullptr; }, 60'000);
    };
    ASSERT_TRUE(isHome());
    std::vector<std::filesystem::path> files;
    // The files of the first run, except for the keystore, become unreadable for the second one.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(storage.directory()))
        if (entry.is_regular_file() && !entry.path().filename().string().starts_with("keystore"))
            files.push_back(entry);
    const BadSectors badSectors(files);
    EXPECT_TRUE(isHome());
}

TEST(StartTest, NeedsNoNetworkThatCantBegin) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", {});
    platform::Extension::provide(BrokenNetwork::id, "", [] { return platform::create<BrokenNetwork>(); });
    {
        Program program(drivenGame(server.start()));
        const platform::Shared<sorbel::MainViewManager> views;
        EXPECT_TRUE(program.loop().runUntil([&] { return views->currentScreenView() != nullptr; }, 60'000));
    }
    // Comes after the program's block has ended, and keeps the broken extension from the tests
    // that follow.
    platform::Extension::withdraw(BrokenNetwork::id, "");
}

TEST(StartTest, LeadsFromAnOldVersionToTheNewOne) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    server.faults().order("config_index status=404");
    server.faults().order("version_check status=410");
    std::string page;
    Program program(drivenGame(server.start()));
    // The handler writes to page, which is declared before the program and so outlives it.
    program.stage()->pageOpened.add([&](const std::string& url) { page = url; });
    ASSERT_TRUE(program.loop().runUntil([] { return platform::NativeAlert::visible() != nullptr; }, 60'000));
    platform::NativeAlert::visible()->press();
    // Gives the loop time to act on the press.
    program.loop().advance(100);
    EXPECT_TRUE(page.ends_with("/pages/update-en")) << page;
}

/// Whatever it waits for at that moment has to go with it, which the sanitizers watch.
TEST(StartTest, CanBeLeftAtAnyMoment) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    Options options = drivenGame(server.start());
    options.lateness = 1;
    constexpr double longestMs = 1000;
    constexpr double stepMs = 90;
    // Leaves the game after 0, 90, 180 and so on up to 990 ms, which makes twelve starts.
    for (double ms = 0; ms < longestMs; ms += stepMs) {
        // A new storage in each round makes each start a first one, instead of going on from what
        // the last has stored.
        const TemporaryStorage newDevice;
        Program program(options);
        program.loop().advance(ms);
    }
}
