#pragma once

#include "server/Players.h"

namespace server {

/// Changes the player as the client reports. False for a kind of change that the server doesn't know.
bool apply(const proto::Change& change, Player& player);

} // namespace server
