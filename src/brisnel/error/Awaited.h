#pragma once

#include "platform/core/Class.h"

namespace brisnel {

/// Something that the player waits for, and that the ErrorHandlingService has tried until it comes.
struct Awaited : Described<Awaited, Object> {
    int failures = 0;
};

} // namespace brisnel
