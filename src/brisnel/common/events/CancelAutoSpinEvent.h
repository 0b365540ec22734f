#pragma once

#include "platform/core/Event.h"

namespace brisnel {

/// Auto-spin has to stop, since something else wants the player.
class CancelAutoSpinEvent : public platform::Described<CancelAutoSpinEvent, platform::Event> {
public:
    static constexpr const char* CANCEL_AUTO_SPIN = "CancelAutoSpinEvent_cancel";
    /// The same, passed on to the machine.
    static constexpr const char* CANCEL_AUTO_SPIN_REDISPATCH = "CancelAutoSpinEvent_cancel_redispatch";

    using Described::Described;

    std::shared_ptr<Event> clone() const override { return platform::create<CancelAutoSpinEvent>(type(), bubbles()); }
};

} // namespace brisnel
