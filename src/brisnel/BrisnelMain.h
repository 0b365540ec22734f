#pragma once

#include "brisnel/Options.h"
#include "platform/extension/Extension.h"
#include "platform/files/Files.h"
#include "platform/runtime/Alarm.h"
#include "platform/runtime/Wish.h"
#include "sorbel/game/Game.h"

namespace brisnel {

class StartCheck;

/// Where the game begins: a splash covers the window until there is something to see, and the game's shell comes up
/// behind it.
///
/// A phone keeps a game in memory for weeks. So each run has an end: who comes back after an hour finds the game begin
/// anew, and whatever was remembered of the world outside, or had gone wrong, is over. Without a network nothing could
/// begin. Then the run goes on, and the player's next return asks again.
class BrisnelMain : public Described<BrisnelMain, Object> {
public:
    BrisnelMain(std::shared_ptr<NativeStage> stage, Options options)
        : _stage(std::move(stage)), _options(std::move(options)) {}
    ~BrisnelMain() override;

    /// That of the run that has begun last; none before the first.
    const std::shared_ptr<Bus>& bus() const { return _bus; }
    /// A run has begun, which has a bus and all else of its own.
    Signal<> runBegan;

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

    void onActivated(Event& event);
    void onDeactivated();
    void beginAnewSoon();
    /// False when this run goes on for now.
    bool beginAnewIfDue();
    void checkStart();
    void onStartChecked(bool canBegin, double tookMs);
    void beginAnew();
    void goOn();
    void endRun();
    void letGoOfGame();

    std::shared_ptr<NativeStage> _stage;
    Options _options;
    std::shared_ptr<Node> _splash;
    std::shared_ptr<Game> _game;
    std::shared_ptr<Bus> _bus;
    const std::shared_ptr<Wish> _laterGame = create<Wish>(bound<&BrisnelMain::createGame>(this), 500);
    files::Path _refusedFile;
    /// Tells of that file while there is no game that could.
    std::shared_ptr<Extension> _alert;
    /// When the player has left the game, in milliseconds since the start; none while it is played.
    std::optional<double> _leftAt;
    bool _isEndDue = false;
    Alarm _nextLook;
    /// Only there while a new run waits for the servers.
    std::shared_ptr<StartCheck> _startCheck;
    /// One that has taken too long for the player, and still tells how long it takes.
    std::shared_ptr<StartCheck> _lateCheck;
    /// How long somebody who comes back waits for the servers, unless they are known to take longer.
    static constexpr double usualPatienceMs = 2000;
    double _patienceMs = usualPatienceMs;
};

} // namespace brisnel
