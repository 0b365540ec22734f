#include "brisnel/Program.h"

#include "brisnel/DrivenGame.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"
#include "sorbel/assets/AssetManager.h"

#include <gtest/gtest.h>

TEST(ProgramTest, FindsArtForEveryWindow) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    const int port = server.start();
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
