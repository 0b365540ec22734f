#pragma once

namespace server {

class Server;

// The endpoints of each subject are added by a function in a file of their own; the server's constructor calls it.

/// The packs and configurations that the game downloads, and their indexes.
void addContentEndpoints(Server& server);

} // namespace server
