/*
 * Brings up a game on a headless stage under a stepped clock; the members are declared in the
 * order they need, with the clock replaced before loop and game exist.
 */
#pragma once

#include "sorbel/game/Game.h"

namespace bench {

/// The game shell, without a game in it.
struct Shell {
    Shell() { loop.advance(20); }

    platform::Injector& injector() { return *game->context()->injector(); }

    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    std::shared_ptr<sorbel::Game> game = platform::create<sorbel::Game>(
        platform::create<platform::NativeStage>(1024, 768, platform::NativeStage::Visibility::headless),
        &sorbel::Game::make<sorbel::VitrelGameContext>);
};

} // namespace bench
