/*
 * Checks how texts get from asset packs into the localizer. The start of the game hangs on the
 * localization pack: a failed load is reported and can be repeated by executing the command again,
 * and the game counts as initialized after an attempt that works. Other packs add their texts when
 * loaded and withdraw them when released.
 */
#include "sorbel/game/InitLocalizationFromAssetPackCommand.h"

#include "sorbel/GameFixture.h"
#include "sorbel/assets/FakeAssets.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/game/GameInitEvents.h"

using namespace sorbel;

using InitLocalizationFromAssetPackCommandTest = GameFixture;

TEST_F(InitLocalizationFromAssetPackCommandTest, HasTheStartWaitUntilAnAttemptWorks) {
    const auto assets = std::make_shared<fake::AssetManager>();
    // Keeps the load open so that the test decides when and how it ends.
    assets->isSlow = true;
    assets->add("localization")
        ->addXml("localization-ENG_US", "<c><content lang='ENG_US'><text id='play'>Play</text></content></c>");
    injector().mapValue<IAssetManager>(assets);
    std::string heard;
    bus().on<TextsFailed>([&] { heard += "failed "; });
    bus().on<GameInitialized>([&] { heard += "complete "; });

    bus().tell(AssetManagerReady{});
    assets->finishLoading(false);
    EXPECT_EQ(heard, "failed ");
    game->context()->commandMap()->execute<InitLocalizationFromAssetPackCommand>();
    assets->finishLoading();
    EXPECT_EQ(heard, "failed complete ");
    EXPECT_EQ(TextLocalizer::current()->getText("play"), "Play");
    // The texts outlive the pack, which has been given back by now.
    EXPECT_EQ(assets->assetPack("localization")->retainCount(), 0);
}

TEST_F(InitLocalizationFromAssetPackCommandTest, OtherPacksBringTheirTextsAndTakeThemAway) {
    const auto assets = std::make_shared<fake::AssetManager>();
    // The table is named after its pack plus the language, and each text has the pack's name as
    // its id.
    for (const char* name : {"localization", "gifts"})
        assets->add(name)->addXml(std::string(name) + "-ENG_US", std::string("<c><content lang='ENG_US'><text id='") +
                                                                     name + "'>Text</text></content></c>");
    injector().mapValue<IAssetManager>(assets);
    bus().tell(AssetManagerReady{});
    const TextLocalizer& texts = *TextLocalizer::current();
    const auto hold = platform::create<PackHold>(assets, "gifts");
    // An id without a text is returned as it is, which is how the test sees that the texts are not
    // there.
    EXPECT_EQ(texts.getText("gifts"), "gifts");
    // The texts must be in place before the callback of the load runs, as the callback may create
    // views that show them.
    hold->load([&](IAssetPack*) { EXPECT_EQ(texts.getText("gifts"), "Text") << "Before anyone shows them"; });
    hold->release();
    EXPECT_EQ(texts.getText("gifts"), "gifts");
    EXPECT_EQ(texts.getText("localization"), "Text");
}
