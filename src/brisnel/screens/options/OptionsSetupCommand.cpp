/*
 * Wires up the menu: it shares the options model, ties dialogs to the events that open them and,
 * where they have one, to a mediator, and registers the commands for web pages, legal texts and
 * support tickets. The legal and ticket commands send ShowWebPage in turn, so the command
 * listening to that event decides how their pages are shown.
 */
#include "brisnel/common/Features.h"
#include "brisnel/screens/options/OptionsCommands.h"
#include "brisnel/screens/options/OptionsDialogView.h"
#include "brisnel/screens/options/SettingsDialogView.h"
#include "brisnel/screens/options/SupportDialogView.h"
#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "brisnel/screens/options/WebPageCommands.h"
#include "platform/display/DisplayList.h"
#include "sorbel/game/GameInitEvents.h"

namespace brisnel {

void OptionsSetupCommand::execute() {
    // Comes first, because mediators and dialogs registered below hold this model as a shared
    // member.
    share<OptionsModel>();
    on<LoadOptionsConfigCommand, GameAudioLoaded>(CommandMap::Lasting::once);
    on<EnableReturnToLobbyCommand>();

    openOn<OptionsDialogView, ToggleOptions>();
    mediate<OptionsDialogView, OptionsDialogMediator>();
    hearViews<ShowSettings, ShowAbout, ShowSupport>();
    openOn<SettingsDialogView, ShowSettings>();
    mediate<SettingsDialogView, SettingsDialogMediator>();
    openOn<ShareUsageDialogView, AskForShareUsage>();
    openOn<AboutDialogView, ShowAbout>();
    openOn<SupportDialogView, ShowSupport>();
    mediate<SupportDialogView, SupportDialogMediator>();

    hearViews<ShowWebPage, ShowLegalPage>();
    on<ShowWebDialogWrapperViewCommand>();
    // Without a browser, the game shows the page itself.
    DisplayList::current()->nativeStage()->pageRefused.add(
        [&bus = bus()](const std::string& url) { bus.tell(ShowWebPage{.url = url}); });
    on<ShowLegalPageCommand>();
    on<ShowSupportTicketCommand>();
    mediate<WebDialogWrapperView, WebDialogWrapperMediator>();
}

} // namespace brisnel
