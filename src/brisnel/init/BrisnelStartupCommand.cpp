#include "brisnel/init/BrisnelStartupCommand.h"

#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/common/rest/RestServiceCommandEvent.h"
#include "brisnel/game/Barrier.h"
#include "brisnel/init/LoadNavigationConfigCommand.h"
#include "brisnel/init/ShowLoadingScreenCommand.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/audio/InitGameAudioCommand.h"

namespace brisnel {

using platform::Event;
using sorbel::GameInitEvents;

void BrisnelStartupCommand::execute() {
    const auto barrier = std::make_shared<Barrier>();
    barrier->onComplete = [self = std::static_pointer_cast<BrisnelStartupCommand>(shared_from_this())] {
        self->proceed();
    };
    barrier->waitForEventDispatch(ShowLoadingScreenCommand::COMPLETE, bus());
    // By then the catalogue is there, too, and the home screen is known.
    barrier->waitForEventDispatch(RestEvents::GET_PLAYER_STATS_SUCCESS, bus());
    barrier->addPendingTask("firstTimeEvents");
    _firstTimeEvents->whenInitialized([barrier] { barrier->completePendingTask("firstTimeEvents"); });
}

void BrisnelStartupCommand::proceed() {
    bus().addOnce(GameInitEvents::AUDIO,
                  [&bus = bus()] { bus.dispatchEvent(Event(LoadNavigationConfigCommand::START)); });
    bus().addOnce(LoadNavigationConfigCommand::COMPLETE, [&bus = bus()] {
        bus.dispatchEvent(Event(COMPLETE));
        bus.dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::VERSION_CHECK));
    });
    bus().dispatchEvent(Event(sorbel::InitGameAudioCommand::START));
}

} // namespace brisnel
