/*
 * Wires the showcase into the application. It has three view events heard, maps each of them to
 * the command that answers it, runs the setup of the gifts, pairs two panels with their mediators
 * and names the layer classes. The one command defined here is private to the file and moves
 * between two screens behind a curtain.
 */
#include "brisnel/showcase/ShowcaseSetupCommand.h"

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
        // Any screen but "views" leads to "views", and "views" leads to "pictures", so repeated
        // events go back and forth between the two.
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
    nameClasses<PicturesLayer, ViewsLayer, GiftsLayer, WidgetsLayer, NavigationLayer>();
}

} // namespace brisnel
