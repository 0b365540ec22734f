/*
 * Checks in which order the packs of slot machines are downloaded, and what the player hears of
 * progress and failure. Fake packs download nothing: they note each start in a shared list, and
 * the tests then finish them or let them fail by hand. Their signals drive the queue, which may
 * start the next pack while a signal is still being dispatched. Each test therefore alternates
 * between moving a pack and taking the list of new starts.
 */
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
    // Keeps a reference to the list of its owner, which must outlive the pack.
    RemotePack(std::string name, std::vector<std::string>& downloads)
        : Described(std::move(name)), _downloads(downloads) {}

    sorbel::AssetPackStatus status() const override { return _status; }
    int failedDownloads() const override { return _failures; }
    std::uint64_t downloadSize() const override { return size; }
    // Relies on the order of the states: one past downloading counts as complete, whatever share
    // was set.
    double progress() const override { return _status > sorbel::AssetPackStatus::downloading ? 1 : share; }
    // Only a start that isn't under way yet is noted, so repeated calls leave one name. After
    // standing back or failing, the next call is noted again.
    void downloadPackage() override {
        _status = sorbel::AssetPackStatus::downloading;
        if (!std::exchange(_isUnderWay, true))
            _downloads.push_back(name());
    }
    void standBack() override { _isUnderWay = false; }
    bool isUnderWay() const { return _isUnderWay; }
    // The state is settled before the signal, because a listener may ask for the next download
    // from within it. The same holds for the failures below.
    void finish() {
        _status = sorbel::AssetPackStatus::available;
        _isUnderWay = false;
        signalAvailable.dispatch(*this);
    }
    /// It was there, but has found no place on the disk.
    void failToStore() {
        _status = sorbel::AssetPackStatus::remote;
        _isUnderWay = false;
        loadingFailureSignal.dispatch(*this);
    }
    // Counts the failure but leaves the status at downloading, unlike a failure to store, which
    // goes back to remote and isn't counted.
    void failToDownload() {
        ++_failures;
        _isUnderWay = false;
        downloadFailedSignal.dispatch(*this);
    }
    void bring(double newShare) {
        share = newShare;
        downloadingProgressSignal.dispatch(*this);
    }

    std::uint64_t size = 1;
    double share = 0;

private:
    std::vector<std::string>& _downloads;
    sorbel::AssetPackStatus _status = sorbel::AssetPackStatus::remote;
    bool _isUnderWay = false;
    int _failures = 0;
};

/// The packs "a" to "e".
class RemotePacks : public platform::Described<RemotePacks, sorbel::IAssetManager> {
public:
    std::shared_ptr<sorbel::IAssetPack> assetPack(std::string_view name) override {
        return packs.at(std::string(name));
    }
    void enqueuePack(const std::shared_ptr<sorbel::IAssetPack>&) override {}
    // The update stays in this list even when it has finished, so the queue has to see for itself
    // that nothing is left to fetch.
    std::vector<std::shared_ptr<sorbel::IAssetPack>> updates() const override { return {update}; }
    std::shared_ptr<sorbel::Asset> asset(std::string_view, std::string_view) override { return nullptr; }

    // Must stay above the packs: members are initialized in this order, and each pack takes a
    // reference to this list.
    std::vector<std::string> downloads;
    std::shared_ptr<RemotePack> update = create<RemotePack>("newer", downloads);
    std::map<std::string, std::shared_ptr<RemotePack>> packs = [this] {
        std::map<std::string, std::shared_ptr<RemotePack>> all;
        for (const char* name : {"a", "b", "c", "d", "e"})
            all[name] = create<RemotePack>(name, downloads);
        return all;
    }();
};

// All four kinds of pack get the name of the machine, so one machine means one download in these
// tests.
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
    // Empties the list as it hands it over, so each expectation sees just the starts since the
    // last call.
    std::vector<std::string> takeDownloads() { return std::exchange(packs->downloads, {}); }
    // Needs a visible alert, as the pointer is used unchecked. The loop then runs on a little
    // before the caller looks at the outcome.
    void pressRetry() {
        platform::NativeAlert::visible()->press();
        loop.advance(20);
    }

    std::shared_ptr<RemotePacks> packs = create<RemotePacks>();
};

} // namespace

TEST_F(SlotsDownloadingQueueTest, BringsWhatThePlayerCanPlayNextAndThenWhatIsNew) {
    queue().startQueue();
    // At level 3 the machines a and b are open and c, at level 5, is the next to come. The one for
    // level 9 is left out, and the update follows when these are done.
    for (const char* expected : {"a", "b", "c"}) {
        EXPECT_THAT(takeDownloads(), ElementsAre(expected));
        pack(expected).finish();
    }
    EXPECT_THAT(takeDownloads(), ElementsAre("newer"));
    packs->update->finish();
    EXPECT_THAT(takeDownloads(), IsEmpty());
    get<MachineLobbyModel>().setCurrentLocation("two");
    // The machine of the other suite is fetched after the location has changed and the queue has
    // been started again.
    queue().startQueue();
    EXPECT_THAT(takeDownloads(), ElementsAre("e"));
}

TEST_F(SlotsDownloadingQueueTest, LetsTheMachineThatIsEnteredGoFirst) {
    queue().startQueue();
    EXPECT_THAT(takeDownloads(), ElementsAre("a"));
    EXPECT_EQ(queue().startAndGetSlotDownloadingQueue("a")->queueId(), "a");
    EXPECT_THAT(takeDownloads(), IsEmpty()) << "It is on its way";

    int arrivals = 0;
    queue().startAndGetSlotDownloadingQueue("d")->signalComplete.add([&] { ++arrivals; });
    // Asking twice for the same machine must neither start it twice nor signal its arrival twice.
    queue().startAndGetSlotDownloadingQueue("d");
    EXPECT_THAT(takeDownloads(), ElementsAre("d"));
    EXPECT_FALSE(pack("a").isUnderWay()) << "Nothing holds up the machine";
    pack("d").finish();
    EXPECT_EQ(arrivals, 1);
    // The pack that stood back is not resumed by itself here; starting the queue again notes it a
    // second time.
    queue().startQueue();
    EXPECT_THAT(takeDownloads(), ElementsAre("a")) << "It goes on";
    pack("a").finish();
    EXPECT_THAT(takeDownloads(), ElementsAre("b"));
    EXPECT_FALSE(queue().startAndGetSlotDownloadingQueue("nowhere"));
}

TEST_F(SlotsDownloadingQueueTest, CountsBytesAndNeverGoesBack) {
    const auto download = create<ResourceDownloadQueue>();
    std::vector<double> heard;
    download->signalProgress.add([&](double progress) { heard.push_back(progress); });
    // With sizes 9 and 1 the whole is 10, so all of "a" is 0.9. Its fall to a half would give
    // 0.45, but 0.9 is told again. With "a" finished, half of "b" makes 9.5 of 10.
    pack("a").size = 9;
    download->addPack("a");
    download->addPack("b");
    download->isAwaited = true;
    download->startDownload();
    pack("a").bring(1);
    pack("a").failToStore();
    pack("a").bring(0.5);
    pack("a").finish();
    pack("b").bring(0.5);
    EXPECT_THAT(heard, ElementsAre(0.9, 0.9, 0.95));
}

/// One that has let others pass, and then finds no place on the disk.
TEST_F(SlotsDownloadingQueueTest, EndsWithTheLastPackWhateverHasFailedBefore) {
    // Fails one pack in both ways, then finishes the two in the given order. The end has to come
    // once, with the last of them, whether or not that is the one that failed.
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
    // Takes other packs, since "a" and "b" are already available after the first round.
    expectOneEnd("c", "d", "d", "c");
}

TEST_F(SlotsDownloadingQueueTest, TellsOfAFullDiskWhenSomebodyWaits) {
    EXPECT_FALSE(queue().startAndGetSlotDownloadingQueue("d")) << "Nothing is known before the first lobby";
    queue().startQueue();
    takeDownloads();
    // While nobody waits, a full disk causes neither a new attempt nor an alert; the pack rests
    // until the queue is started again.
    pack("a").failToStore();
    EXPECT_THAT(takeDownloads(), IsEmpty());
    queue().startQueue();
    EXPECT_THAT(takeDownloads(), ElementsAre("a")) << "The next screen has it tried again";
    pack("a").failToStore();
    EXPECT_EQ(alert(), "");

    queue().startAndGetSlotDownloadingQueue("a")->isAwaited = true;
    EXPECT_THAT(takeDownloads(), ElementsAre("a"));
    // Once somebody waits, three failures are each followed by a silent new attempt. The fourth
    // stops the attempts and brings up the alert.
    for (int failure = 0; failure < 3; ++failure) {
        pack("a").failToStore();
        EXPECT_THAT(takeDownloads(), ElementsAre("a"));
        EXPECT_EQ(alert(), "");
    }
    pack("a").failToStore();
    EXPECT_THAT(takeDownloads(), IsEmpty());
    EXPECT_EQ(alert(), "Storage Almost Full");
    pressRetry();
    EXPECT_THAT(takeDownloads(), ElementsAre("a"));
}

TEST_F(SlotsDownloadingQueueTest, TellsOfTheNetworkUntilSomethingMoves) {
    queue().startQueue();
    const auto download = queue().startAndGetSlotDownloadingQueue("d");
    // The fake never resets its count of failures, so the pack reports 3, then 6, then 9 of them
    // as this is repeated.
    const auto failThrice = [&] {
        for (int failure = 0; failure < 3; ++failure)
            pack("d").failToDownload();
    };
    failThrice();
    EXPECT_EQ(alert(), "") << "Nobody waits for it";
    download->isAwaited = true;
    failThrice();
    EXPECT_EQ(alert(), "Unable to Connect");
    // Any progress shows that the network is back, so the alert has to go without being pressed.
    pack("d").bring(0.1);
    EXPECT_EQ(alert(), "");
    failThrice();
    // Clears earlier starts, so that the one expected below can come only from pressing the
    // button.
    takeDownloads();
    pressRetry();
    EXPECT_THAT(takeDownloads(), ElementsAre("d")) << "Now, and not when its turn comes";
}
