/*
 * Runs the client against the real server until its asset manager is announced, and checks what
 * the player is told when the index, a pack or the disk stands in the way. Faults ordered from the
 * server spoil a given number of answers and are then used up, so that a test sees the alert first
 * and the recovery after it.
 */
#include "brisnel/access/AccessFixture.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/game/GameInitEvents.h"

using namespace brisnel;

namespace {

class DlcIndexTest : public AccessFixture {
protected:
    DlcIndexTest() {
        context->bus()->on<sorbel::AssetManagerReady>([this] { ++announced; });
    }

    int announced = 0;
};

} // namespace

TEST_F(DlcIndexTest, MakesTheAssetManager) {
    // Ordered before start(), so that the first three requests for the index fail. Nobody presses
    // the alert: the client goes on asking by itself, and announces the manager once, not once for
    // each attempt.
    server.faults().order("dlc_index times=3 status=404");
    context->start();
    ASSERT_TRUE(waitForAlert());
    EXPECT_EQ(alert(), "Unable to Connect");
    ASSERT_TRUE(waitFor([&] { return announced > 0; }));
    EXPECT_EQ(announced, 1);
    EXPECT_TRUE(get<sorbel::IAssetManager>().assetPack("s1g1m1"));
    EXPECT_GT(get<sorbel::AssetManager>().remoteAssetPackBytes(), 0);
}

TEST_F(DlcIndexTest, TellsOfAPackThatCannotBeDownloaded) {
    context->start();
    ASSERT_TRUE(waitFor([&] { return announced > 0; }));
    // Ordered only now, so that nothing fetched on the way to the manager can use up the faults
    // meant for the pack.
    server.faults().order("content times=3 status=503");
    auto& assets = get<sorbel::AssetManager>();
    const auto pack = assets.assetPack("s1g2m1");
    assets.enqueuePack(pack);
    ASSERT_TRUE(waitForAlert());
    EXPECT_EQ(alert(), "Unable to Connect");
    platform::NativeAlert::visible()->press();
    // The same pack object gets loaded after the press, without being put in the queue again.
    EXPECT_TRUE(waitFor([&] { return pack->isLoaded(); }));
}

TEST_F(DlcIndexTest, WaitsForRoomOnTheDisk) {
    // Far more than any disk holds, in packs that each are as big as the index can tell.
    constexpr std::uint32_t length = 4'294'967'295;
    std::string packs;
    for (int number = 0; number < 3'000; ++number) {
        const std::string file = fmt::format("p{}-all-r1.pak", number);
        platform::files::write(storage / "content" / file, "");
        // It only says that it is long.
        std::filesystem::resize_file(storage / "content" / file, length);
        packs += fmt::format(R"({}{{"Package": {{"name": "p{}", "assetPacks": [{{"assetPack": {{
                                 "length": {}, "src": "{}", "tier": "all"}}}}]}}}})",
                             number == 0 ? "" : ",", number, length, file);
    }
    // The index needs these three configurations besides the packs: readConfigIndex throws when it
    // finds brisnel_config alone.
    platform::files::write(storage / "content/release.json", fmt::format(R"({{"DlcIndex": [{}],
                         "configuration-index": {{"brisnel_config": {{}}, "firsttime_events": {{}}, "nav": {{}}}}}})",
                                                                         packs));
    server::Server other(storage / "content");
    // Set before restart(), which hands the port to the new context.
    port = other.start();
    restart();
    context->start();
    ASSERT_TRUE(waitForAlert());
    EXPECT_EQ(alert(), "Storage Almost Full");
    // 3,000 packs of 4,294,967,295 bytes are 12,884,901,885,000 bytes, about 11.7 TB in steps of
    // 1024, which rounding up to full hundreds turns into 100 TB. The space in between is one that
    // doesn't break.
    EXPECT_THAT(platform::NativeAlert::visible()->message(), testing::HasSubstr("100\u00a0TB"));
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitForAlert());
    EXPECT_EQ(announced, 0);
}
