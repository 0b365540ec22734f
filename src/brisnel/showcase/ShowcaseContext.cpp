/*
 * Sets up the showcase application: its screens, the commands behind its events, and its assets.
 * Events from views travel through the mediator to the command map. Starting up goes in steps: the
 * screens are registered, the asset manager is made and initialised, then two packs are loaded,
 * and only when both are there does the home screen open.
 */
#include "brisnel/showcase/ShowcaseContext.h"

#include "brisnel/showcase/Curtain.h"
#include "brisnel/showcase/Gifts.h"
#include "brisnel/showcase/NoteDialog.h"
#include "brisnel/showcase/ShowcaseScreens.h"
#include "platform/files/Files.h"
#include "platform/files/Xml.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/ScreenNavigationCommands.h"
#include "sorbel/game/assets/InitAssetManagerCommand.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

/// Takes to the application what the player asks for anywhere in the view tree.
class ShowcaseMediator : public Described<ShowcaseMediator, ScreenNavigationMediator> {
public:
    using Described::Described;

    void onRegister() override {
        ScreenNavigationMediator::onRegister();
        // Each event passed on here has its command in mapEvents(); a new one needs both halves.
        passOn(ShowNoteCommand::SHOW_NOTE);
        passOn(NavigationLayer::GO_BEHIND_CURTAIN);
        passOn(OpenGiftCommand::OPEN_GIFT);
    }
};

class GoBehindCurtainCommand : public Described<GoBehindCurtainCommand, Command> {
public:
    explicit GoBehindCurtainCommand(std::shared_ptr<ScreenNavigationContext> navigation)
        : _navigation(std::move(navigation)) {}

    void execute() override {
        // From "views" it goes to "pictures", from any other screen, "gifts" included, to "views".
        const bool isAtViews = _navigation->getCurrentScreenKey() == "views";
        _navigation->goToScreen({"", "", isAtViews ? "pictures" : "views"}, create<Curtain>(nullptr, "curtain"));
    }

private:
    std::shared_ptr<ScreenNavigationContext> _navigation;
};

} // namespace

void ShowcaseContext::mapMediators() {
    mediatorMap()->map<MainRootView, ShowcaseMediator>();
}

void ShowcaseContext::mapEvents() {
    VitrelGameContext::mapEvents();
    commandMap()->map<ShowNoteCommand>(ShowNoteCommand::SHOW_NOTE);
    commandMap()->map<GoBehindCurtainCommand>(NavigationLayer::GO_BEHIND_CURTAIN);
    commandMap()->map<OpenGiftCommand>(OpenGiftCommand::OPEN_GIFT);
}

void ShowcaseContext::startup() {
    VitrelGameContext::startup();
    // The screens have to be known before loading ends, since loadPictures() finishes by going
    // home.
    addScreens();
    loadAssets();
}

void ShowcaseContext::addScreens() {
    const auto navigation = injector()->get<ScreenNavigationContext>();
    const auto addScreen = [&](const char* key, const Class& content) {
        // Only the address of the class description is kept here, so it has to outlive this call.
        const ScreenClasses classes{.contentLayer = &content, .uiLayer = &classOf<NavigationLayer>()};
        navigation->mapScreenTemplateFactory(key, create<ScreenFactory>(injector(), key, classes));
    };
    addScreen("pictures", classOf<PicturesLayer>());
    addScreen("views", classOf<ViewsLayer>());
    addScreen("gifts", classOf<GiftsLayer>());
    navigation->setHome("pictures");
}

void ShowcaseContext::loadAssets() {
    const files::Path& application = files::applicationDirectory();
    const auto categories = parseXml(files::read(application / "config/devices-categories.xml"));
    _assets = create<AssetManager>(application / "assets", files::storageDirectory() / "assets", DlcIndex(), "",
                                   DeviceCategory::detect(categories.document_element()));
    // Mapped before the init command runs, and under its interface too, so both types lead to the
    // same manager.
    injector()->mapValue(_assets);
    injector()->mapAlias<IAssetManager, AssetManager>();
    // Listening starts before the command, so its completion can't be missed.
    bus()->addOnce(GameInitEvents::COMPLETE, bound<&ShowcaseContext::loadPictures>(this));
    commandMap()->execute<InitAssetManagerCommand>();
}

void ShowcaseContext::loadPictures() {
    // The order counts: the callback hangs on the second pack, which is loaded last.
    for (const char* pack : {"ui", "showcase"})
        _pictures.push_back(create<PackHold>(_assets, pack));
    _pictures[0]->load({});
    // Packs load one after the other, so both are there then.
    _pictures[1]->load([this] { injector()->get<ScreenNavigationContext>()->goHome(); });
}

} // namespace brisnel
