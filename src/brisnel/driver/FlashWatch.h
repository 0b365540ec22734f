#pragma once

namespace platform {
class NativeStage;
}

namespace brisnel {

/// From now on, it is an error in the log when something flashes up: it covers much of the screen, and is gone again
/// within 0.3 seconds, before anybody could make out what it was.
void watchForFlashes(platform::NativeStage& stage);

} // namespace brisnel
