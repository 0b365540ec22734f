#include "brisnel/common/model/OptionsModel.h"

#include "Refusals.h"
#include "platform/FullDisk.h"
#include "platform/TemporaryStorage.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(OptionsModelTest, KeepsTheOptions) {
    const TemporaryStorage storage;
    const auto paths = platform::create<BrisnelFilePaths>(nullptr);
    const auto injector = platform::create<platform::Injector>();
    injector->serveApplication();
    injector->mapValue(paths);
    const auto file = paths->appDataDirectory() / "options-config";

    // What is set before the options are loaded holds, and overwrites nothing.
    OptionsModel first;
    EXPECT_FALSE(first.loadConfig());
    first.setPushNotes(true);
    first.saveConfig();
    EXPECT_FALSE(exists(file));
    EXPECT_EQ(first.volume(), 1);
    first.initWithConfig({.volume = 0.5F, .shareUsage = true, .pushNotes = false});
    first.saveConfig();
    EXPECT_EQ(file_size(file), 9);

    OptionsModel next;
    EXPECT_TRUE(next.loadConfig());
    EXPECT_EQ(next.volume(), 0.5);
    EXPECT_TRUE(next.shareUsage());
    EXPECT_TRUE(next.pushNotes());

    // Each account has its own, whoever the device knew first. The volume is the device's, also for a newcomer.
    EXPECT_TRUE(next.loadConfig("ann"));
    next.setVolume(0);
    EXPECT_FALSE(next.loadConfig("bob"));
    next.initWithConfig({.volume = 0.25F, .shareUsage = false});
    OptionsModel later;
    EXPECT_TRUE(later.loadConfig());
    EXPECT_FALSE(later.shareUsage());
    EXPECT_EQ(later.volume(), 0);
    later.setVolume(0.5);
    EXPECT_TRUE(later.loadConfig("ann"));
    EXPECT_TRUE(later.shareUsage());
    EXPECT_EQ(later.volume(), 0.5);

    // The next account is played on a full disk, too.
    {
        const FullDisk disk;
        EXPECT_FALSE(later.loadConfig("eve"));
        later.initWithConfig({.volume = 0.75F});
        later.saveConfig();
    }
    later.saveConfig();
    EXPECT_TRUE(OptionsModel().loadConfig("eve"));

    // What can't be read now is there in the next run, whoever plays meanwhile.
    {
        const Refusals refusals(Refusals::Call::openFile, Refusals::all, "options-config");
        OptionsModel defaults;
        EXPECT_FALSE(defaults.loadConfig());
        EXPECT_FALSE(defaults.loadConfig("ann"));
        defaults.initWithConfig({.volume = 0.25F});
        defaults.saveConfig();
        defaults.loadConfig("bob");
    }
    OptionsModel again;
    EXPECT_TRUE(again.loadConfig());
    EXPECT_EQ(again.volume(), 0.5);

    // One that is damaged doesn't stay.
    platform::files::write(file, platform::files::read(file) + platform::files::read(file));
    EXPECT_FALSE(OptionsModel().loadConfig());
    EXPECT_FALSE(exists(file));
}
