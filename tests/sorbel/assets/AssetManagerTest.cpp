/*
 * Follows asset packs through their life: which file is chosen at a start, how holds load and
 * unload it, and how its textures, texts and errors come out. Most tests write packs through the
 * fixture, start a manager and then let the loop advance, since loading needs time to pass. A pack
 * stays loaded as long as someone holds it, so loads and releases have to balance wherever a test
 * looks at the status afterwards.
 */
#include "sorbel/assets/AssetManager.h"

#include "Refusals.h"
#include "platform/display/Image.h"
#include "platform/display/NativeStage.h"
#include "sorbel/assets/AssetError.h"
#include "sorbel/assets/AssetFixture.h"
#include "sorbel/assets/BinaryAsset.h"
#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/assets/MemoryManager.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/assets/TextureAsset.h"
#include "sorbel/assets/TextureDisposer.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/TextLocalizer.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

namespace {

class AssetManagerTest : public AssetFixture {
protected:
    // Full names show which file was chosen for a pack, with tier and revision, where the pack's
    // name alone would not.
    std::vector<std::string> packFiles() const {
        std::vector<std::string> names;
        for (const auto& [name, pack] : manager->assetPacks())
            names.push_back(pack->fullName());
        return names;
    }
    std::vector<std::string> assetNames(const char* packName) {
        std::vector<std::string> names;
        for (const auto& asset : pack(packName).assets())
            names.push_back(asset->name());
        return names;
    }
};

// A step that throws nothing gives an empty text, which then differs from the expected complaint.
std::string complaintOf(const std::function<void()>& step) {
    try {
        step();
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }
}

} // namespace

TEST_F(AssetManagerTest, TakesThePacksForTheDevice) {
    for (const char* file : {"fonts-all.pak", "ui-hdpi-r2.pak", "ui-mdpi-r2.pak", "sounds-hd-r1.pak", "old-hdpi-r1.pak",
                             "kept-all.pak", "odd.pak", "readme.txt"})
        writePack(std::string("application/") + file, {{"a.txt", file}});
    // This revision beats the shipped r2 and equals the served one, so "ui" needs neither a
    // download nor an update.
    writePack("downloads/ui-hdpi-r3.pak", {{"a.txt", ""}});
    writePack("downloads/slots-hdpi-r3.pak", {{"a.txt", ""}});
    // The name fits the index, but the content is no pack: the file must go, and the pack counts
    // as still to be fetched.
    files::write(storage / "downloads/broken-all-r1.pak", "no zip");
    const files::Path unfinished = files::makeTemporary(downloads);
    for (const char* file : {"slots-hdpi-r4.pak", "ui-hdpi-r3.pak", "old-hdpi-r2.pak", "kept-all-r1.pak",
                             "broken-all-r1.pak", "other-mdpi-r1.pak"})
        servePack(file, {{"a.txt", ""}});
    // Neither of these two paths may lead to a pack, although their tier fits the device.
    index.assetPackGroups.push_back({"evil", {{1, 1, "..", "hdpi"}}});
    index.assetPackGroups.push_back({"worse", {{1, 1, "packs/a\\b.pak", "hdpi"}}});
    start();
    // Only packs for "hdpi", "hd" or "all" are taken. A shipped file without a revision,
    // "kept-all.pak", holds against the served r1, and "odd.pak" has no tier in its name.
    EXPECT_THAT(packFiles(), ElementsAre("broken-all-r1.pak", "fonts-all.pak", "kept-all.pak", "old-hdpi-r1.pak",
                                         "slots-hdpi-r3.pak", "sounds-hd-r1.pak", "ui-hdpi-r3.pak"));
    EXPECT_EQ(manager->updates().size(), 2) << "Nobody has to wait for the new slots and the new old";
    // Only "broken" has to be fetched before it can be used. The two updates are not counted, as
    // an older file of each is at hand.
    EXPECT_EQ(manager->remoteAssetPackBytes(), packer::zip({{"a.txt", ""}}).size());
    EXPECT_TRUE(exists(application / "old-hdpi-r1.pak"));
    EXPECT_FALSE(exists(downloads / "broken-all-r1.pak"));
    EXPECT_FALSE(exists(unfinished)) << "A run was killed during a download";
}

TEST_F(AssetManagerTest, AnUpdateOfTheGameBringsItsOwnPacks) {
    // Three shipped revisions of "ui" lie side by side. The two that get an older file time below
    // lose to r5, even r7 with its higher number.
    for (const char* file : {"ui-all-r3.pak", "ui-all-r5.pak", "ui-all-r7.pak", "fonts-all-r5.pak"})
        writePack(std::string("application/") + file, {{"a.txt", ""}});
    // The former ones are still there. A revision says nothing about its age.
    for (const char* former : {"ui-all-r3.pak", "ui-all-r7.pak"})
        last_write_time(application / former, std::filesystem::file_time_type::clock::now() - std::chrono::days(9));
    for (const char* file : {"ui-all-r4.pak", "fonts-all-r4.pak", "event-all-r4.pak", "event-mdpi-r4.pak"})
        writePack(std::string("downloads/") + file, {{"a.txt", ""}});
    // What a cut-off download leaves behind is cleared away at the next start.
    files::write(storage / "downloads/.event-all-r5.pak.new", "cut off");
    servePack("fonts-all-r5.pak", {{"a.txt", ""}});
    start();
    EXPECT_THAT(packFiles(), ElementsAre("event-all-r4.pak", "fonts-all-r5.pak", "ui-all-r5.pak"));
    // The served revision of the fonts is the one that is shipped, so nothing is to be fetched.
    EXPECT_EQ(manager->remoteAssetPackBytes(), 0);
    EXPECT_THAT(files::list(downloads), ElementsAre(downloads / "event-all-r4.pak")) << "Nothing else is of use";
}

TEST_F(AssetManagerTest, HoldsAPackOnceForEachWhoAsked) {
    writePack("application/ui-all.pak", {{"a.txt", "A"}});
    start();
    const auto first = create<PackHold>(manager, "ui");
    const auto second = create<PackHold>(manager, "ui");
    int answers = 0;
    // Adds one only for a pack that really is loaded when the answer comes.
    const auto count = [&](IAssetPack* loaded) { answers += loaded->isLoaded(); };
    first->load(count);
    second->load(count);
    loop.advance(50);
    EXPECT_EQ(answers, 2);
    first->release();
    // The first has let go, but the hold of the second keeps the data.
    EXPECT_EQ(pack("ui").asset<BinaryAsset>("a")->data(), "A");
    second->release();
    EXPECT_EQ(pack("ui").status(), AssetPackStatus::available);
    // The asset object can still be had, but its data went with the last hold.
    EXPECT_EQ(pack("ui").asset<BinaryAsset>("a")->data(), "");

    // One who lets go before the pack has loaded, and one who comes when it has.
    first->load(count);
    // Letting go also cancels the answer: the count below would otherwise be 4.
    first->release();
    loop.advance(50);
    EXPECT_EQ(pack("ui").status(), AssetPackStatus::available);
    EXPECT_TRUE(load("ui"));
    // The pack is loaded already, so the answer comes within the call, with no time passing.
    second->load(count);
    EXPECT_EQ(answers, 3);
    // One hold is from the fixture's `load`, the other from `second`.
    EXPECT_EQ(pack("ui").retainCount(), 2);
}

TEST_F(AssetManagerTest, LoadsAShippedPackWhoseFileHasComeBack) {
    writePack("application/ui-all.pak", {{"a.txt", "A"}});
    start();
    const files::Path file = application / "ui-all.pak";
    const std::string bytes = files::read(file);
    // The manager already knows the pack, so the missing file shows only when it is loaded.
    std::filesystem::remove(file);
    int failures = 0;
    pack("ui").loadingFailureSignal.add([&] { ++failures; });
    // Each failed attempt has to signal anew, and none may keep a later one from succeeding.
    EXPECT_FALSE(load("ui", 100));
    EXPECT_FALSE(load("ui", 100));
    EXPECT_EQ(failures, 2);
    files::write(file, bytes);
    EXPECT_TRUE(load("ui", 100));
}

TEST_F(AssetManagerTest, LoadsPacksBesideOneThatFails) {
    writePack("application/good-all.pak", {{"a.txt", ""}});
    // One bad picture fails the whole pack, although its text is fine.
    writePack("application/bad-all.pak", {{"picture.png", "no picture"}, {"a.txt", ""}});
    writePack("application/empty-all.pak", {});
    start();
    std::vector<std::string> events;
    for (const char* name : {"bad", "good", "empty"}) {
        pack(name).loadingSuccessSignal.add([&](IAssetPack& loaded) { events.push_back(loaded.name()); });
        pack(name).loadingFailureSignal.add([&](IAssetPack& failed) {
            events.push_back("no " + failed.name());
            failed.release();
            throw std::runtime_error("A listener's own fault");
        });
        manager->enqueuePack(manager->assetPack(name));
    }
    // The listener's exception reaches the loop as an uncaught error. Marking it as handled keeps
    // it from ending the test, so that the other packs can be seen to load.
    loop.uncaughtError.add([](UncaughtError& error) { error.isHandled = true; });
    loop.advance(100);
    // The order in which packs finish is left open.
    EXPECT_THAT(events, UnorderedElementsAre("no bad", "good", "empty"));
    EXPECT_TRUE(hasLogged("Failed to load Asset picture in Pack bad!"));
    // The listener gave back the hold that `enqueuePack` took, so the failure leaves nothing
    // behind.
    EXPECT_EQ(pack("bad").retainCount(), 0);

    PackHold hold(manager, "bad");
    bool isAnswered = false;
    // A hold is answered with null on failure. The flag stays false both without an answer and
    // with a loaded pack.
    hold.load([&](IAssetPack* loaded) { isAnswered = !loaded; });
    loop.advance(100);
    EXPECT_TRUE(isAnswered) << "It can be asked for again";
}

TEST_F(AssetManagerTest, MayGoBeforeItsPacks) {
    writePack("application/ui-all.pak", {{"a.txt", "A"}});
    start();
    // From here on `pack` is this pointer and not the fixture's function, which would need the
    // manager.
    const auto pack = manager->assetPack("ui");
    manager->enqueuePack(pack);
    // The load is already under way and has to finish without the manager.
    manager.reset();
    loop.advance(50);
    EXPECT_TRUE(pack->isLoaded());
    // Gives back whatever holds there are, since the manager that took them is gone.
    while (pack->retainCount() > 0)
        pack->release();
    EXPECT_FALSE(pack->isLoaded());
}

TEST_F(AssetManagerTest, KeepsTheAssetsOfThePlayersLanguage) {
    const auto localizer = create<TextLocalizer>();
    localizer->setFallbackLanguage("ENG_US");
    for (const char* name : {"ui", "localization"})
        writePack(std::string("application/") + name + "-all.pak", {{"text-ENG_US.xml", ""},
                                                                    {"text-FRE_FR.xml", ""},
                                                                    {"voice-GER_DE.mp3", ""},
                                                                    {"logo-big.pb", ""},
                                                                    {"ui.pb", ""}});
    // The language is set before the start, and each case gets a new manager.
    const auto namesIn = [&](const char* language, const char* packName) {
        localizer->setCurrentLanguage(language);
        start();
        return assetNames(packName);
    };
    // An asset without a language in its name is kept for everyone.
    EXPECT_THAT(namesIn("FRE_FR", "ui"), ElementsAre("ui", "text-FRE_FR"));
    // The pack "localization" keeps the fallback language beside the player's own.
    EXPECT_THAT(namesIn("FRE_FR", "localization"), ElementsAre("ui", "text-FRE_FR", "text-ENG_US"));
    // The fallback is not added here: the pack has something in German, if only a voice. For
    // Italian it has nothing, so English steps in.
    EXPECT_THAT(namesIn("GER_DE", "ui"), ElementsAre("ui", "voice-GER_DE"));
    EXPECT_THAT(namesIn("ENG_US", "ui"), ElementsAre("ui", "text-ENG_US"));
    EXPECT_THAT(namesIn("ITA_IT", "ui"), ElementsAre("ui", "text-ENG_US"));
    // The file is in the pack, but what follows its hyphen is neither the player's language nor
    // the fallback.
    EXPECT_EQ(pack("ui").asset("logo-big"), nullptr);
}

TEST_F(AssetManagerTest, ServesTexturesInUnitsOfTheDevicesArt) {
    writePack("application/ui-all.pak",
              {{"atlas.xatlas",
                "<a imagePath='sheet.png'>"
                "<SubTexture name='coin' x='100' y='20' width='64' height='32' frameX='-4' frameY='0' "
                "frameWidth='72' frameHeight='32'/>"
                "<SubTexture name='plain' x='0' y='0' width='10' height='10' frameWidth='0' frameHeight='0'/></a>"},
               {"sheet.png", png(200, 100)},
               {"photo.png", png(20, 10)}});
    start();
    EXPECT_EQ(manager->texture("coin", "ui"), nullptr) << "The pack isn't loaded yet";
    ASSERT_TRUE(load("ui"));
    const auto coin = manager->texture("coin", "ui");
    // The part is given as fractions of the 200 by 100 sheet: 100 / 200, 20 / 100, 64 / 200 and 32
    // / 100.
    EXPECT_EQ(coin->part(), (Rect{0.5, 0.2, 0.32, 0.32}));
    // The frame is in units, at two pixels each: -4 becomes -2, 72 becomes 36 and 32 becomes 16.
    EXPECT_EQ(coin->frame(), (Rect{-2, 0, 36, 16}));
    // A frame with no size means none at all.
    EXPECT_EQ(manager->texture("plain", "ui")->frame(), std::nullopt);
    EXPECT_EQ(manager->texture("photo", "ui")->width(), 10);

    const auto framed = manager->texture("coin", "ui", "flip 1", {-1, -2, 50, 50});
    // The offset asked for is added to the atlas's own, -2 - 1 = -3 and 0 - 2 = -2, while the size
    // is taken as given.
    EXPECT_EQ(framed->frame(), (Rect{-3, -2, 50, 50}));
    // The variant is found by its name, so the rectangle of a later request has no effect.
    EXPECT_EQ(manager->texture("coin", "ui", "flip 1", {0, 0, 9, 9}), framed);

    EXPECT_EQ(manager->texture("none", "ui"), nullptr);
    EXPECT_TRUE(hasLogged("No asset for the texture none of pack :ui"));

    pack("ui").release();
    // Releasing the pack only marks its textures. Something drawn in this frame may still use them
    // until the disposer runs.
    EXPECT_FALSE(coin->root()->isDisposed()) << "Not before the frame ends";
    TextureDisposer::startDisposer();
    EXPECT_TRUE(coin->root()->isDisposed());
    ASSERT_TRUE(load("ui"));
    // A new load has to bring a new texture, not the disposed one.
    EXPECT_FALSE(manager->texture("coin", "ui")->root()->isDisposed());
    EXPECT_EQ(manager->getPackUsage(), "ui\n  atlas\n");

    // The atlas asset outlives manager and pack here, but can no longer reach the sheet it cuts
    // from.
    const auto kept = pack("ui").asset<TextureAsset>("atlas");
    manager.reset();
    EXPECT_THROW(kept->texture("plain"), AssetError) << "Its picture went with the pack";
}

TEST_F(AssetManagerTest, ReadsPicturesAgainThatTheGpuHasLost) {
    const auto window = create<NativeStage>(40, 10, NativeStage::Visibility::headless);
    constexpr std::uint32_t black = 0, green = 0x00FF00, blue = 0x0000FF;
    writePack("application/kept-all.pak", {{"photo.png", png(20, 10, green)}});
    writePack("application/gone-all.pak", {{"photo.png", png(20, 10, blue)}});
    // At a scale of 1 a photo of 20 pixels is 20 units wide, so the two fill the window side by
    // side.
    start({"mdpi", 1});
    const auto colors = [&] {
        // One point in each photo is enough: x = 5 lies in the first, x = 25 in the second.
        const auto picture = window->picture();
        return std::vector{picture->colorAt(5, 5), picture->colorAt(25, 5)};
    };
    const auto show = [&](const char* name, double x) {
        // ASSERT leaves only this lambda, not the test.
        ASSERT_TRUE(load(name));
        const auto photo = create<Image>(manager->texture("photo", name));
        photo->setX(x);
        window->addChild(photo);
    };
    show("kept", 0);
    show("gone", 20);
    window->recreateContext();
    loop.advance(20);
    EXPECT_THAT(colors(), ElementsAre(green, blue));
    {
        // While this object lives, the file of "kept" cannot be opened, so the first attempts to
        // read the picture again fail. The green below shows that they are repeated once the block
        // has ended.
        const Refusals slowCard(Refusals::Call::openFile, Refusals::all, "kept-all");
        window->recreateContext();
        loop.advance(2000);
    }
    loop.advance(1000);
    EXPECT_THAT(colors(), ElementsAre(green, blue));

    const files::Path file = application / "gone-all.pak";
    const std::string bytes = files::read(file);
    std::filesystem::remove(file);
    window->recreateContext();
    loop.advance(20);
    // A picture whose file is gone stays black, and the other must not suffer for it.
    EXPECT_THAT(colors(), ElementsAre(green, black));
    files::write(file, bytes);
    // The hold has to go first, or the pack would count as loaded and its file would not be read
    // again.
    pack("gone").release();
    show("gone", 20);
    EXPECT_THAT(colors(), ElementsAre(green, blue)) << "The next who asks for the pack has it whole";
}

TEST_F(AssetManagerTest, MeasuresPacksForDevelopers) {
    // Measuring depends on this shared setting, so it is switched on before the start and set back
    // at the end.
    BuildGlobalProperties::setup(true);
    // 1536 bytes are 1.5 times 1024, hence "1.50Kb" in the report. One of the two assets is asked
    // for below, hence the usage of 50%.
    writePack("application/measured-all.pak", {{"used.txt", std::string(1536, 'a')}, {"unused.txt", ""}});
    start();
    ASSERT_TRUE(load("measured"));
    manager->asset("used", "measured");
    MemoryManager::instance().logReport();
    EXPECT_THAT(log.lines.back(),
                AllOf(HasSubstr("Pack Name : measured\nUsage Ratio : 50%\nParsing Time : 0\nLoading Time : "),
                      HasSubstr("Name: used, Size:1.50Kb, Time:"), HasSubstr("Name: unused, Size:0.00bytes, Time:")));
    BuildGlobalProperties::setup(false, false);
}

TEST_F(AssetManagerTest, NamesWhatIsMissing) {
    writePack("application/ui-all.pak",
              {{"text.xml", "<a>"}, {"atlas.xatlas", "<a imagePath='x.png'><SubTexture name='s'/></a>"}});
    start();
    // The steps share one manager and run in this order. Only the last one loads the pack, so
    // those before it meet it unloaded.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { manager->assetPack("no"); },
         "Package no not found! Please double check it is present in the resource folder."},
        {[&] { manager->asset("a", "no"); }, "Package no is not present"},
        {[&] { manager->texture("a", "no"); }, "Package no is not present"},
        {[&] { manager->asset("a", "ui"); },
         "Asset a is not available in package :ui. Please check that the package is up to date or downloaded"},
        {[&] { manager->asset("a"); }, "Asset a is not present"},
        {[&] { pack("ui").asset<XMLAsset>("text")->xml(); }, "Could not parse XML for text"},
        {[&] {
             // The atlas loads, but its picture "x.png" is not in the pack, so the complaint is
             // about x and not about the texture s.
             load("ui");
             manager->texture("s", "ui");
         },
         "Asset x is not available in package :ui. Please check that the package is up to date or downloaded"},
    };
    for (const auto& [step, complaint] : cases)
        EXPECT_EQ(complaintOf(step), complaint);
    // A new manager has "ui" unloaded again. Its tier "all" suits even an empty category, and
    // without a pack name the asset is looked for by its own name.
    start({});
    EXPECT_EQ(manager->asset("text")->name(), "text");
    // An asset of a pack that is not loaded is handed out all the same, with a line in the log
    // instead of an exception.
    manager->asset("text", "ui");
    EXPECT_TRUE(hasLogged("Accessing the asset text from a package ui that is not yet loaded"));
}
