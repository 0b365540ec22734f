#pragma once

#include "server/Players.h"

namespace server {

/// Leaves nothing in a change that no honest device reports: no bet beyond what the player can place, and no time of
/// anything that has happened which is yet to come. Whatever reads changes does so after it.
void makeSound(proto::Change& change, std::int64_t topBet, std::int64_t now);

/// Changes the player as the client reports. Throws a proto::Error for a change that the server doesn't understand.
void apply(const proto::Change& change, Player& player);

} // namespace server
