/*
 * Covers the choice of a game server at the start, first the reading of the list and then a whole
 * program that fetches it, shows it and plays on the chosen server.
 */
#include "brisnel/devops/GameServerPicker.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;
using testing::Pair;

TEST(GameServerPickerTest, ReadsALineForEachServer) {
    // The empty line, the one without a name and the one without "=" are dropped. The later "a"
    // replaces the earlier, and the address of "b" ends before its second "=".
    EXPECT_THAT(readServerList("a=http://a/\r\n\n=http://nobody/\nb=http://b/?x=1\nc\na=http://last/"),
                ElementsAre(Pair("a", "http://last/"), Pair("b", "http://b/?x")));
}

/// The start waits for the list and the choice, and then goes on there.
TEST(GameServerPickerTest, PlaysOnTheServerThatIsChosen) {
    const TemporaryStorage storage;
    server::Server game{PACKED_CONTENT "/downloads", storage / "server.db"};
    server::Server lists{storage.directory()};
    Options options = drivenGame(1);
    platform::files::write(storage / "servers",
                           "gone=http://127.0.0.1:1\nhere=http://127.0.0.1:" + std::to_string(game.start()));
    options.serverList = "http://127.0.0.1:" + std::to_string(lists.start()) + "/content/servers";
    // Four refusals come first, so the title can appear only if the list is asked for again.
    lists.faults().order("content status=503 times=4");
    Program program(options);
    Driver driver(program);
    for (const char* command : {"expect plainTitle Select a Server", "tap plainButton1", "expect txt_SuiteName"})
        EXPECT_TRUE(driver.execute(command).contains("ok")) << command;
}
