/*
 * Reloads the texts while they can't be found, which shows an alert. They count as ready only
 * after the player has pressed its button.
 */
#include "brisnel/access/AccessFixture.h"
#include "brisnel/init/LoadingCommands.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/game/GameInitEvents.h"

using brisnel::ReloadTextsCommand;

class ReloadTextsCommandTest : public AccessFixture {};

TEST_F(ReloadTextsCommandTest, LoadsTheTextsWhenThePlayerHasReadTheAlert) {
    bool isLoaded = false;
    context->bus()->on<sorbel::TextsReady>([&] { isLoaded = true; });
    context->start();
    // The command is run only once the started context has an asset manager.
    ASSERT_TRUE(waitFor([this] { return context->injector()->has<sorbel::IAssetManager>(); }));
    context->commandMap()->execute<ReloadTextsCommand>();
    EXPECT_EQ(alert(), "Game Files Missing");
    EXPECT_FALSE(isLoaded);
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_EQ(get<sorbel::TextLocalizer>().getText("cancel"), "Cancel");
}
