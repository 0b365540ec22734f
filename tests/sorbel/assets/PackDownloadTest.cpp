/*
 * Tests how packs get from the server to the player when the network, the server or the disk
 * misbehaves. The fixture serves files from a folder and lists them in an index, and start() sets
 * up the game's side anew while the downloads folder remains, so calling it again plays a restart.
 * Most of the tests order a fault or change files on either side, then let simulated time pass
 * until a pack has loaded or a limit is reached. Since a change to the index counts from the next
 * start or renew, the order of servePack and start matters throughout.
 */
#include "Refusals.h"
#include "platform/http/HttpSource.h"
#include "sorbel/assets/AssetFixture.h"
#include "sorbel/assets/BinaryAsset.h"
#include "sorbel/assets/DownloadingQueue.h"

#include <gmock/gmock.h>

#include <random>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;

namespace {

class PackDownloadTest : public AssetFixture {
protected:
    void SetUp() override {
        // Served before the start, so that the pack is in the index from the beginning. The long
        // file gives the transfers some size, and the short one is what contents() compares.
        servePack("slots-hdpi-r1.pak", {{"a.txt", std::string(100'000, 'a')}, {"b.txt", "B"}});
        start();
    }
    /// Such as no packer makes smaller.
    static std::string noise(std::size_t size) {
        // The generator has its default seed, so the bytes are the same in each run.
        std::mt19937 random;
        std::string bytes(size, ' ');
        std::ranges::generate(bytes, [&] { return static_cast<char>(random()); });
        return bytes;
    }
    std::string contents() { return pack("slots").asset<BinaryAsset>("b")->data(); }
};

} // namespace

TEST_F(PackDownloadTest, TriesAgainWithGrowingWaitsUntilItHasThePack) {
    server.faults().order("content times=8 status=503");
    // 500, 1000, 1500, 2000, 2500, 3000, 3000 and 3000 milliseconds.
    EXPECT_FALSE(load("slots", 16'000));
    // The waits add up to 16,500 ms, so at 16,000 the last one is still running, and the next 1000
    // are enough for it.
    EXPECT_EQ(pack("slots").status(), AssetPackStatus::downloading);
    EXPECT_TRUE(loop.runUntil([&] { return pack("slots").isLoaded(); }, 1000));
    EXPECT_EQ(contents(), "B");
    // Trying again doesn't retain the pack again.
    EXPECT_EQ(pack("slots").retainCount(), 1);
}

TEST_F(PackDownloadTest, RecoversFromEverythingThatTheServerDoes) {
    for (const char* fault : {"body=cut", "body=stalled", "delay=40000", "body=spoiled", "status=404"}) {
        server.faults().order(std::string("content ") + fault);
        EXPECT_TRUE(load("slots", 60'000)) << fault;
        EXPECT_EQ(contents(), "B");
        pack("slots").release();
        // Without the file gone, the next round would load it from the disk and never meet its
        // fault.
        std::filesystem::remove(downloads / "slots-hdpi-r1.pak");
    }
}

TEST_F(PackDownloadTest, RecoversWhenTheServerIsGoneForAWhile) {
    server.stop();
    EXPECT_FALSE(load("slots", 5000));
    server::Server another(served);
    // The same port and folder, because the manager still uses the address that it got at the
    // start. The first request stands, so nobody asks again.
    another.start(port);
    EXPECT_TRUE(loop.runUntil([&] { return pack("slots").isLoaded(); }, 5000));
}

/// Each attempt brings half of what is missing, so it takes many, and the game is started anew in between.
TEST_F(PackDownloadTest, GoesOnWhereItWasBrokenOff) {
    servePack("noise-hdpi-r1.pak", {{"noise.txt", noise(300'000)}});
    // There are more cuts than the download can meet: after 19 halvings less than one byte of some
    // 300,000 is missing.
    server.faults().order("content times=1000 body=cut");
    double there = 0;
    for (int run = 0; run < 3; ++run) {
        // The progress can outlast this restart just through what lies in the downloads folder.
        start();
        EXPECT_FALSE(load("noise", 2500));
        EXPECT_GT(pack("noise").progress(), there);
        EXPECT_LE(pack("noise").failedDownloads(), 1) << "Each has brought something";
        there = pack("noise").progress();
    }
    EXPECT_TRUE(loop.runUntil([&] { return pack("noise").isLoaded(); }, 30'000));
    // The partial file has become the pack and isn't left beside it.
    EXPECT_THAT(files::list(downloads), ElementsAre(downloads / "noise-hdpi-r1.pak"));
}

/// While somebody waits for something else.
TEST_F(PackDownloadTest, LeavesTheNetworkToOthersAndGoesOnWhereItWas) {
    servePack("noise-hdpi-r1.pak", {{"noise.txt", noise(300'000)}});
    start();
    // At 30 bytes per millisecond the pack takes about 10 seconds, so about half of it is there
    // after 5000 ms.
    loop.source<HttpSource>().simulate(SlowNetwork{.bytesPerMs = 30, .delayMs = 0, .msBetweenBreaks = 1'000'000});
    IAssetPack& noise = pack("noise");
    noise.downloadPackage();
    loop.advance(5000);
    noise.standBack();
    loop.advance(60'000);
    // A whole minute has brought no more than what was there when it stood back.
    EXPECT_LT(noise.progress(), 0.6);
    noise.downloadPackage();
    noise.standBack();
    // The missing half takes about 5 seconds. Starting over would take 10 and miss the limit, so
    // this also proves that the first half was kept.
    EXPECT_TRUE(load("noise", 6000)) << "Now somebody waits for it";
    // Standing back doesn't count as a failed download.
    EXPECT_EQ(noise.failedDownloads(), 0);
}

TEST_F(PackDownloadTest, PutsNoPartsTogetherThatDoNotBelongTogether) {
    const files::Path part = downloads / "slots-hdpi-r1.pak.part";
    // These bytes are no beginning of the real archive. Going on behind them would give a broken
    // pack, so the load below has to notice.
    files::write(part, std::string(50, 'x'));
    files::write(files::Path(downloads / "former-hdpi-r1.pak.part"), "of no more use");
    start();
    // The start clears away the part of a pack that the index doesn't know, and keeps the other.
    EXPECT_THAT(files::list(downloads), ElementsAre(part));
    EXPECT_TRUE(load("slots"));
    EXPECT_EQ(contents(), "B");
}

TEST_F(PackDownloadTest, DownloadsNothingTwice) {
    ASSERT_TRUE(load("slots"));
    // From here on the pack can come from nowhere but the disk.
    server.stop();
    start();
    EXPECT_EQ(manager->remoteAssetPackBytes(), 0);
    EXPECT_TRUE(load("slots"));
}

TEST_F(PackDownloadTest, FetchesADamagedPackAnewButNotForEver) {
    servePack("pictures-hdpi-r1.pak", {{"picture.png", png(8, 8)}});
    // This picture is bad at the server already, so fetching it again can't help, and the pack has
    // to fail in the end, once.
    servePack("hopeless-hdpi-r1.pak", {{"picture.png", "never was any good"}});
    start();
    ASSERT_TRUE(load("pictures"));
    const files::Path file = downloads / "pictures-hdpi-r1.pak";
    std::string spoiled = files::read(file);
    // Changes one byte in the middle and keeps the length, so the size of the file gives nothing
    // away.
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
    writePack("application/other-hdpi-r1.pak", {{"a.txt", "A"}});
    ASSERT_TRUE(load("slots"));
    // If the manager threw away a pack that it can't open for the moment, it could not get it back
    // from here on.
    server.stop();
    {
        // The refusals last until the end of the block, so the restart and the load both meet
        // them.
        const Refusals atStart(Refusals::Call::openFile, Refusals::all, ".pak");
        start();
        EXPECT_FALSE(load("slots", 10'000));
    }
    {
        const Refusals one(Refusals::Call::openFile, Refusals::all, "ui-hdpi");
        EXPECT_FALSE(load("ui", 10'000));
        EXPECT_TRUE(load("other")) << "Nobody waits for another's pack";
    }
    const auto isThere = [this](const char* name) { return pack(name).isLoaded(); };
    // The loads that ran out of time above are still wanted, and the packs come in by themselves
    // once the files open again.
    EXPECT_TRUE(loop.runUntil([&] { return isThere("slots") && isThere("ui"); }, 10'000)) << "Nobody asks again";
    EXPECT_EQ(contents(), "B");

    start();
    const Refusals once(Refusals::Call::openFile, 5, "slots");
    EXPECT_TRUE(load("slots"));
    // The refusals were all used up, so the load went on after five failed openings.
    EXPECT_EQ(once.count(), 5);
}

TEST_F(PackDownloadTest, FetchesAnewWhatCanNeverBeReadAgain) {
    const std::string bytes = files::read(served / "packs/slots-hdpi-r1.pak");
    for (const char* const file : {"slots-hdpi-r1.pak", "slots-hdpi-r1.pak.part"}) {
        files::write(downloads / file, bytes);
        start();
        // The file is complete, but reading it fails for as long as this object lives. Waiting is
        // no use here, unlike in the test before, and the pack has to be downloaded again.
        const BadSectors badSectors({downloads / file});
        EXPECT_TRUE(load("slots", 30'000)) << file;
        EXPECT_EQ(contents(), "B");
        // A pack in its place would keep the second round from needing the partial file.
        std::filesystem::remove(downloads / "slots-hdpi-r1.pak");
    }
}

/// It costs the player all of its bytes each time.
TEST_F(PackDownloadTest, FetchesWhatIsDamagedAtTheServerTwice) {
    servePack("ui-hdpi-r1.pak", {{"a.txt", "A"}});
    start();
    const files::Path file = served / "packs/slots-hdpi-r1.pak";
    const std::string good = files::read(file);
    std::string damaged = good;
    // Flips one bit shortly behind the first mention of the name. The length of the archive stays
    // the same, so the download looks complete.
    damaged[good.find("a.txt") + 10] ^= 1;
    files::write(file, damaged);
    int attempts = 0;
    pack("slots").downloadFailedSignal.add([&] { ++attempts; });
    const auto queue = create<DownloadingQueue>(AbstractQueue::Start::manual);
    queue->enqueuePack(manager->assetPack("slots"));
    queue->enqueuePack(manager->assetPack("ui"));
    queue->start();
    // In a whole hour the queue makes two attempts, then gives the pack up, goes on to the next
    // and still counts as complete.
    loop.advance(3'600'000);
    EXPECT_EQ(attempts, 2);
    EXPECT_EQ(pack("ui").status(), AssetPackStatus::available);
    EXPECT_TRUE(queue->isComplete());

    // A load asks for the pack itself, so the limit of two no longer holds and the attempts go on
    // until the server has a good file.
    EXPECT_FALSE(load("slots", 10'000));
    EXPECT_GT(attempts, 2) << "Now somebody waits for it";
    files::write(file, good);
    EXPECT_TRUE(load("slots", 60'000));
}

TEST_F(PackDownloadTest, TakesAWholeArchiveWhateverItsLengthIsInTheIndex) {
    servePack("noise-hdpi-r1.pak", {{"noise.txt", noise(300'000)}});
    // A reference into the index, so that each restart below hands the manager the changed length.
    std::uint32_t& length = index.assetPackGroups.back().assetPacks.front().length;
    // The errors add up: the first round has one byte too few, and the second, at -1 + 2, one too
    // many.
    for (const int error : {-1, 2}) {
        length += error;
        start();
        server.faults().order("content times=2 body=cut");
        EXPECT_TRUE(load("noise", 10'000));
        // Whoever was killed a moment ago has all of it, but not in its place.
        rename(downloads / "noise-hdpi-r1.pak", downloads / "noise-hdpi-r1.pak.part");
        start();
        EXPECT_TRUE(load("noise", 10'000));
        std::filesystem::remove(downloads / "noise-hdpi-r1.pak");
    }
}

/// Whoever could play yesterday can do so today, whatever the server has new.
TEST_F(PackDownloadTest, PlaysTheFormerPackUntilAllOfTheNewOneHasCome) {
    // Gives an empty text if the pack doesn't load.
    const auto played = [&] { return load("slots") ? pack("slots").asset<BinaryAsset>("b")->data() : ""; };
    const auto bringUpdates = [&] {
        for (const auto& update : manager->updates()) {
            // The updates are fetched one after the other, and each ends as available, which is
            // downloaded but not loaded.
            update->downloadPackage();
            EXPECT_TRUE(loop.runUntil([&] { return update->status() == AssetPackStatus::available; }, 1000));
        }
    };
    ASSERT_TRUE(load("slots"));
    // The new index no longer lists the first release, which has to stay playable from the disk.
    index = {};
    servePack("slots-hdpi-r2.pak", {{"b.txt", "new"}});
    servePack("slots.sounds-all-r2.pak", {{"hum.txt", "Hum"}});
    const std::string sounds = files::read(served / "packs/slots.sounds-all-r2.pak");
    // With this in place of the archive the sounds can't arrive, so the update stays incomplete.
    files::write(files::Path(served / "packs/slots.sounds-all-r2.pak"), "not yet");
    start();
    EXPECT_EQ(played(), "B");
    EXPECT_EQ(manager->updates().size(), 2);
    manager->updates().front()->downloadPackage();
    loop.advance(1000);
    start();
    EXPECT_EQ(played(), "B") << "Half of the new one is there";
    // The half that has come is no longer listed as an update.
    EXPECT_EQ(manager->updates().size(), 1);

    files::write(files::Path(served / "packs/slots.sounds-all-r2.pak"), sounds);
    bringUpdates();
    // Both halves are here, but a running game stays with the release it started with. The next
    // start changes over and removes the old file.
    EXPECT_EQ(played(), "B");
    start();
    EXPECT_EQ(played(), "new");
    EXPECT_EQ(pack("slots").asset<BinaryAsset>("hum")->data(), "Hum");
    EXPECT_FALSE(exists(downloads / "slots-hdpi-r1.pak"));
}

TEST_F(PackDownloadTest, TakesWhatANewReleaseHasInPlaceOfWhatIsGone) {
    std::filesystem::remove(served / "packs/slots-hdpi-r1.pak");
    // The request outlasts this limit and is what the renewed index satisfies below, without a
    // restart.
    EXPECT_FALSE(load("slots", 1000));
    index = {};
    servePack("slots-hdpi-r2.pak", {{"b.txt", "new"}});
    EXPECT_TRUE(manager->renew(index));
    EXPECT_TRUE(loop.runUntil([&] { return pack("slots").isLoaded(); }, 5000));
    EXPECT_EQ(contents(), "new");
    EXPECT_TRUE(manager->renew({})) << "What is here isn't missed";
}

TEST_F(PackDownloadTest, TheSoundsOfAPackComeAndGoWithIt) {
    const Files sounds{{"hum.txt", "Hum"}};
    servePack("tunes-hdpi-r2.pak", {{"a.txt", "A"}});
    servePack("tunes.sounds-all-r2.pak", sounds);
    start();
    // The sounds aren't a pack of their own to the game: their assets are found through "tunes".
    EXPECT_FALSE(manager->assetPacks().contains("tunes.sounds"));
    const auto hum = [&] { return pack("tunes").asset<BinaryAsset>("hum")->data(); };
    ASSERT_TRUE(load("tunes"));
    EXPECT_EQ(hum(), "Hum");
    pack("tunes").release();
    EXPECT_EQ(hum(), "");

    // Only what is lost or new is fetched.
    std::filesystem::remove(downloads / "tunes.sounds-all-r2.pak");
    // The pack is gone from the server and its sounds from the disk, so this load succeeds only if
    // each half is taken from where it still is.
    std::filesystem::remove(served / "packs/tunes-hdpi-r2.pak");
    ASSERT_TRUE(load("tunes"));
    EXPECT_EQ(hum(), "Hum");
    index = {};
    servePack("tunes-hdpi-r3.pak", {{"a.txt", "new"}});
    servePack("tunes.sounds-all-r2.pak", sounds);
    // The new release names the same file of sounds. The server no longer has it, so the copy on
    // the disk has to serve both releases.
    std::filesystem::remove(served / "packs/tunes.sounds-all-r2.pak");
    start();
    ASSERT_TRUE(load("tunes"));
    // The former release still plays, with "A" as its text, until the update has come and the game
    // has started again.
    EXPECT_EQ(pack("tunes").asset<BinaryAsset>("a")->data() + hum(), "AHum");
    manager->updates().front()->downloadPackage();
    loop.advance(1000);
    start();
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
    // The failing pack is still being tried at this time, and its waits must not hold up the
    // others.
    EXPECT_TRUE(load("ui", 1000));
    EXPECT_FALSE(load("slots", 5000));
    EXPECT_GE(pack("slots").failedDownloads(), 3);
    files::write(file, archive);
    EXPECT_TRUE(load("slots", 5000));
    // The two loads that ran out of time have retained the pack too, and nothing has released it.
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
    // Enqueued twice on purpose: the repetition must keep neither the progress from reaching 1 nor
    // the queue from completing.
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
    // A file under the name of the folder makes each attempt to store something in it fail.
    files::write(downloads, "a file in place of the folder");
    manager->enqueuePack(manager->assetPack("slots"));
    bool hasFailed = false;
    pack("slots").loadingFailureSignal.addOnce([&] { hasFailed = true; });
    EXPECT_TRUE(loop.runUntil([&] { return hasFailed; }, 5000));
    std::filesystem::remove(downloads);
    // Gives back what enqueuePack retained, so that the download below has nobody waiting for it
    // and ends as available, not loaded.
    pack("slots").release();
    // Nobody wants it loaded any more.
    pack("slots").downloadPackage();
    loop.advance(200);
    EXPECT_EQ(pack("slots").status(), AssetPackStatus::available);
    EXPECT_TRUE(load("slots"));
}
