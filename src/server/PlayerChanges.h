#pragma once

#include "server/Players.h"

namespace server {

/// Whether the server knows what a change of that kind does. Only a game that is newer than the server reports others.
bool isUnderstood(const proto::Change& change);

/// Leaves nothing in a change that no honest device reports: no bet beyond what the player can place, and no time of
/// anything that has happened which is yet to come. Whatever reads changes does so after it.
void makeSound(proto::Change& change, std::int64_t topBet, std::int64_t now);

/// Changes the player as the client reports. Throws a proto::Error for what is no sound change.
void apply(const proto::Change& change, Player& player);

} // namespace server
