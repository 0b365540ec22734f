#include "brisnel/download/SlotsDownloadingQueue.h"

#include "brisnel/access/PlayerFixture.h"
#include "brisnel/common/Catalogue.h"
#include "sorbel/assets/FakeAssets.h"

using namespace brisnel;
using platform::create;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// A pack that has still to be downloaded, which goes as the test says.
class RemotePack : public platform::Described<RemotePack, sorbel::fake::AssetPack> {
public:
    RemotePack(std::string name, std::vector<std::string>& downloads)
        : Described(std::move(name)), _downloads(downloads) {}

    sorbel::AssetPackStatus status() const override { return _status; }
    int failedDownloads() const override { return _failures; }
    void downloadPackage() override {
        _status = sorbel::AssetPackStatus::downloading;
        _downloads.push_back(name());
    }
    void finish() {
        _status = sorbel::AssetPackStatus::available;
        signalAvailable.dispatch(*this);
    }
    /// It was there, but has found no place on the disk.
    void failToStore() {
        _status = sorbel::AssetPackStatus::remote;
        loadingFailureSignal.dispatch(*this);
    }
    void failToDownload() {
        ++_failures;
        downloadFailedSignal.dispatch(*this);
    }

private:
    std::vector<std::string>& _downloads;
    sorbel::AssetPackStatus _status = sorbel::AssetPackStatus::remote;
    int _failures = 0;
};

/// The packs "a" to "e".
class RemotePacks : public platform::Described<RemotePacks, sorbel::IAssetManager> {
public:
    std::shared_ptr<sorbel::IAssetPack> assetPack(std::string_view name) override {
        return packs.at(std::string(name));
    }
    void enqueuePack(const std::shared_ptr<sorbel::IAssetPack>&) override {}
    std::shared_ptr<sorbel::Asset> asset(std::string_view, std::string_view) override { return nullptr; }

    std::vector<std::string> downloads;
    std::map<std::string, std::shared_ptr<RemotePack>> packs = [this] {
        std::map<std::string, std::shared_ptr<RemotePack>> all;
        for (const char* name : {"a", "b", "c", "d", "e"})
            all[name] = create<RemotePack>(name, downloads);
        return all;
    }();
};

std::string slot(const std::string& id, int level) {
    return "{ id: '" + id + "' unlockLevel: " + std::to_string(level) + " audioPack: '" + id + "' resourcesPack: '" +
           id + "' betcontrolsPack: '" + id + "' layoutPack: '" + id + "' }";
}

/// A player at level 3, in the suite "one" with the machines a to d, of which a and b are open.
class SlotsDownloadingQueueTest : public PlayerFixture {
protected:
    SlotsDownloadingQueueTest() {
        context->addPlayer();
        const auto config = catalogue("xpLevels { level: 1 xpToNextLevel: 100 }"
                                      "suites { id: 'two' avatarPack: '' slots: [" +
                                      slot("e", 1) + "] } suites { id: 'one' avatarPack: '' slots: [" + slot("a", 1) +
                                      ", " + slot("b", 2) + ", " + slot("c", 5) + ", " + slot("d", 9) + "] }");
        get<BrisnelConfigModel>().setConfig(config->config());
        get<BrisnelConfigModel>().setInitialized();
        stats().xp()->setLevel(3);
        stats().updateModelsBasedOffXP();
        context->injector()->mapSingleton<MachineLobbyModel>();
        context->injector()->mapSingleton<SlotsDownloadingQueue>();
        context->injector()->mapValue(packs);
        context->injector()->mapAlias<sorbel::IAssetManager, RemotePacks>();
        get<MachineLobbyModel>().setCurrentLocation("one");
    }

    SlotsDownloadingQueue& queue() { return get<SlotsDownloadingQueue>(); }
    RemotePack& pack(const char* name) { return *packs->packs.at(name); }
    std::vector<std::string> takeDownloads() { return std::exchange(packs->downloads, {}); }
    void pressRetry() {
        platform::NativeAlert::visible()->press();
        loop.advance(20);
    }

    std::shared_ptr<RemotePacks> packs = create<RemotePacks>();
};

} // namespace

TEST_F(SlotsDownloadingQueueTest, BringsWhatThePlayerCanPlayNext) {
    // Each entry into a screen looks past one machine that isn't wanted now, as those of another suite.
    std::vector<std::string> order;
    for (int entry = 0; entry < 6; ++entry) {
        queue().startQueue();
        for (std::vector<std::string> more = takeDownloads(); !more.empty(); more = takeDownloads()) {
            order.insert(order.end(), more.begin(), more.end());
            pack(more.back().c_str()).finish();
        }
    }
    EXPECT_THAT(order, ElementsAre("a", "b", "c"));
}

TEST_F(SlotsDownloadingQueueTest, LetsTheMachineThatIsEnteredGoFirst) {
    for (int entry = 0; entry < 2; ++entry)
        queue().startQueue();
    EXPECT_THAT(takeDownloads(), ElementsAre("a"));
    EXPECT_EQ(queue().startAndGetSlotDownloadingQueue("a")->queueId(), "a");
    EXPECT_THAT(takeDownloads(), IsEmpty()) << "It is on its way";

    int arrivals = 0;
    queue().startAndGetSlotDownloadingQueue("d")->signalComplete.add([&] { ++arrivals; });
    queue().startAndGetSlotDownloadingQueue("d");
    EXPECT_THAT(takeDownloads(), ElementsAre("d"));
    pack("a").finish();
    EXPECT_THAT(takeDownloads(), IsEmpty()) << "Nothing holds up the machine";
    pack("d").finish();
    EXPECT_EQ(arrivals, 1);
    queue().startQueue();
    EXPECT_THAT(takeDownloads(), ElementsAre("b"));
    EXPECT_FALSE(queue().startAndGetSlotDownloadingQueue("nowhere"));
}

/// One that has let others pass, and then finds no place on the disk.
TEST_F(SlotsDownloadingQueueTest, EndsWithTheLastPackWhateverHasFailedBefore) {
    const auto expectOneEnd = [this](const char* failing, const char* other, const char* first, const char* last) {
        const auto download = create<ResourceDownloadQueue>();
        int ends = 0;
        download->signalComplete.add([&] { ++ends; });
        download->addPack(failing);
        download->addPack(other);
        download->startDownload();
        pack(failing).failToDownload();
        pack(failing).failToStore();
        pack(first).finish();
        EXPECT_EQ(ends, 0);
        pack(last).finish();
        EXPECT_EQ(ends, 1);
    };
    expectOneEnd("a", "b", "a", "b");
    expectOneEnd("c", "d", "d", "c");
}

TEST_F(SlotsDownloadingQueueTest, TriesAPackThreeTimesMoreBeforeItAsks) {
    const auto download = queue().startAndGetSlotDownloadingQueue("a");
    EXPECT_FALSE(download) << "Nothing is known before the first lobby";
    queue().startQueue();
    queue().startAndGetSlotDownloadingQueue("d");
    takeDownloads();
    for (int failure = 0; failure < 3; ++failure) {
        pack("d").failToStore();
        EXPECT_THAT(takeDownloads(), ElementsAre("d"));
        EXPECT_EQ(alert(), "");
    }
    pack("d").failToStore();
    EXPECT_THAT(takeDownloads(), IsEmpty());
    EXPECT_NE(alert(), "");
    pressRetry();
    EXPECT_THAT(takeDownloads(), ElementsAre("d"));
}

TEST_F(SlotsDownloadingQueueTest, BothersNobodyWithWhatNobodyWaitsFor) {
    queue().startQueue();
    const auto download = queue().startAndGetSlotDownloadingQueue("d");
    for (int failure = 0; failure < 10; ++failure)
        pack("d").failToDownload();
    EXPECT_EQ(alert(), "");
    download->isAwaited = true;
    for (int failure = 0; failure < 3; ++failure)
        pack("d").failToDownload();
    EXPECT_NE(alert(), "");
    pressRetry();
}
