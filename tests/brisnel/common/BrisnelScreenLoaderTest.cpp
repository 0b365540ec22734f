/*
 * Runs a screen loader through its steps against fake asset packs and a configuration service that
 * answers on command. A load goes from packs to configurations, then sends ScreenLoaded on the bus
 * and, a little later, calls the completion callback; failures come through signalLoadFailed. All
 * three append to one string, so a single comparison checks both what arrived and in which order.
 * A table decides by screen key what a loader asks for, and the tests change it between loads.
 */
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "platform/runtime/Error.h"
#include "proto/Award.h"
#include "sorbel/GameFixture.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/assets/FakeAssets.h"

#include <gmock/gmock.h>

using namespace brisnel;
using namespace platform;
using proto::Award;

namespace {

/// Answers when the test says so.
class Configurations : public Described<Configurations, Object, ConfigService> {
public:
    // Takes the waiting deliveries out before the first one runs, so a request made during a
    // delivery waits for the next answer() and doesn't disturb the loop.
    void answer() {
        const proto::AnyMessage message(proto::typeOf<Award>());
        for (const Delivery& delivery : std::exchange(_waiting, {}))
            delivery(message);
    }

protected:
    void request(const std::string& name, const proto::Type&, Delivery onSuccess, platform::Callback<void()>) override {
        // An unknown name fails at once, inside the caller's load, instead of through a callback.
        if (name == "unknown")
            throw std::invalid_argument("Config not found in index: " + name);
        _waiting.push_back(std::move(onSuccess));
    }

private:
    std::vector<Delivery> _waiting;
};

/// What each screen needs, by its key.
struct Needs {
    std::vector<std::string> packs;
    std::vector<std::string> configurations;
};
// Shared by all loaders and tests here, hence filled anew in the fixture's constructor.
std::map<std::string, Needs> needs;

class Loader : public Described<Loader, BrisnelScreenLoaderBase> {
public:
    std::function<void()> onConfiguration;

protected:
    std::vector<std::string> getAssetPackNames() override { return needs[screenKey()].packs; }
    /// There is no such sound, which keeps nobody from playing.
    std::vector<std::string> getAudioPackNames() override { return {"silence"}; }
    void loadConfigurations() override {
        for (const std::string& name : needs[screenKey()].configurations)
            loadConfiguration<Award>(name, [this](std::shared_ptr<const Award>) {
                if (onConfiguration)
                    onConfiguration();
            });
    }
};

class BrisnelScreenLoaderTest : public GameFixture {
protected:
    BrisnelScreenLoaderTest() {
        needs = {{"lobby", {{"hud", "lobby"}, {"awards"}}}, {"machine", {{"hud", "machine"}, {}}}};
        for (const char* name : {"hud", "lobby", "machine", "configAudio"})
            assets->add(name);
        injector().mapValue<sorbel::IAssetManager>(assets);
        injector().mapValue<ConfigService>(configurations);
        const auto engine = create<sorbel::AudioEngine>(assets, "configAudio", sorbel::AudioDatabase::Tables{});
        injector().mapValue(create<sorbel::GameAudioManager>(engine, root()));
        bus().on<ScreenLoaded>([this] { heard += "complete;"; });
        assets->isSlow = true;
    }
    std::shared_ptr<Loader> makeLoader(const std::string& key) {
        const auto loader = injector().make<Loader>();
        loader->init(key);
        loader->signalLoadFailed.add([this](const std::string& why) { heard += why; });
        return loader;
    }
    // Clears what was heard before, so a second load in the same test is judged by itself.
    void load(Loader& loader) {
        heard.clear();
        loader.beforeLoad();
        loader.onLoadComplete([this] { heard += "screen;"; });
        loader.load();
    }
    bool isLoaded(const char* pack) { return assets->assetPack(pack)->isLoaded(); }

    LogRecorder log;
    std::shared_ptr<sorbel::fake::AssetManager> assets = std::make_shared<sorbel::fake::AssetManager>();
    std::shared_ptr<Configurations> configurations = create<Configurations>();
    std::string heard;
};

} // namespace

TEST_F(BrisnelScreenLoaderTest, LoadsOneStepAfterTheOther) {
    const auto lobby = makeLoader("lobby");
    load(*lobby);
    // The packs are still loading and no configuration has been asked for yet, so this answer
    // reaches nobody.
    configurations->answer();
    EXPECT_EQ(heard, "");
    assets->finishLoading();
    EXPECT_EQ(heard, "");
    configurations->answer();
    EXPECT_EQ(heard, "complete;");
    advance(20);
    EXPECT_EQ(heard, "complete;screen;");
}

TEST_F(BrisnelScreenLoaderTest, KeepsWhatBothScreensNeed) {
    const auto lobby = makeLoader("lobby");
    load(*lobby);
    assets->finishLoading();
    const auto machine = makeLoader("machine");
    // Announces the packs of the next screen before the old one is unloaded. That keeps hud, which
    // both need, while lobby goes.
    machine->beforeLoad();
    lobby->unload();
    EXPECT_TRUE(isLoaded("hud"));
    EXPECT_FALSE(isLoaded("lobby"));
    machine->load();
    assets->finishLoading();
    lobby->afterUnload();
    machine->unload();
    machine->afterUnload();
    EXPECT_FALSE(isLoaded("hud"));
}

TEST_F(BrisnelScreenLoaderTest, TellsWhatKeepsTheScreenFromBeingShown) {
    const auto lobby = makeLoader("lobby");
    load(*lobby);
    assets->finishLoading(false);
    EXPECT_THAT(heard, testing::StartsWith("there is no pack hud"));

    // Without packs the load goes straight on to the configuration, whose request throws; the
    // loader turns the exception into a signal.
    needs["lobby"] = {{}, {"unknown"}};
    load(*lobby);
    EXPECT_EQ(heard, "Config not found in index: unknown");

    needs["lobby"] = {{}, {"awards"}};
    // An exception from the handler of a configuration ends the load as well: neither ScreenLoaded
    // nor the callback follows.
    lobby->onConfiguration = [] { throw Error("The award is of no use"); };
    load(*lobby);
    configurations->answer();
    advance(20);
    EXPECT_EQ(heard, "The award is of no use");
}

TEST_F(BrisnelScreenLoaderTest, HearsNothingOfALoadThatWasGivenUp) {
    needs["lobby"].packs.clear();
    const auto lobby = makeLoader("lobby");
    load(*lobby);
    lobby->unload();
    configurations->answer();
    load(*lobby);
    // The second load has already asked for its configuration, so emptying the list doesn't
    // release it.
    needs["lobby"].configurations.clear();
    advance(20);
    EXPECT_EQ(heard, "");
    configurations->answer();
    // ScreenLoaded has been sent, but the callback is still due; unloading in between cancels it.
    lobby->unload();
    advance(20);
    EXPECT_EQ(heard, "complete;");
}
