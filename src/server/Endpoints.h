#pragma once

namespace server {

class Server;

// The endpoints of each subject are added by a function in a file of their own; the server's constructor calls it.

/// Signing in, at the account service and at the game server.
void addSessionEndpoints(Server& server);
/// What a client has to know first, and what it tells of itself.
void addGameEndpoints(Server& server);
/// What a player has, and the changes of it.
void addPlayerEndpoints(Server& server);
/// The packs and configurations that the game downloads, and their indexes.
void addContentEndpoints(Server& server);

} // namespace server
