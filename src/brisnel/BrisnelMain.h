#pragma once

#include "brisnel/Options.h"
#include "platform/extension/Extension.h"
#include "platform/files/Files.h"
#include "platform/runtime/Wish.h"
#include "sorbel/game/Game.h"

namespace brisnel {

/// Where the game begins: a splash covers the window until there is something to see, and the game's shell comes up
/// behind it.
class BrisnelMain : public Described<BrisnelMain, Object> {
public:
    BrisnelMain(std::shared_ptr<NativeStage> stage, Options options)
        : _stage(std::move(stage)), _options(std::move(options)) {}
    ~BrisnelMain() override;

    /// None until there is a game.
    const std::shared_ptr<Bus>& bus() const { return _bus; }

protected:
    void onCreated() override;

private:
    void createInitSplashScreen();
    std::shared_ptr<Node> createLogo() const;
    void onKeyDownKeyboardEvent(KeyEvent& event);
    void onRemoveInitSplashScreen();
    void createGame();
    std::shared_ptr<VitrelGameContext> createContext(std::shared_ptr<DisplayList> displayList);
    void createGameLater(const files::Path& refused);
    void tellOfRefusedFile();

    std::shared_ptr<NativeStage> _stage;
    Options _options;
    std::shared_ptr<Node> _splash;
    std::shared_ptr<Game> _game;
    std::shared_ptr<Bus> _bus;
    const std::shared_ptr<Wish> _laterGame = create<Wish>(bound<&BrisnelMain::createGame>(this), 500);
    files::Path _refusedFile;
    /// Tells of that file while there is no game that could.
    std::shared_ptr<Extension> _alert;
};

} // namespace brisnel
