#pragma once

#include "server/Players.h"

namespace server {

/// Changes the player as the client reports. Throws a proto::Error for a change that the server doesn't understand.
void apply(const proto::Change& change, Player& player);

} // namespace server
