/*
 * Binds a listener for one event type to the root view, and passes what arrives there to a
 * function together with the bus.
 */
#include "sorbel/game/FeatureSetupCommand.h"

#include "platform/core/Log.h"

namespace sorbel {

void ViewEventRelay::hear(EventType type, Tell tell) {
    _main->rootView()->bindEvent(type, bound(this, [this, tell](const IDataEvent& event) {
                                     if (!bus().hasEventListener(event.type()))
                                         logWarn("Nobody hears {} on the bus", event.type().text());
                                     // Runs after the warning too, which only reports that nobody
                                     // listens.
                                     tell(event, bus());
                                 }));
}

} // namespace sorbel
