/*
 * Starts the whole program against a local server and compares the order of its start events. Each
 * run takes a device profile and a lateness from the test's parameters, passes them on as options,
 * and lasts until a first screen is shown.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <tuple>

using namespace brisnel;

namespace {

using Profile = platform::Device::Profile;

class StartOrderTest : public testing::TestWithParam<std::tuple<Profile, int>> {
protected:
    /// Starts the game, and says which of these events came, in their order.
    std::vector<std::string> start(const std::vector<std::string>& events) {
        Program program(_options);
        std::vector<std::string> heard;
        for (const std::string& event : events)
            program.bus()->addEventListener(event, [&heard, event] { heard.push_back(event); });
        const auto& views = *platform::Injector::current().get<sorbel::MainViewManager>();
        // Fails after 60,000 ms without a screen, but still returns what was heard, so the
        // comparison shows how far the start came.
        EXPECT_TRUE(program.loop().runUntil([&] { return views.currentScreenView() != nullptr; }, 60'000));
        return heard;
    }

private:
    // The order of these three matters: the server keeps its database in the storage, and the
    // options need the server's start. They are destroyed the other way round.
    TemporaryStorage _storage;
    server::Server _server{PACKED_CONTENT "/downloads", _storage / "server.db"};
    Options _options = [this] {
        Options options = drivenGame(_server.start());
        options.profile = std::get<Profile>(GetParam());
        options.lateness = std::get<int>(GetParam());
        return options;
    }();
};

} // namespace

/// Whatever comes first of what is loaded side by side, on each kind of device.
TEST_P(StartOrderTest, BringsEachEventOnceAndAfterWhatItNeeds) {
    const std::vector<std::string> events{"RequestBootstrapCommand_COMPLETE",

                                          "AuthorizeSuccess",
                                          "AuthEvent_AUTHENTICATED",
                                          "SlotEvents_CheckForUnlocks",
                                          "Set_Home",
                                          "GetPlayerStatsSuccess",
                                          "InitGameAudioCommand_START",
                                          "GameInitEvents_Audio",
                                          "LoadNavigationConfigCommand_START",
                                          "LoadNavigationConfigCommand_COMPLETE",
                                          "BrisnelStartupCommand_COMPLETE"};
    // Comparing whole lists finds a missing event, a repeated one and a wrong order alike. The
    // names are both what is listened for and what is expected.
    EXPECT_EQ(start(events), events);
}

// Four profiles with two values of lateness each make eight runs.
INSTANTIATE_TEST_SUITE_P(Devices, StartOrderTest,
                         testing::Combine(testing::Values(Profile::desktop, Profile::android, Profile::amazon,
                                                          Profile::ios),
                                          testing::Values(1, 2)));
