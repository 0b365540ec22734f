#pragma once

#include "platform/context/Bus.h"
#include "platform/files/Files.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/Game.h"

#include <gtest/gtest.h>

/// The game shell in a window that nobody sees, with its time in the test's hands.
class GameFixture : public testing::Test {
protected:
    GameFixture() { start(); }
    ~GameFixture() override { sorbel::BuildGlobalProperties::setup(false, false); }

    void start(sorbel::GameOptions options = {}, int width = 1024, int height = 768) {
        platform::files::setApplicationDirectory(PACKED_CONTENT "/application");
        game.reset();
        stage.reset();
        stage = platform::create<platform::NativeStage>(width, height, platform::NativeStage::Visibility::headless);
        game = platform::create<sorbel::Game>(stage, &sorbel::Game::make<sorbel::VitrelGameContext>, options);
        advance(20);
    }
    void advance(double ms) { loop.advance(ms); }

    /// Whoever answers the announcement of views is to take its time: the test initialises them.
    void initializeByHand() { sorbel::View::signalViewConstructed.removeAll(); }

    sorbel::View& root() { return game->context()->rootView(); }
    sorbel::MainViewManager& views() { return *injector().get<sorbel::MainViewManager>(); }
    platform::Injector& injector() { return *game->context()->injector(); }
    platform::Bus& bus() { return *game->context()->bus(); }

    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    std::shared_ptr<platform::NativeStage> stage;
    std::shared_ptr<sorbel::Game> game;
};
