#pragma once

#include "sorbel/game/GameEventHandler.h"
#include "sorbel/game/GameLogTarget.h"
#include "sorbel/game/InitGameWithVitrelCommand.h"
#include "sorbel/game/VitrelGameContext.h"

namespace sorbel {

/// Where the origin of the view tree lies, as fractions of the screen.
struct ScreenOriginAlignments {
    static constexpr Point TOP_LEFT{0, 0};
    static constexpr Point CENTER{0.5, 0.5};
};

struct GameOptions {
    /// Every log line is written, and the device stays awake.
    bool isDebug = false;
    /// Errors open a dialog.
    bool isDevelopment = false;
    /// The space that the art is made for, in units of the stage.
    Point assetCoordinateSpace{512, 384};
    Point originAlignment = ScreenOriginAlignments::CENTER;
};

/// The game shell. It brings up the display and the application's context, and from then on drives every frame, and
/// pauses the game while it is in the background.
class Game : public Described<Game, Object> {
public:
    using MakeContext = std::function<std::shared_ptr<VitrelGameContext>(std::shared_ptr<DisplayList>)>;

    /// create<Game>(stage, &Game::make<MyContext>)
    Game(std::shared_ptr<NativeStage> nativeStage, MakeContext makeContext, GameOptions options = {});
    ~Game() override;

    template <class C>
    static std::shared_ptr<VitrelGameContext> make(std::shared_ptr<DisplayList> displayList) {
        return create<C>(std::move(displayList));
    }

    /// None until the display is up.
    const std::shared_ptr<VitrelGameContext>& context() const { return _context; }

    bool isPaused() const { return _isPaused; }
    void onPause();
    void onResume();
    /// False when someone has handled it.
    bool onBackButtonPressed();

protected:
    void onCreated() override;

private:
    void setUpLog();
    void initialize(std::shared_ptr<DisplayList> displayList);
    void tick();
    template <class Event>
    void tell();

    std::shared_ptr<NativeStage> _nativeStage;
    MakeContext _makeContext;
    GameOptions _options;
    GameLogTarget _logTarget;
    std::shared_ptr<InitGameWithVitrelCommand> _initDisplay;
    std::shared_ptr<DisplayList> _displayList;
    std::shared_ptr<VitrelGameContext> _context;
    std::shared_ptr<GameEventHandler> _eventHandler;
    bool _isPaused = false;
    double _frameRate = 0;
};

} // namespace sorbel
