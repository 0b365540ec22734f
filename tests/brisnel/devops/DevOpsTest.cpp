/*
 * Checks two development aids: a service that spoils download addresses and packs at random, and a
 * cache that keeps a stack of maps and their states. Chance is replaced by a fixed number, and the
 * cache's signals are gathered in one string, so both can be compared exactly.
 */
#include "brisnel/devops/ChaosMonkeyService.h"
#include "brisnel/devops/MapStatCache.h"
#include "platform/TemporaryStorage.h"
#include "platform/runtime/Random.h"

#include <gtest/gtest.h>

using namespace brisnel;
using platform::create;

TEST(ChaosMonkeyServiceTest, BreaksDownloadsWhileItIsEnabled) {
    const TemporaryStorage storage;
    double drawn = 0.2;
    // The source reads the local variable by reference, so a new value steers the next draws, and
    // it must not be used after this test.
    platform::Random::setSource([&drawn] { return drawn; });
    const auto monkey = create<ChaosMonkeyService>(create<BrisnelFilePaths>(create<sorbel::SorbelExtension>()));
    const auto pack = create<sorbel::FileAssetPack>(storage / "fruit-hdpi-r1.pak", "http://127.0.0.1/", 7, 100);
    EXPECT_EQ(monkey->goBananas({.cdnUrl = "nav.pb"}).cdnUrl, "nav.pb");
    EXPECT_EQ(monkey->stickFingerInLightSocket(pack), pack);

    monkey->setEnabled(true);
    EXPECT_EQ(monkey->goBananas({.cdnUrl = "nav.pb"}).cdnUrl, "nav.pb.bananas");
    const auto other = monkey->stickFingerInLightSocket(pack);
    EXPECT_EQ(other->fullName(), "fruit-hdpi-r1.pak.2");
    EXPECT_EQ(other->crc(), 7);
    drawn = 0.3;
    EXPECT_EQ(monkey->goBananas({.cdnUrl = "nav.pb"}).cdnUrl, "nav.pb");
    // With 0.3 nothing is spoiled, and the altered pack is exchanged for the very object it came
    // from.
    EXPECT_EQ(monkey->stickFingerInLightSocket(other), pack);
    platform::Random::seed(1);
}

TEST(MapStatCacheTest, TellsOfTheMapOnTop) {
    MapStatCache cache;
    std::string heard;
    cache.topMapUpdated.add(
        [&](const std::string& former, const std::string& top) { heard += former + ">" + top + " "; });
    cache.pushMap("a");
    cache.pushMap("a");
    cache.pushMap("b");
    EXPECT_EQ(cache.popMap(), "b");
    cache.clearMapStack();
    EXPECT_EQ(cache.popMap(), "");
    // The second push of "a" and the pop from the empty stack tell nothing; clearing tells of the
    // change to "".
    EXPECT_EQ(heard, ">a a>b b>a a> ");

    cache.setMapStatus({"a", MapStat::STATE_NEW});
    EXPECT_EQ(cache.getMapStatus("a")->mapState, MapStat::STATE_NEWLY_UNLOCKED);
    EXPECT_FALSE(cache.getMapStatus("b"));
}
