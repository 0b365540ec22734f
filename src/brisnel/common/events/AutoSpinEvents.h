#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Auto-spin has to stop, since something else wants the player.
struct CancelAutoSpin {
    static constexpr const char* TYPE = "CancelAutoSpinEvent_cancel";
};

/// The same, passed on to the machine.
struct AutoSpinCancelled {
    static constexpr const char* TYPE = "CancelAutoSpinEvent_cancel_redispatch";
};

} // namespace brisnel
