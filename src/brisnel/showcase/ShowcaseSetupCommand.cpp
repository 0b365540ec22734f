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

class GoBehindCurtainCommand : public Described<GoBehindCurtainCommand, Command> {
public:
    void execute() override {
        const bool isAtViews = _navigation->getCurrentScreenKey() == "views";
        _navigation->goToScreen({"", "", isAtViews ? "pictures" : "views"}, create<Curtain>(nullptr, "curtain"));
    }

private:
    Shared<ScreenNavigationContext> _navigation;
};

} // namespace

void ShowcaseSetupCommand::execute() {
    hearViews({ShowNoteCommand::SHOW_NOTE, ShowPageCommand::SHOW_PAGE, NavigationLayer::GO_BEHIND_CURTAIN});
    on<ShowNoteCommand>(ShowNoteCommand::SHOW_NOTE);
    on<ShowPageCommand>(ShowPageCommand::SHOW_PAGE);
    on<GoBehindCurtainCommand>(NavigationLayer::GO_BEHIND_CURTAIN);
    commandMap().execute<GiftsSetupCommand>();
    mediate<PlayerPanel, PlayerPanelMediator>();
    mediate<SoundPanel, SoundPanelMediator>();
    addScreens();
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
