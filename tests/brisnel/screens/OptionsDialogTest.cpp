/*
 * Drives the options dialog in a running program to check that dragging the volume slider changes
 * the sound at once, that the volume survives a restart, and that the knob is found where it was
 * left.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "brisnel/common/model/OptionsModel.h"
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
        // The scope ends the first program before the second starts with the same options, server
        // and storage, so the volume can only come from what was kept.
        Program program(options);
        Driver driver(program);
        for (const char* command : {"expect s1", "tap btn_close", "expect btnReturn", "drag btnSlider -40 0"})
            play(driver, command);
        volume = platform::Shared<sorbel::AudioEngine>()->globalVolume();
        // Both bounds lie away from 0 and 1, so a drag that did nothing or went to an end would
        // not pass for a partial one.
        EXPECT_GT(volume, 0.4);
        EXPECT_LT(volume, 0.7);
        driver.execute("quit");
    }
    Program program(options);
    Driver driver(program);
    play(driver, "expect s1");
    EXPECT_NEAR(platform::Shared<sorbel::AudioEngine>()->globalVolume(), volume, 1e-6);
}

TEST(OptionsDialogTest, TheKnobStandsWhereThePlayerHasLeftIt) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads", storage / "server.db");
    Program program(drivenGame(server.start()));
    Driver driver(program);
    // Looks the node up on each call, since the dialog is closed and reopened between the two
    // measurements.
    const auto knob = [&] {
        const platform::Node& node = driver.find("btnSlider");
        return node.bounds(node.root()).x;
    };
    for (const char* command : {"expect s1", "tap btn_close", "drag btnSlider -400 0"})
        play(driver, command);
    const double left = knob();
    for (const char* command : {"tap btnClose", "gone btnSlider", "tap btn_close", "expect btnSlider", "advance 1000"})
        play(driver, command);
    EXPECT_NEAR(knob(), left, 0.1);
}
