#include "brisnel/BrisnelMain.h"

#include "brisnel/BrisnelMainContext.h"
#include "brisnel/common/events/SplashEvents.h"
#include "platform/display/Image.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/files/Files.h"

namespace brisnel {
namespace {

/// The height of the window at which the logo is shown in its natural size.
constexpr double MAX_HEIGHT = 1600;

} // namespace

void BrisnelMain::onCreated() {
    createInitSplashScreen();
    createGame();
}

void BrisnelMain::createInitSplashScreen() {
    constexpr std::uint32_t black = 0;
    const auto logo =
        create<Image>(create<Texture>(Bitmap::decode(files::read(files::applicationDirectory() / "assets/logo.png"))));
    const double scale = _stage->stageHeight() / MAX_HEIGHT;
    logo->setScaleX(scale);
    logo->setScaleY(scale);
    logo->setPosition((_stage->stageWidth() - logo->width()) / 2, (_stage->stageHeight() - logo->height()) / 2);

    const auto splash = create<Sprite>();
    splash->setName(SplashEvents::SPLASH_NAME);
    splash->addChild(create<Rectangle>(_stage->stageWidth(), _stage->stageHeight(), black));
    splash->addChild(logo);
    _stage->addChild(splash);
    _splash = splash;
    _stage->addEventListener(SplashEvents::REMOVE_INIT_SPLASH, bound<&BrisnelMain::onRemoveInitSplashScreen>(this));
    _stage->addEventListener(KeyEvent::keyDown, bound<&BrisnelMain::onKeyDownKeyboardEvent>(this));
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
    const auto makeContext = [options = _options](std::shared_ptr<DisplayList> displayList) {
        return create<BrisnelMainContext>(std::move(displayList), options);
    };
    _game = create<Game>(_stage, makeContext,
                         GameOptions{.isDebug = _options.isDebug, .isDevelopment = _options.isDevelopment});
}

} // namespace brisnel
