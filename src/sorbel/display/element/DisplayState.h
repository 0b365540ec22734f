#pragma once

#include "platform/core/Signal.h"
#include "sorbel/core/Contracts.h"

#include <memory>

namespace sorbel {

class IDisplayElementContainer;
struct DisplayStateDescription;

/// Plays one display state of a container: a short timeline that places and moves what is in it.
class DisplayState : public ITickHandler {
public:
    /// The container owns its states.
    DisplayState(IDisplayElementContainer&, std::shared_ptr<const DisplayStateDescription>) {}

    /// Sent after the last of the plays that were asked for.
    platform::Signal<IDisplayElementContainer&> signalComplete;

    void setupDisplayState() {}
    /// Plays from the start, that many times; below 0, until it is stopped.
    void playDisplayState(int, double) {}
    void stop() {}
    void onTick(std::uint32_t) override {}
    void dispose() { signalComplete.removeAll(); }
};

} // namespace sorbel
