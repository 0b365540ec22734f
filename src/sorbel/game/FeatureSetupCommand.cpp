#include "sorbel/game/FeatureSetupCommand.h"

namespace sorbel {

void ViewEventRelay::hear(platform::EventType type) {
    _main->rootView()->bindEvent(type, platform::bound<&ViewEventRelay::passOn>(this));
}

} // namespace sorbel
