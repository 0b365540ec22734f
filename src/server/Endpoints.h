#pragma once

#include "server/Server.h"
#include "server/State.h"

#include <httplib.h>
#include <nlohmann/json.hpp>

namespace server {

// The endpoints of each subject are added by a function in a file of their own; the server's constructor calls it.

/// Signing in, at the account service and at the game server.
void addSessionEndpoints(Server& server);
/// What a client has to know first, and what it tells of itself.
void addGameEndpoints(Server& server);
/// What a player has, and the changes of it.
void addPlayerEndpoints(Server& server);
/// What the store sells, and what players have bought there.
void addStoreEndpoints(Server& server);
/// The tournaments that players meet in.
void addTournamentEndpoints(Server& server);
/// The packs and configurations that the game downloads, and their indexes.
void addContentEndpoints(Server& server);

/// Whether the game that asks has to be updated.
bool isTooOld(const Request& request);

void sendJson(const nlohmann::json& answer, Response& response);
template <class T>
void sendMessage(const T& message, Response& response) {
    response.set_content(proto::write(message), "application/x-protobuf");
}

} // namespace server
