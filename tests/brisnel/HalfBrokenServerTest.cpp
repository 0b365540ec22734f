/*
 * Plays while thirteen services beside the game fail in the same way, and checks that no alert
 * comes up and that saving works in the end. The server is well until the game has started; then
 * the faults are ordered, and after the spins and a pause they are lifted. The test runs once for
 * each fault listed at the end.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gtest/gtest.h>

using namespace brisnel;

namespace {

/// What fails when the game has been started. The player waits for none of it.
constexpr const char* sideServices[] = {"session",
                                        "save_change",
                                        "get_player_stats_proto",
                                        "tournaments_user",
                                        "tournaments_all",
                                        "store_catalogue",
                                        "version_check",
                                        "sendPushNotification",
                                        "tessikId",
                                        "get_link",
                                        "analytics_change",
                                        "stats",
                                        "logs"};

class HalfBrokenServerTest : public testing::TestWithParam<const char*> {};

} // namespace

TEST_P(HalfBrokenServerTest, KeepsNobodyFromPlaying) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    Program program(drivenGame(server.start()));
    Driver driver(program);
    // ASSERT_FALSE leaves only this lambda: the rest of its list is skipped, but the test goes on
    // with the next list.
    const auto play = [&](std::initializer_list<const char*> commands) {
        for (const char* command : commands) {
            const Driver::Answer answer = driver.execute(command);
            ASSERT_FALSE(answer.contains("error")) << command << ": " << answer;
        }
    };
    play({"expect txt_SuiteName"});
    // An order reads like "session times=10000 status=500": the service, how often, and the fault
    // of this run. Further down, the name alone lifts it.
    for (const char* service : sideServices)
        server.faults().order(std::string(service) + " times=10000 " + GetParam());
    play({"go s1g1m1", "expect btn_spin"});
    // Free spins, or the first pack of cards, would lead elsewhere.
    constexpr const char* plainSpin = "next 9 10 14 21 29";
    // The command in plainSpin is given anew before each tap, and the alert is looked for after
    // each spin, so a failure shows at the spin where it came up.
    for (int spin = 0; spin < 12; ++spin)
        play({plainSpin, "tap btn_spin", "advance 5000", "! expect nativeAlert"});
    play({"pause", "advance 60000", "resume", "advance 60000", "! expect nativeAlert", plainSpin, "tap btn_spin"});

    // When it is well again, nothing is lost.
    for (const char* service : sideServices)
        server.faults().order(service);
    // save_change has failed until now, so a save that succeeds within this time shows that the
    // game has tried again.
    play({"wait SaveResponseEvent_SAVE_RESPONSE_SAVE_SUCCESSFUL 60000", "! expect nativeAlert"});
}

INSTANTIATE_TEST_SUITE_P(Faults, HalfBrokenServerTest,
                         testing::Values("status=500", "status=503", "status=404", "status=401", "body=cut",
                                         "body=empty", "delay=600000"));
