#include "brisnel/showcase/ShowcaseSetupCommand.h"

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/showcase/Curtain.h"
#include "brisnel/showcase/Gifts.h"
#include "brisnel/showcase/NoteDialog.h"
#include "brisnel/showcase/PageDialog.h"
#include "brisnel/showcase/PlayerPanel.h"
#include "brisnel/showcase/ShowcaseScreens.h"
#include "brisnel/showcase/Widgets.h"
#include "platform/context/CommandMap.h"
#include "platform/context/MediatorMap.h"
#include "sorbel/game/ScreenNavigationCommands.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

/// Takes to the application what the player asks for in a view.
template <class V>
class ShowcaseMediator : public Described<ShowcaseMediator<V>, ViewMediator<V>> {
public:
    using ShowcaseMediator::Described::Described;

    void onRegister() override {
        for (const EventType wish : {ShowNoteCommand::SHOW_NOTE, ShowPageCommand::SHOW_PAGE,
                                     NavigationLayer::GO_BEHIND_CURTAIN, OpenGiftCommand::OPEN_GIFT})
            this->passOn(wish);
    }
};

class GoBehindCurtainCommand : public Described<GoBehindCurtainCommand, Command> {
public:
    explicit GoBehindCurtainCommand(std::shared_ptr<ScreenNavigationContext> navigation)
        : _navigation(std::move(navigation)) {}

    void execute() override {
        const bool isAtViews = _navigation->getCurrentScreenKey() == "views";
        _navigation->goToScreen({"", "", isAtViews ? "pictures" : "views"}, create<Curtain>(nullptr, "curtain"));
    }

private:
    std::shared_ptr<ScreenNavigationContext> _navigation;
};

} // namespace

void ShowcaseSetupCommand::execute() {
    commandMap().map<ShowNoteCommand>(ShowNoteCommand::SHOW_NOTE);
    commandMap().map<ShowPageCommand>(ShowPageCommand::SHOW_PAGE);
    commandMap().map<GoBehindCurtainCommand>(NavigationLayer::GO_BEHIND_CURTAIN);
    commandMap().map<OpenGiftCommand>(OpenGiftCommand::OPEN_GIFT);
    mapViews();
    addScreens();
}

void ShowcaseSetupCommand::mapViews() {
    const auto mediators = injector().get<MediatorMap>();
    mediators->map<ViewsLayer, ShowcaseMediator<ViewsLayer>>();
    mediators->map<GiftsLayer, ShowcaseMediator<GiftsLayer>>();
    mediators->map<WidgetsLayer, ShowcaseMediator<WidgetsLayer>>();
    mediators->map<NavigationLayer, ShowcaseMediator<NavigationLayer>>();
    mediators->map<NoteDialog, ShowcaseMediator<NoteDialog>>();
    mediators->map<PlayerPanel, PlayerPanelMediator>();
    mediators->map<SoundPanel, SoundPanelMediator>();
}

void ShowcaseSetupCommand::addScreens() {
    const auto addScreen = [injector = &injector()](const std::string& key, const Class& content) {
        const ScreenClasses classes{.contentLayer = &content, .uiLayer = &classOf<NavigationLayer>()};
        injector->get<ScreenNavigationContext>()->mapScreenTemplateFactory(
            key, create<ScreenFactory>(injector->get<Injector>(), key, classes));
    };
    addScreen("pictures", classOf<PicturesLayer>());
    addScreen("views", classOf<ViewsLayer>());
    addScreen("gifts", classOf<GiftsLayer>());
    addScreen("widgets", classOf<WidgetsLayer>());

    // The player's home is the lobby of a suite.
    const auto catalogue = injector().get<BrisnelConfigModel>();
    catalogue->whenInitialized([addScreen, &suites = *catalogue] {
        for (const auto& suite : suites.config()->suites)
            addScreen(suite.id, classOf<PicturesLayer>());
    });
}

} // namespace brisnel
