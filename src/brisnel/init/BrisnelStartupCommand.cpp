#include "brisnel/init/BrisnelStartupCommand.h"

#include "brisnel/BrisnelMain.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/init/LoadNavigationConfigCommand.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/audio/InitGameAudioCommand.h"

namespace brisnel {

using platform::Event;
using sorbel::GameInitEvents;

void BrisnelStartupCommand::execute() {
    // By then the home screen is known, too.
    bus().addOnce(RestEvents::GET_PLAYER_STATS_SUCCESS,
                  [&bus = bus()] { bus.dispatchEvent(Event(sorbel::InitGameAudioCommand::START)); });
    bus().addOnce(GameInitEvents::AUDIO,
                  [&bus = bus()] { bus.dispatchEvent(Event(LoadNavigationConfigCommand::START)); });
    bus().addOnce(LoadNavigationConfigCommand::COMPLETE, [&bus = bus()] { bus.dispatchEvent(Event(COMPLETE)); });
    _navigation->signalScreenEntered.addOnce([] {
        sorbel::DisplayGlobalContext::screenManager().stage().dispatchEvent(Event(BrisnelMain::REMOVE_INIT_SPLASH));
    });
}

} // namespace brisnel
