#include "sorbel/game/FeatureSetupCommand.h"

#include "platform/core/Log.h"

namespace sorbel {

void ViewEventRelay::hear(platform::EventType type) {
    _main->rootView()->bindEvent(type, platform::bound<&ViewEventRelay::passOn>(this));
}

void ViewEventRelay::passOn(IDataEvent& event) {
    if (!bus().hasEventListener(event.type()))
        platform::logWarn("Nobody hears {} on the bus", event.type().text());
    bus().dispatchEvent(TarnelDataEvent(event.type(), event.data()));
}

} // namespace sorbel
