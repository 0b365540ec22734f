#pragma once

#include "platform/core/Class.h"
#include "platform/runtime/Clock.h"

namespace brisnel {

/// Something that the player waits for, and that the ErrorHandlingService has tried until it comes.
struct Awaited : Described<Awaited, Object> {
    const double since = Clock::current().sinceStart();
    int failures = 0;
};

} // namespace brisnel
