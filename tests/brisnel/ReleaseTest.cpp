/*
 * Changes the content that a server offers and checks how a game copes that was built without
 * knowing of it. A test edits the public parts of ReleasedContent, and release() writes them into
 * the server's folder. Then start() makes the program and its driver, which play() needs.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/ReleasedContent.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gmock/gmock.h>

using namespace brisnel;

namespace {

/// A game that goes on while the content beside it is released anew.
class ReleaseTest : public testing::Test {
protected:
    void start() {
        program.emplace(drivenGame(port));
        driver.emplace(*program);
        play("expect txt_SuiteName");
    }
    void play(const std::string& command, std::source_location line = std::source_location::current()) {
        brisnel::play(*driver, command, line);
    }

    // The order counts: making the content already releases it once, so the server finds a release
    // in its folder. The program comes later, in start(), so that a test can change the content
    // first.
    const TemporaryStorage storage;
    ReleasedContent content{storage / "content"};
    server::Server server{content.folder(), storage / "server.db"};
    const int port = server.start();
    std::optional<Program> program;
    std::optional<Driver> driver;
};

} // namespace

TEST_F(ReleaseTest, OffersNoMachineThatIsNewerThanTheGame) {
    proto::SlotConfig machine = content.catalogue.suites[0].slots[1];
    machine.id = "s1g5m1";
    content.catalogue.suites[0].slots.push_back(machine);
    content.tournaments.series[0].slots = {"s1g5m1"};
    content.release();
    start();
    EXPECT_FALSE(platform::Shared<BrisnelConfigModel>()->getSlotConfigById("s1g5m1"));
    for (const char* command :
         {"level 3", "advance 20000", "send TournamentsContextEvent_OpenTournamentsDialog", "advance 5000"}) {
        // Not play(), since only the answer to "seen" matters here: the machine must not turn up
        // anywhere on the way.
        driver->execute(command);
        EXPECT_THAT(driver->execute("seen").dump(), testing::Not(testing::HasSubstr("s1g5m1"))) << command;
    }
}

TEST_F(ReleaseTest, SellsNothingThatThisGameHasNoPictureOf) {
    proto::StoreConfig::Offer offer = content.store.offers[1];
    offer.id = "coins_of_spring";
    content.store.offers.push_back(offer);
    content.release();
    start();
    for (const char* command : {"tap btn_add", "expect coins_2", "! expect coins_of_spring"})
        play(command);
}

TEST_F(ReleaseTest, WhoPlaysGoesOnWithTheFormerOne) {
    start();
    // Files get names with a new revision and the former ones stay in the folder, so the game can
    // still download what its own index lists.
    content.release();
    for (const char* command : {"go s1g2m1", "expect btn_spin", "go s2", "expect txt_SuiteName"})
        play(command);
}
