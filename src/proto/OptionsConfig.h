#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// What the player has set. The device keeps it.
struct OptionsConfig : Message<OptionsConfig> {
    /// From 0 to 1.
    OPTIONAL(float, volume, 1);
    OPTIONAL(bool, shareUsage, 2);
    /// The device has registered for push notifications.
    OPTIONAL(bool, pushNotes, 3);
    /// Whose options these are; nobody's before the first sign-in.
    OPTIONAL(string, account, 4);
};

} // namespace proto
