#pragma once

#include "brisnel/Options.h"
#include "sorbel/game/Game.h"

namespace brisnel {

/// Where the game begins: a splash covers the window until there is something to see, and the game's shell comes up
/// behind it.
class BrisnelMain : public platform::Described<BrisnelMain, platform::Object> {
public:
    BrisnelMain(std::shared_ptr<platform::NativeStage> stage, Options options)
        : _stage(std::move(stage)), _options(std::move(options)) {}

    sorbel::Game& game() const { return *_game; }

protected:
    void onCreated() override;

private:
    void createInitSplashScreen();
    void onKeyDownKeyboardEvent(platform::KeyEvent& event);
    void onRemoveInitSplashScreen();
    void createGame();

    std::shared_ptr<platform::NativeStage> _stage;
    Options _options;
    std::shared_ptr<platform::Node> _splash;
    std::shared_ptr<sorbel::Game> _game;
};

} // namespace brisnel
