/*
 * Runs the packed content through the real parts of the game: a local server hands out the index
 * and the downloads, an AssetManager finds the packs, and a FontsManager loads the fonts. The
 * fixture's startIn does this in the order that the parts need and returns once the game reports
 * that it is initialized. The tests then look at the results on the screen side: texts, font
 * names, letters that a font can write, and the colour of a pixel. The current device is shared by
 * the whole process, so the fixture saves and restores it.
 */
#include "platform/TemporaryStorage.h"
#include "platform/display/Image.h"
#include "platform/display/TextField.h"
#include "platform/http/HttpTransport.h"
#include "platform/runtime/Currency.h"
#include "platform/runtime/DateFormatter.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/TimeOfDay.h"
#include "server/Server.h"
#include "sorbel/GameFixture.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/CacheableConfig.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/FontsManager.h"
#include "sorbel/display/element/VitrelTextElement.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/InitLocalizationFromAssetPackCommand.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace platform;
using namespace sorbel;

namespace {

/// The game's own content, from the packer's files and the server to the screen.
class ContentTest : public GameFixture {
protected:
    ~ContentTest() override {
        // The game belongs to the base class, which is destroyed after the members of this class.
        // Without the reset it would outlive the server, the storage and the asset manager.
        game.reset();
        Device::current() = formerDevice;
    }

    /// Starts the game on a device of that language, up to where its first screen could open.
    void startIn(const char* language) {
        Device::current().language = language;
        start();
        const std::string index = fetch("/rest/dlc_index");
        std::optional<DeviceCategory> category;
        // The table arrives through a callback that writes to the local category, so the loop has
        // to run before the AssetManager is given the category below.
        const auto config =
            loadCacheableConfig("deviceConfig", "app:/config/devices-categories.xml",
                                [&](pugi::xml_node table) { category = DeviceCategory::detect(table); });
        advance(100);
        // An absolute packsFolder replaces the application directory in this join, which is how
        // StartsWithoutFonts puts its own folder in place.
        assets = create<AssetManager>(files::applicationDirectory() / packsFolder, storage / "assets",
                                      DlcIndex::fromJSON(nlohmann::json::parse(index)), url + "/content", category);
        injector().mapValue<IAssetManager>(assets);
        fonts = create<FontsManager>(assets);
        // Both listeners are in place before the fonts start to load, so neither event can be
        // missed. The loaded fonts lead to AssetManagerReady, and the wait below ends with
        // GameInitialized.
        fonts->signalFontsLoaded.add([this] { bus().tell(AssetManagerReady{}); });
        bool isComplete = false;
        bus().once<GameInitialized>([&] { isComplete = true; });
        fonts->loadFontDirectory();
        ASSERT_TRUE(loop.runUntil([&] { return isComplete; }, 10'000));
    }

    std::string fetch(const std::string& path) {
        const auto transport = create<HttpTransport>();
        transport->start({url + path});
        // Waits 5 seconds at the most. Failure isn't reported here: the caller gets whatever the
        // body holds by then.
        loop.runUntil([&] { return !transport->isRunning(); }, 5000);
        return transport->body();
    }

    /// A text of the given id and font, shown in the middle of the screen.
    std::shared_ptr<TextField> show(const char* textId, const char* fontId) {
        const auto field = create<TextField>(300, 60, "", TextField::builtInFont, 12, 0xFFFFFF);
        // The element is gone when the function returns, but the field that it has written to
        // keeps the text and the font.
        VitrelTextElement element(field);
        element.setFontId(fontId);
        element.setText(textId);
        return field;
    }

    const Device formerDevice = Device::current();
    TemporaryStorage storage;
    server::Server server{PACKED_CONTENT "/downloads"};
    // The server starts while the members are initialized, because its port is part of the
    // address. So it has to be declared before this one.
    const std::string url = "http://127.0.0.1:" + std::to_string(server.start());
    files::Path packsFolder = "assets";
    std::shared_ptr<AssetManager> assets;
    std::shared_ptr<FontsManager> fonts;
};

} // namespace

TEST_F(ContentTest, SpeaksThePlayersLanguageInItsLetters) {
    const struct {
        const char* language;
        const char* text;
        const char* titleFont;
    } cases[] = {
        {"es-MX", "Cancelar", "spartan"}, {"de-AT", "Abbrechen", "spartan"}, {"ru-RU", "Отмена", "title-RUS_RU"}};
    // Each round starts anew in the same fixture and replaces the asset and font managers of the
    // round before.
    for (const auto& player : cases) {
        startIn(player.language);
        const auto field = show("cancel", "title");
        EXPECT_EQ(field->text(), player.text);
        EXPECT_EQ(field->fontName(), player.titleFont);
        // The name in the field doesn't prove that such a font exists, so the lookup must lead to
        // a font of that very name.
        EXPECT_EQ(BitmapFont::named(field->fontName())->name(), player.titleFont);
    }
}

TEST_F(ContentTest, HasEachLetterOfDatesAndPricesInAllFonts) {
    for (const char* language : {"ja-JP", "zh-TW"}) {
        startIn(language);
        std::string text = formatDate(0, language) + formatPrice(120, language);
        // Takes a time from each hour, from 0 to 23 times 3,600,000 ms, so that wording which
        // changes with the hour is in the text as well.
        for (int hour = 0; hour < 24; ++hour)
            text += timeOfDay(hour * 3'600'000, language);
        for (const char* font : {"manrope", "spartan", TextField::builtInFont})
            EXPECT_TRUE(BitmapFont::named(font)->canWrite(text)) << font << ": " << text;
    }
}

TEST_F(ContentTest, StartsWithoutFonts) {
    create_directory(storage / "packs");
    for (const files::Path& pack : files::list(files::applicationDirectory() / packsFolder))
        if (!pack.filename().string().starts_with("fonts"))
            create_symlink(pack, storage / "packs" / pack.filename());
    packsFolder = storage / "packs";
    startIn("de-DE");
    const auto field = show("base_alert_retry_action", "title");
    EXPECT_EQ(field->text(), "Noch mal");
    EXPECT_EQ(field->fontName(), TextField::builtInFont);
}

TEST_F(ContentTest, ShowsAPictureOfADownloadedPackUntilItIsGivenBack) {
    // Set before the start, because the category is detected there. ConfigurationTest finds hdpi
    // from 1024 to 1949, and 1920 lies in between.
    Device::current().screenWidth = 1920;
    startIn("en-US");
    EXPECT_EQ(AssetManager::currentDeviceCategory().name, "hdpi");
    EXPECT_GT(assets->remoteAssetPackBytes(), 0);
    server.faults().order("content times=3 status=503");
    PackHold machine(assets, "s1g2m1");
    machine.load([](IAssetPack* pack) { ASSERT_TRUE(pack); });
    // Three refusals cost 3000 ms of waiting, so at 2900 the pack can't be there yet.
    EXPECT_FALSE(loop.runUntil([&] { return assets->assetPack("s1g2m1")->isLoaded(); }, 2900))
        << "500 + 1000 + 1500 ms";
    ASSERT_TRUE(loop.runUntil([&] { return assets->assetPack("s1g2m1")->isLoaded(); }, 5000));

    const auto honeyPot = create<Image>(assets->texture("honeyPot", "s1g2m1"));
    DisplayList::current()->stage()->addChild(honeyPot);
    const auto colorInTheMiddle = [&] {
        // Lets a frame be drawn first. The point lies 30% from the left and 70% from the top of
        // the image, in pixels of the stage's picture.
        advance(40);
        const Rect box =
            DisplayList::current()->stage()->toPixels() * honeyPot->bounds(*DisplayList::current()->stage());
        return stage->picture()->colorAt(int(box.x + box.width * 0.3), int(box.y + box.height * 0.7));
    };
    const std::uint32_t red = colorInTheMiddle();
    // The shift leaves the bits from 16 up, where red stands in a colour such as 0xFF8000.
    EXPECT_GT(red >> 16, 0x80u) << std::hex << red;
    machine.release();
    EXPECT_EQ(colorInTheMiddle(), 0) << "The frame's end disposed of the texture";

    server.stop();
    // With the server stopped, an empty index and no address, this manager can know the pack just
    // from the folder into which the first one downloaded it.
    const auto again = create<AssetManager>(files::applicationDirectory() / "assets", storage / "assets", DlcIndex(),
                                            "", AssetManager::currentDeviceCategory());
    EXPECT_EQ(again->assetPack("s1g2m1")->status(), AssetPackStatus::available) << "No second download";
}
