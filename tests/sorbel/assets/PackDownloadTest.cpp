#include "Refusals.h"
#include "sorbel/assets/AssetFixture.h"
#include "sorbel/assets/BinaryAsset.h"
#include "sorbel/assets/DownloadingQueue.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;

namespace {

class PackDownloadTest : public AssetFixture {
protected:
    void SetUp() override {
        servePack("slots-hdpi-r1.pak", {{"a.txt", std::string(100'000, 'a')}, {"b.txt", "B"}});
        start();
    }
    std::string contents() { return pack("slots").asset<BinaryAsset>("b")->data(); }
};

} // namespace

TEST_F(PackDownloadTest, TriesAgainWithGrowingWaitsUntilItHasThePack) {
    server.faults().order("content times=8 status=503");
    // 500, 1000, 1500, 2000, 2500, 3000, 3000 and 3000 milliseconds.
    EXPECT_FALSE(load("slots", 16'000));
    EXPECT_EQ(pack("slots").status(), AssetPackStatus::downloading);
    EXPECT_TRUE(loop.runUntil([&] { return pack("slots").isLoaded(); }, 1000));
    EXPECT_EQ(contents(), "B");
    EXPECT_EQ(pack("slots").retainCount(), 1);
}

TEST_F(PackDownloadTest, RecoversFromEverythingThatTheServerDoes) {
    for (const char* fault : {"body=cut", "body=stalled", "delay=40000", "body=spoiled", "status=404"}) {
        server.faults().order(std::string("content ") + fault);
        EXPECT_TRUE(load("slots", 60'000)) << fault;
        EXPECT_EQ(contents(), "B");
        pack("slots").release();
        std::filesystem::remove(downloads / "slots-hdpi-r1.pak");
    }
}

TEST_F(PackDownloadTest, RecoversWhenTheServerIsGoneForAWhile) {
    server.stop();
    EXPECT_FALSE(load("slots", 5000));
    server::Server another(served);
    another.start(port);
    EXPECT_TRUE(loop.runUntil([&] { return pack("slots").isLoaded(); }, 5000));
}

TEST_F(PackDownloadTest, DownloadsNothingTwice) {
    ASSERT_TRUE(load("slots"));
    server.stop();
    start();
    EXPECT_EQ(manager->remoteAssetPackBytes(), 0);
    EXPECT_TRUE(load("slots"));
}

TEST_F(PackDownloadTest, FetchesADamagedPackAnewButNotForEver) {
    servePack("pictures-hdpi-r1.pak", {{"picture.png", png(8, 8)}});
    servePack("hopeless-hdpi-r1.pak", {{"picture.png", "never was any good"}});
    start();
    ASSERT_TRUE(load("pictures"));
    const files::Path file = downloads / "pictures-hdpi-r1.pak";
    std::string spoiled = files::read(file);
    ++spoiled[spoiled.size() / 2];
    files::write(file, spoiled);
    start();
    EXPECT_TRUE(load("pictures"));

    int failures = 0;
    pack("hopeless").loadingFailureSignal.add([&] { ++failures; });
    EXPECT_FALSE(load("hopeless"));
    EXPECT_EQ(failures, 1);
}

TEST_F(PackDownloadTest, APackThatCannotBeReadNowIsStillThereLater) {
    writePack("application/ui-hdpi-r1.pak", {{"a.txt", "A"}});
    ASSERT_TRUE(load("slots"));
    server.stop();
    {
        const Refusals atStart(Refusals::Call::openFile, Refusals::all, ".pak");
        start();
        EXPECT_FALSE(load("slots", 1000));
        EXPECT_FALSE(load("ui", 1000));
    }
    EXPECT_TRUE(load("ui"));
    EXPECT_TRUE(load("slots"));
    EXPECT_EQ(contents(), "B");

    start();
    const Refusals once(Refusals::Call::openFile, 5, "slots");
    EXPECT_TRUE(load("slots"));
    EXPECT_EQ(once.count(), 5);
}

TEST_F(PackDownloadTest, TheSoundsOfAPackComeAndGoWithIt) {
    const Files sounds{{"hum.txt", "Hum"}};
    // An older version of the game had them in one file.
    writePack("downloads/tunes-hdpi-r1.pak", {{"a.txt", "old"}, {"hum.txt", "old"}});
    servePack("tunes-hdpi-r2.pak", {{"a.txt", "A"}});
    servePack("tunes.sounds-all-r2.pak", sounds);
    start();
    EXPECT_FALSE(manager->assetPacks().contains("tunes.sounds"));
    EXPECT_FALSE(exists(downloads / "tunes-hdpi-r1.pak"));
    const auto hum = [&] { return pack("tunes").asset<BinaryAsset>("hum")->data(); };
    ASSERT_TRUE(load("tunes"));
    EXPECT_EQ(hum(), "Hum");
    pack("tunes").release();
    EXPECT_EQ(hum(), "");

    // Only what is lost or new is fetched.
    std::filesystem::remove(downloads / "tunes.sounds-all-r2.pak");
    std::filesystem::remove(served / "packs/tunes-hdpi-r2.pak");
    ASSERT_TRUE(load("tunes"));
    EXPECT_EQ(hum(), "Hum");
    index = {};
    servePack("tunes-hdpi-r3.pak", {{"a.txt", "new"}});
    servePack("tunes.sounds-all-r2.pak", sounds);
    std::filesystem::remove(served / "packs/tunes.sounds-all-r2.pak");
    start();
    EXPECT_EQ(pack("tunes").status(), AssetPackStatus::remote);
    ASSERT_TRUE(load("tunes"));
    EXPECT_EQ(pack("tunes").asset<BinaryAsset>("a")->data() + hum(), "newHum");
}

TEST_F(PackDownloadTest, OthersDoNotWaitForAPackThatCannotBeHad) {
    servePack("ui-hdpi-r1.pak", {{"a.txt", "A"}});
    start();
    const files::Path file = served / "packs/slots-hdpi-r1.pak";
    const std::string archive = files::read(file);
    std::filesystem::remove(file);
    EXPECT_FALSE(load("slots", 100));
    EXPECT_TRUE(load("ui", 1000));
    EXPECT_FALSE(load("slots", 5000));
    EXPECT_GE(pack("slots").failedDownloads(), 3);
    files::write(file, archive);
    EXPECT_TRUE(load("slots", 5000));
    EXPECT_EQ(pack("slots").retainCount(), 3) << "One for each who asked";
    EXPECT_EQ(pack("slots").failedDownloads(), 0);
}

TEST_F(PackDownloadTest, AQueueDownloadsWithoutLoading) {
    servePack("more-all-r1.pak", {{"a.txt", ""}});
    start();
    const auto queue = create<DownloadingQueue>(AbstractQueue::Start::manual);
    double progress = 0;
    bool isComplete = false;
    queue->signalProgress.add([&](double share) { progress = share; });
    queue->signalComplete.add([&] { isComplete = true; });
    queue->enqueuePack(manager->assetPack("slots"));
    queue->enqueuePack(manager->assetPack("more"));
    queue->enqueuePack(manager->assetPack("more"));
    EXPECT_FALSE(queue->isComplete());
    queue->start();
    EXPECT_TRUE(loop.runUntil([&] { return isComplete; }, 5000));
    EXPECT_EQ(progress, 1);
    EXPECT_TRUE(queue->isComplete());
    EXPECT_EQ(pack("slots").status(), AssetPackStatus::available);
    // What was already there needs no queue.
    queue->enqueuePack(manager->assetPack("slots"));
    queue->start();
}

TEST_F(PackDownloadTest, ReportsWhatItCannotStore) {
    std::filesystem::remove_all(downloads);
    files::write(downloads, "a file in place of the folder");
    manager->enqueuePack(manager->assetPack("slots"));
    bool hasFailed = false;
    pack("slots").loadingFailureSignal.addOnce([&] { hasFailed = true; });
    EXPECT_TRUE(loop.runUntil([&] { return hasFailed; }, 5000));
    std::filesystem::remove(downloads);
    pack("slots").release();
    // Nobody wants it loaded any more.
    pack("slots").downloadPackage();
    loop.advance(200);
    EXPECT_EQ(pack("slots").status(), AssetPackStatus::available);
    EXPECT_TRUE(load("slots"));
}
