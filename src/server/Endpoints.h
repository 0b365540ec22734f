#pragma once

namespace server {

class Server;

// The endpoints of each subject are added by a function in a file of their own; the server's constructor calls it.

/// The packs that the game downloads, and their index.
void addContentEndpoints(Server& server);

} // namespace server
