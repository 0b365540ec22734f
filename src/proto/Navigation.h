#pragma once

#include "proto/runtime/Message.h"

// The screens of the game. Their classes go by the names that the set-up commands give them.

namespace proto {

struct NavigationTemplateKeys : Message<NavigationTemplateKeys> {
    /// What the screen is called by whoever leads to it: the id of a suite, a slot or a bonus mode.
    REQUIRED(string, key, 1);
    /// The layer of the screen itself, and the one above it with the controls. One of them is enough.
    OPTIONAL(string, content, 2);
    OPTIONAL(string, ui, 3);
    /// What the screen needs is loaded by it. A screen without one is shown at once.
    OPTIONAL(string, loader, 4);
};

/// Another name for a way from one screen to the next. The game goes by the screens' keys alone.
struct NavigationConnection : Message<NavigationConnection> {
    REQUIRED(string, origin, 1);
    REQUIRED(string, direction, 2);
    REQUIRED(string, destination, 3);
};

struct NavigationContextConfig : Message<NavigationContextConfig> {
    /// Where a player begins who has reached nothing yet. The game takes it from the player's progress.
    REQUIRED(string, home, 1);
    REPEATED(NavigationTemplateKeys, templateKeys, 2);
    REPEATED(NavigationConnection, connections, 3);
};

} // namespace proto
