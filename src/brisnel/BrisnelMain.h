#pragma once

#include "brisnel/Options.h"
#include "sorbel/game/Game.h"

namespace brisnel {

/// Where the game begins: a splash covers the window until there is something to see, and the game's shell comes up
/// behind it.
class BrisnelMain : public Described<BrisnelMain, Object> {
public:
    BrisnelMain(std::shared_ptr<NativeStage> stage, Options options)
        : _stage(std::move(stage)), _options(std::move(options)) {}

    Game& game() const { return *_game; }

protected:
    void onCreated() override;

private:
    void createInitSplashScreen();
    void onKeyDownKeyboardEvent(KeyEvent& event);
    void onRemoveInitSplashScreen();
    void createGame();

    std::shared_ptr<NativeStage> _stage;
    Options _options;
    std::shared_ptr<Node> _splash;
    std::shared_ptr<Game> _game;
};

} // namespace brisnel
