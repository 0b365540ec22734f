/*
 * Starts the program under conditions that it has to cope with: senseless arguments, no server,
 * windows of many widths, and files that open late or not at all. Most tests make a Program in a
 * temporary folder and move its loop on by hand, so that seconds of waiting pass without a real
 * clock. The last one builds clock, loop, mixer, stage and game itself. There, bus() tells whether
 * the game has begun: it is null until then.
 */
#include "brisnel/Program.h"

#include "Refusals.h"
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "platform/TemporaryStorage.h"
#include "platform/extension/NativeAlert.h"
#include "platform/files/KeyStore.h"
#include "server/Server.h"
#include "sorbel/assets/AssetManager.h"

#include <gtest/gtest.h>

TEST(ProgramTest, SaysWhichArgumentMakesNoSense) {
    for (auto [option, value] : {std::pair<std::string, std::string>{"--server", "localhost:8080"},
                                 {"--late", "x"},
                                 {"--latest", "2s"},
                                 {"--size", "large"}})
        try {
            // The arguments are pointers to characters that can be written to, which is why the
            // loop copies each pair instead of binding to a constant one.
            char* arguments[]{option.data(), value.data()};
            brisnel::Options::read(arguments);
            ADD_FAILURE() << option << " takes " << value;
        } catch (const std::invalid_argument& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with(option + " takes ")) << error.what();
        }
}

TEST(ProgramTest, SaysThatNobodyAnswersAtTheAddress) {
    const TemporaryStorage storage;
    const brisnel::Options options = brisnel::drivenGame(0);
    // Has to begin before the program is made, so that nothing it writes during its start is
    // missed.
    testing::internal::CaptureStderr();
    brisnel::Program program(options);
    program.loop().advance(3000);
    const std::string terminal = testing::internal::GetCapturedStderr();
    EXPECT_NE(terminal.find("No game server answers at " + *options.server), std::string::npos) << terminal;
}

TEST(ProgramTest, FindsArtForEveryWindow) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    const int port = server.start();
    // 899 and 900 lie on the two sides of a border: the first gets mdpi with factor 1, the second
    // hdpi with factor 2. Both 1950 and 5120 get xdpi with factor 4. The height stays the same, so
    // that only the width can make the difference.
    for (const auto& [width, tier] : {std::pair{899, "mdpi"}, {900, "hdpi"}, {1950, "xdpi"}, {5120, "xdpi"}}) {
        brisnel::Options options = brisnel::drivenGame(port);
        options.width = width;
        options.height = 100;
        brisnel::Program program(options);
        ASSERT_TRUE(program.loop().runUntil([] { return sorbel::AssetManager::current() != nullptr; }, 10'000));
        const auto& category = sorbel::AssetManager::currentDeviceCategory();
        EXPECT_EQ(category.name, tier) << width;
        EXPECT_EQ(category.scaleFactor, category.name == "mdpi" ? 1 : category.name == "hdpi" ? 2 : 4);
    }
}

TEST(ProgramTest, BeginsHoweverLateTheDiskTellsWhoPlays) {
    const TemporaryStorage storage;
    // Stands for an earlier run in this folder. The secret then belongs to a player who goes on,
    // and not to one from before a new installation.
    platform::files::write(storage / "FirstTimePlay.bin", "by an earlier run");
    platform::KeyStore().set("secret", "of the player");
    brisnel::Options options = brisnel::drivenGame(0);
    // A driven program has to begin at once and could not wait for the key store.
    options.isDriven = false;
    std::optional<Refusals> slowCard(std::in_place, Refusals::Call::openFile, Refusals::all, "keystore");
    brisnel::Program program(options);
    program.loop().advance(1500);
    EXPECT_FALSE(program.bus());
    slowCard.reset();
    EXPECT_TRUE(program.loop().runUntil([&] { return program.bus() != nullptr; }, 5000));
    // A store that can't be read yet must not pass for an empty one, or the player's secret would
    // be replaced.
    EXPECT_EQ(platform::KeyStore().get("secret"), "of the player");
}

/// Nothing could take their place. The game itself is in the test's hands here, since a program that is driven has to
/// begin at once.
TEST(ProgramTest, NamesWhatTheDeviceNeverLetsItUse) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    const brisnel::Options options = brisnel::drivenGame(server.start());
    const auto play = [](brisnel::Driver& driver, const char* command) {
        brisnel::play(driver, command, std::source_location::current());
    };
    {
        // This program only leaves 5,000 coins in the folder. It has to be gone before the loop
        // below is made, hence the block.
        brisnel::Program program(options);
        brisnel::Driver driver(program);
        play(driver, "expect txt_SuiteName");
        play(driver, "coins 5000");
    }
    for (const char* const refused : {"keystore", "assets-storage"}) {
        SCOPED_TRACE(refused);
        // Each object here needs those above it, and they go in the opposite order: the game
        // before its stage, and both before the loop and the clock. Every round makes them anew,
        // so nothing of one refusal reaches the next.
        platform::SteppedClock clock;
        const platform::Clock::Replacement replacement(clock);
        platform::Loop loop(&clock);
        platform::Mixer mixer(platform::Mixer::Output::clock);
        const auto stage = platform::create<platform::NativeStage>(options.width, options.height, options.visibility);
        std::optional<Refusals> lasting(std::in_place, Refusals::Call::openFile, Refusals::all, refused);
        const auto game = platform::create<brisnel::BrisnelMain>(stage, options);
        loop.advance(60'000);
        ASSERT_TRUE(platform::NativeAlert::visible());
        EXPECT_EQ(platform::NativeAlert::visible()->title(), "No Access to Files");
        EXPECT_NE(platform::NativeAlert::visible()->message().find(storage.directory()), std::string::npos);
        lasting.reset();
        platform::NativeAlert::visible()->press();
        ASSERT_TRUE(loop.runUntil([&] { return game->bus() != nullptr; }, 1000));
        // Can't be made any earlier, as it takes the bus, which is there only once the alert has
        // been answered and the game has begun.
        brisnel::Driver driver(stage, game->bus());
        play(driver, "expect txt_Currency_Primary 5,000");
        EXPECT_FALSE(platform::NativeAlert::visible());
    }
}
