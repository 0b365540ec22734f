#include "brisnel/screens/options/OptionsSetupCommand.h"

#include "brisnel/screens/options/OptionsCommands.h"
#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "sorbel/game/audio/InitGameAudioCommand.h"

namespace brisnel {

void OptionsSetupCommand::execute() {
    share<OptionsModel>();
    on<LoadOptionsConfigCommand>(sorbel::InitGameAudioCommand::GAME_AUDIO_LOADED, platform::CommandMap::Lasting::once);
    on<EnableReturnToLobbyCommand, EnableReturnToLobby>();

    hearViews<ShowWebPage>();
    on<ShowWebDialogWrapperViewCommand, ShowWebPage>();
    mediate<WebDialogWrapperView, WebDialogWrapperMediator>();
}

} // namespace brisnel
