#pragma once

#include "server/Accounts.h"
#include "server/Players.h"
#include "server/Purchases.h"
#include "server/Release.h"
#include "server/Tournaments.h"

namespace server {

/// Everything that the server keeps.
struct State {
    explicit State(const std::filesystem::path& file) : database(file) {}

    Database database;
    /// What the request goes by that has the state now.
    std::shared_ptr<const Release> release = std::make_shared<Release>();
    Accounts accounts{database};
    Players players{database, release};
    Purchases purchases{database, players};
    Tournaments tournaments{database, release, players};
};

} // namespace server
