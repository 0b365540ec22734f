#pragma once

#include "server/Accounts.h"
#include "server/Players.h"
#include "server/Purchases.h"
#include "server/Tournaments.h"

namespace server {

/// Everything that the server keeps.
struct State {
    explicit State(const std::filesystem::path& file) : database(file) {}

    Database database;
    Accounts accounts{database};
    Players players{database};
    Purchases purchases{database, players};
    Tournaments tournaments{database, accounts, players};
};

} // namespace server
