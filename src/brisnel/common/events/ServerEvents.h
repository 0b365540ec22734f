#pragma once

namespace brisnel {

/// The start wants to know where the servers are.
struct FindServers {
    static constexpr const char* TYPE = "RestEvents_LoadRestConfig";
};
/// They have told what the game is made of, and the player can sign in.
struct ServersFound {
    static constexpr const char* TYPE = "RestConfigLoaded";
};

/// Asks whether this version of the game may still be played.
struct CheckVersion {
    static constexpr const char* TYPE = "VersionCheckCommand_VersionCheck";
};

} // namespace brisnel
