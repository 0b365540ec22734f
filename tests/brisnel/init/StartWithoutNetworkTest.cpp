/*
 * Starts the game while the network is down and expects the lobby soon after it is back. A first
 * run signs in with the accounts of the test parameter, which can be none. Each later run begins
 * under an outage that two timers end, one for the extensions and one for the server. All runs use
 * the same storage and server, so the sign-ins have to come before the outages.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "platform/TemporaryStorage.h"
#include "platform/context/Injector.h"
#include "platform/extension/Extension.h"
#include "platform/runtime/Timer.h"
#include "server/Server.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

using namespace brisnel;

namespace {

/// By which a player signs in with an account that opens the game.
using Taps = std::array<const char*, 3>;
constexpr Taps google{"tap btnGoogle", "tap componentGoogle/button", "tap gamesPlayerKim"};
constexpr Taps facebook{"tap btnFacebook", "tap componentFacebook/button", "tap facebookChoice0"};

class StartWithoutNetworkTest : public testing::TestWithParam<std::vector<Taps>> {};

} // namespace

TEST_P(StartWithoutNetworkTest, LeadsToTheLobbySoonAfterAllIsWell) {
    const TemporaryStorage storage;
    server::Server server{PACKED_CONTENT "/downloads"};
    Options options = drivenGame(server.start());
    options.profile = platform::Device::Profile::android;
    {
        // The block ends this program before the next is made, so that two games don't run at once
        // on the same storage.
        Program game(options);
        Driver driver(game);
        for (const auto& [button, network, person] : GetParam())
            for (const char* const command : {button, network, person, "tap btnContinue", "gone btnContinue"})
                play(driver, command, std::source_location::current());
    }

    struct Outage {
        double accountsMs;
        double serverMs;
    };
    // In {1000, 11'000} the extensions are back after one second and the server after eleven. The
    // clock is first moved to the later of the two, and the 20'000 count from there.
    for (const auto& [accountsMs, serverMs] : {Outage{500, 0}, {5000, 5000}, {1000, 11'000}, {40'000, 40'000}}) {
        platform::Extension::isOffline = true;
        if (serverMs > 0)
            server.faults().order("bootstrap_proto times=1000 status=503");
        Program game(options);
        platform::after(accountsMs, [] { platform::Extension::isOffline = false; });
        platform::after(serverMs, [&] { server.faults().order("bootstrap_proto"); });
        game.loop().advance(std::max(accountsMs, serverMs));
        const platform::Shared<sorbel::ScreenNavigationContext> screens;
        EXPECT_TRUE(game.loop().runUntil([&] { return screens->getCurrentScreenKey() == "s1"; }, 20'000))
            << accountsMs << ' ' << serverMs;
    }
}

INSTANTIATE_TEST_SUITE_P(Accounts, StartWithoutNetworkTest,
                         testing::Values(std::vector<Taps>(), std::vector{google}, std::vector{facebook},
                                         std::vector{google, facebook}));
