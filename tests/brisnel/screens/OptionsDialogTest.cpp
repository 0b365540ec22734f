#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "platform/context/Injector.h"
#include "server/Server.h"
#include "sorbel/audio/AudioEngine.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(OptionsDialogTest, TheVolumeIsHeardAtOnceAndKeptWhenTheGameEnds) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    const Options options = drivenGame(server.start());
    double volume = 0;
    {
        Program program(options);
        Driver driver(program);
        for (const char* command : {"expect s1", "tap btn_close", "expect btnReturn", "drag btnSlider -40 0"})
            EXPECT_EQ(driver.execute(command)["ok"], true) << command;
        volume = platform::Shared<sorbel::AudioEngine>()->globalVolume();
        EXPECT_GT(volume, 0.4);
        EXPECT_LT(volume, 0.7);
        driver.execute("quit");
    }
    Program program(options);
    Driver driver(program);
    EXPECT_EQ(driver.execute("expect s1")["ok"], true);
    EXPECT_NEAR(platform::Shared<sorbel::AudioEngine>()->globalVolume(), volume, 1e-6);
}

TEST(OptionsDialogTest, TheKnobStandsWhereThePlayerHasLeftIt) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    Program program(drivenGame(server.start()));
    Driver driver(program);
    const auto play = [&](std::initializer_list<const char*> commands) {
        for (const char* command : commands)
            EXPECT_EQ(driver.execute(command)["ok"], true) << command;
    };
    const auto knob = [&] {
        const platform::Node& node = driver.find("btnSlider");
        return node.bounds(node.root()).x;
    };
    play({"expect s1", "tap btn_close", "drag btnSlider -400 0"});
    const double left = knob();
    play({"tap btnClose", "gone btnSlider", "tap btn_close", "expect btnSlider", "advance 1000"});
    EXPECT_NEAR(knob(), left, 0.1);
}
