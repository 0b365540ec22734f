#include "brisnel/BrisnelMain.h"

#include "brisnel/BrisnelMainContext.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/RunHold.h"
#include "brisnel/common/events/SplashEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/init/ServerCommands.h"
#include "platform/display/Image.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/files/Files.h"
#include "platform/runtime/Application.h"
#include "sorbel/core/LocalizationService.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <algorithm>

namespace brisnel {
namespace {

/// The height of the window at which the logo is shown in its natural size.
constexpr double MAX_HEIGHT = 1600;

} // namespace

BrisnelMain::~BrisnelMain() {
    letGoOfGame();
}

void BrisnelMain::onCreated() {
    constexpr int beforeGame = 1;
    Application& application = Application::current();
    application.addEventListener(Application::activate, bound<&BrisnelMain::onActivated>(this), beforeGame);
    application.addEventListener(Application::deactivate, bound<&BrisnelMain::onDeactivated>(this));
    _laterGame->delayed.add(bound<&BrisnelMain::tellOfRefusedFile>(this));
    createInitSplashScreen();
    createGame();
}

void BrisnelMain::createInitSplashScreen() {
    if (_splash)
        return;
    constexpr std::uint32_t black = 0;
    const auto splash = create<Sprite>();
    splash->setName(SplashEvents::SPLASH_NAME);
    splash->addChild(create<Rectangle>(_stage->stageWidth(), _stage->stageHeight(), black));
    // The game begins also when its logo can't be read.
    Loop::current().guard([&] { splash->addChild(createLogo()); });
    _stage->addChild(splash);
    _splash = splash;
    _stage->addEventListener(SplashEvents::REMOVE_INIT_SPLASH, bound<&BrisnelMain::onRemoveInitSplashScreen>(this));
    _stage->addEventListener(KeyEvent::keyDown, bound<&BrisnelMain::onKeyDownKeyboardEvent>(this));
}

std::shared_ptr<Node> BrisnelMain::createLogo() const {
    const auto logo =
        create<Image>(create<Texture>(Bitmap::decode(files::read(files::applicationDirectory() / "assets/logo.png"))));
    const double scale = std::min(_stage->stageHeight() / MAX_HEIGHT, _stage->stageWidth() / logo->width());
    logo->setScaleX(scale);
    logo->setScaleY(scale);
    logo->setPosition((_stage->stageWidth() - logo->width()) / 2, (_stage->stageHeight() - logo->height()) / 2);
    return logo;
}

/// Nobody leaves the game before it is there.
void BrisnelMain::onKeyDownKeyboardEvent(KeyEvent& event) {
    if (event.keyCode() != KeyEvent::back)
        return;
    event.preventDefault();
    event.stopImmediatePropagation();
}

void BrisnelMain::onRemoveInitSplashScreen() {
    _stage->removeEventListener(SplashEvents::REMOVE_INIT_SPLASH, bound<&BrisnelMain::onRemoveInitSplashScreen>(this));
    _stage->removeEventListener(KeyEvent::keyDown, bound<&BrisnelMain::onKeyDownKeyboardEvent>(this));
    std::exchange(_splash, nullptr)->removeFromParent();
}

void BrisnelMain::createGame() {
    _game = create<Game>(_stage, std::bind_front(&BrisnelMain::createContext, this),
                         GameOptions{.isDebug = _options.isDebug, .isDevelopment = _options.isDevelopment});
}

std::shared_ptr<VitrelGameContext> BrisnelMain::createContext(std::shared_ptr<DisplayList> displayList) {
    std::shared_ptr<BrisnelMainContext> context;
    try {
        context = create<BrisnelMainContext>(std::move(displayList), _options);
    } catch (const std::filesystem::filesystem_error& error) {
        createGameLater(error.path1());
        throw;
    }
    _isEndDue = false;
    _laterGame->granted();
    _alert = nullptr;
    _bus = context->bus();
    _bus->on<BeginAnew>(bound<&BrisnelMain::beginAnewSoon>(this));
    runBegan.dispatch();
    return context;
}

/// The disk doesn't tell who plays. The splash stays until it does.
void BrisnelMain::createGameLater(const files::Path& refused) {
    _refusedFile = refused;
    after(0, bound(this, [this] { _game = nullptr; }));
    _laterGame->beginLater();
}

/// Nobody else can say who plays, so only the player can help.
void BrisnelMain::tellOfRefusedFile() {
    _alert = Extension::open("com.ombrix.nativealert");
    if (!_alert)
        return;
    const auto texts = create<TextLocalizer>();
    create<LocalizationService>(texts)->setLanguageByLocale(detectLocale());
    _alert->status.add(bound<&Wish::beginAnew>(_laterGame.get()));
    _alert->call("show", {texts->getText("base_alert_files_error_title"),
                          texts->getTextWithNamedParameters("base_alert_files_error_message",
                                                            {{"place", _refusedFile.string()}}),
                          texts->getText("base_alert_retry_action")});
}

// ---- The end of a run

void BrisnelMain::onDeactivated() {
    if (!_leftAt)
        _leftAt = Clock::current().sinceStart();
    _startCheck = _lateCheck = nullptr;
    _nextLook.stop();
}

void BrisnelMain::onActivated(Event& event) {
    constexpr double longestAbsenceMs = 3'600'000;
    const std::optional<double> leftAt = std::exchange(_leftAt, std::nullopt);
    if (leftAt && Clock::current().sinceStart() - *leftAt >= longestAbsenceMs)
        _isEndDue = true;
    // Whatever has brought the player back is for the run that is played from now on.
    if (_startCheck || (leftAt && beginAnewIfDue()))
        event.stopImmediatePropagation();
}

/// Whoever asks for it is a part of what ends.
void BrisnelMain::beginAnewSoon() {
    _isEndDue = true;
    _nextLook.set(0, bound<&BrisnelMain::beginAnewIfDue>(this));
}

bool BrisnelMain::beginAnewIfDue() {
    constexpr double msBetweenLooks = 1000;
    if (!_isEndDue || Application::current().isInBackground() || !_game || !_game->context())
        return false;
    if (RunHold::isAny()) {
        _nextLook.set(msBetweenLooks, bound<&BrisnelMain::beginAnewIfDue>(this));
        return false;
    }
    // Without a screen there is nothing to lose.
    if (Shared<ScreenNavigationContext>()->hasScreen())
        checkStart();
    else
        beginAnew();
    return true;
}

/// The run ends when the next one can begin. Who has just come back sees it stand still until that is known.
void BrisnelMain::checkStart() {
    if (_game->isPaused()) {
        _nextLook.set(_patienceMs, bound(this, [this] {
                          _lateCheck = _startCheck;
                          goOn();
                      }));
        if (_patienceMs > usualPatienceMs)
            createInitSplashScreen();
    }
    const double start = Clock::current().sinceStart();
    _startCheck = create<StartCheck>(
        bound(this, [this, start](bool canBegin) { onStartChecked(canBegin, Clock::current().sinceStart() - start); }));
}

/// Servers that are well and far away have as long as that takes when the player comes back the next time.
void BrisnelMain::onStartChecked(bool canBegin, double tookMs) {
    constexpr double longestPatienceMs = 15'000;
    _patienceMs = canBegin ? std::clamp(2 * tookMs, usualPatienceMs, longestPatienceMs) : usualPatienceMs;
    // Whoever calls back is a part of what ends.
    if (_startCheck)
        _nextLook.set(0, bound(this, [this, canBegin] { canBegin ? beginAnew() : goOn(); }));
}

void BrisnelMain::goOn() {
    _startCheck = nullptr;
    if (_splash)
        onRemoveInitSplashScreen();
    if (_game->isPaused())
        Application::current().dispatchEvent(Event(Application::activate));
}

void BrisnelMain::beginAnew() {
    _startCheck = _lateCheck = nullptr;
    // What has begun meanwhile comes first.
    if (RunHold::isAny()) {
        goOn();
        beginAnewIfDue();
        return;
    }
    endRun();
    // What has ended is gone by then.
    after(0, bound(this, [this] {
              createGame();
              if (!Application::current().isInBackground())
                  Application::current().dispatchEvent(Event(Application::activate));
          }));
}

/// As when the application closes: whatever has to be kept is on the disk then.
void BrisnelMain::endRun() {
    createInitSplashScreen();
    Loop::current().guard([this] { _game->onPause(); });
    letGoOfGame();
}

/// What a dialog or a screen shares can hold whoever shows it, and so all of the run.
void BrisnelMain::letGoOfGame() {
    if (_game && _game->context())
        Loop::current().guard([] {
            const Shared<MainViewManager> views;
            const Shared<DialogQueue> waiting;
            views->exitCurrentScreen();
            for (UIDialogViewManager* const dialogs : {&views->dialogManager(), &views->errorDialogManager()}) {
                dialogs->removeAllDialogs();
                // Some may just be leaving.
                dialogs->dispose();
            }
            waiting->clear();
        });
    _game = nullptr;
}

} // namespace brisnel
