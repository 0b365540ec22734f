#include "brisnel/BrisnelMain.h"

#include "brisnel/BrisnelMainContext.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/SplashEvents.h"
#include "platform/display/Image.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/files/Files.h"
#include "sorbel/core/LocalizationService.h"

#include <algorithm>

namespace brisnel {
namespace {

/// The height of the window at which the logo is shown in its natural size.
constexpr double MAX_HEIGHT = 1600;

/// One that is there before any pack is.
std::shared_ptr<Bitmap> readPicture(const char* name) {
    return Bitmap::decode(files::read(files::applicationDirectory() / "assets" / name));
}

} // namespace

/// What a dialog or a screen shares can hold whoever shows it, and so all of the game.
BrisnelMain::~BrisnelMain() {
    if (!_game || !_game->context())
        return;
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
}

void BrisnelMain::onCreated() {
    _laterGame->delayed.add(bound<&BrisnelMain::tellOfRefusedFile>(this));
    Loop::current().guard([this] { _stage->setIcon(*readPicture("icon.png")); });
    createInitSplashScreen();
    createGame();
}

void BrisnelMain::createInitSplashScreen() {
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
    const auto logo = create<Image>(create<Texture>(readPicture("logo.png")));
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
    _laterGame->granted();
    _alert = nullptr;
    _bus = context->bus();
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

} // namespace brisnel
