/*
 * Ends a program soon after one of three actions and checks that nothing of it is left. RunParts
 * is made while the program still lives but kept outside its block, so that it can be asked once
 * program and driver are gone.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/RunParts.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

using namespace brisnel;

TEST(EndedProgramTest, LeavesNothingThatActsOnTheNext) {
    const TemporaryStorage storage;
    server::Server server{PACKED_CONTENT "/downloads"};
    const int port = server.start();
    for (const char* const way : {"tap btn_add", "tap btnTournaments", "go s1g1m1"}) {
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
