/*
 * Runs the whole program headless, sends it text commands through a driver, and judges it by the
 * answers and by which nodes are found in the display tree. Each test calls start() first, since
 * that makes the program and the driver which the other helpers use.
 */
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/files/Files.h"
#include "platform/runtime/Device.h"

#include <gtest/gtest.h>

using namespace brisnel;

namespace {

/// Plays the showcase through the window, as a player would.
class ShellTest : public testing::Test {
protected:
    // The current device belongs to the whole process, so a test that starts with the android
    // profile would otherwise leave it to the tests after it.
    ~ShellTest() override { platform::Device::current() = platform::Device::of(platform::Device::Profile::desktop); }

    void start(std::vector<std::string> arguments) {
        arguments.insert(arguments.end(), {"--headless", "--drive"});
        std::vector<char*> pointers;
        // The pointers lead into the strings of arguments, so they are taken only after the last
        // insertion, which could move those strings.
        for (std::string& argument : arguments)
            pointers.push_back(argument.data());
        platform::files::setApplicationDirectory(APPLICATION_SOURCES);
        program = std::make_unique<Program>(Options::read(pointers));
        driver = std::make_unique<Driver>(program->stage(), program->bus());
    }
    Driver::Answer play(const std::string& command) {
        const Driver::Answer answer = driver->execute(command);
        EXPECT_TRUE(answer.contains("ok")) << command << ": " << answer;
        return answer;
    }
    bool has(const std::string& node) const { return driver->execute("tree " + node).contains("ok"); }
    // Asks by a drag whether the node takes input, because a tap on Views would also change the
    // screen.
    bool isTouchable(const std::string& node) const {
        return driver->execute("drag " + node + " 500 0").contains("ok");
    }

    std::unique_ptr<Program> program;
    std::unique_ptr<Driver> driver;
};

} // namespace

TEST_F(ShellTest, ChangesScreensDirectlyAndBehindACurtain) {
    start({});
    EXPECT_TRUE(has("pictures") && !has("views"));
    play("tap Views");
    EXPECT_TRUE(has("views") && !has("pictures"));
    play("tap Curtain");
    play("advance 200");
    // After 200 the old screen still stands behind the curtain, and after 1200 both are gone.
    EXPECT_TRUE(has("views") && has("curtain"));
    EXPECT_FALSE(isTouchable("Views"));
    play("advance 1000");
    EXPECT_TRUE(has("pictures") && !has("views") && !has("curtain"));
    EXPECT_TRUE(isTouchable("Views"));
}

TEST_F(ShellTest, StacksDialogs) {
    start({});
    play("tap Views");
    play("tap Note");
    play("tap Another");
    // Both dialogs are named note, and the path finds the upper one until it is closed.
    EXPECT_EQ(play("text note/message")["text"], "One more.");
    EXPECT_FALSE(isTouchable("Views"));
    play("tap Close");
    EXPECT_EQ(play("text note/message")["text"], "A dialog.");
    play("tap Close");
    EXPECT_FALSE(has("note"));
    EXPECT_TRUE(isTouchable("Views"));
}

TEST_F(ShellTest, TellsDevelopersOfErrors) {
    start({"--development"});
    play("tap Views");
    play("tap Error");
    EXPECT_NE(play("text error")["text"].get<std::string>().find("looks to a developer"), std::string::npos);
    play("tap error/close");
    EXPECT_FALSE(has("error"));
}

TEST_F(ShellTest, RestsInTheBackgroundAndLeavesByTheBackKey) {
    start({"--profile", "android"});
    play("pause");
    // The wait must run out, as a paused game doesn't resume by itself.
    EXPECT_TRUE(driver->execute("wait GameEvents_RESUMED 2000").contains("error"));
    play("resume");
    play("tap Views");
    EXPECT_FALSE(program->loop().isStopped());
    play("back");
    EXPECT_TRUE(program->loop().isStopped());
}
