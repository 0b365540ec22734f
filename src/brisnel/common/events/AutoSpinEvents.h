#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// Auto-spin has to stop, since something else wants the player.
struct CancelAutoSpin : Named<"CancelAutoSpinEvent_cancel"> {};

/// The same, passed on to the machine.
struct AutoSpinCancelled : Named<"CancelAutoSpinEvent_cancel_redispatch"> {};

} // namespace brisnel
