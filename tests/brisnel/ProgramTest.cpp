#include "brisnel/Program.h"

#include "platform/files/Files.h"
#include "sorbel/assets/AssetManager.h"

#include <gtest/gtest.h>

using brisnel::Options;

TEST(ProgramTest, FindsArtForEveryWindow) {
    platform::files::setApplicationDirectory(PACKED_CONTENT "/application");
    for (const auto& [width, tier] : {std::pair{899, "mdpi"}, {900, "hdpi"}, {1950, "xdpi"}, {5120, "xdpi"}}) {
        Options options;
        options.width = width;
        options.height = 100;
        options.visibility = platform::NativeStage::Visibility::headless;
        options.isDriven = true;
        const brisnel::Program program(options);
        const auto& category = sorbel::AssetManager::currentDeviceCategory();
        EXPECT_EQ(category.name, tier) << width;
        EXPECT_EQ(category.scaleFactor, category.name == "mdpi" ? 1 : category.name == "hdpi" ? 2 : 4);
    }
}
